import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLeavePage } from '@/hooks/useLeavePage';
import { readSiteJoinCode, type SiteJoinQrPayload } from '@/models/members/joinCode';
import { applyToJoin } from '@/queries/joinApplications';
import { getFailureText } from '@/services/answers';
import { hideNavMask, sendScanResult, showAlert, showConfirm, showNavMask } from '@/stores/events';
import { useUser } from '@/stores/useUser';

export type ScanParams = {
  /** The page that opened the scanner. */
  returnTo?: string;
  /** "sn" hands the scanned text back to that page. */
  param?: string;
  /** "joinFamily" applies to join the site of the code. */
  bizType?: string;
};

/** Does with a code what the scanner was opened for. */
export function useScan({ returnTo, param, bizType }: ScanParams) {
  const { t } = useTranslation();
  const { user } = useUser();
  const leavePage = useLeavePage();
  const [isScanning, setScanning] = useState(true);
  /** A camera reports the same code many times in a row. */
  const isHandled = useRef(false);

  function resume() {
    isHandled.current = false;
    setScanning(true);
  }

  async function apply({ containerId, qrCodeGenerateTimeStamp, validCode }: SiteJoinQrPayload) {
    showNavMask({ backgroundColor: 'rgba(0,0,0,0.4)' });
    try {
      const applicant = { memberId: user.userId ?? '', memberName: user.username ?? '' };
      await applyToJoin({ containerId, qrCodeGenerateTimeStamp, ...applicant, validCode });
      showAlert(t('scan.applySuccess'), '', leavePage);
    } catch (error) {
      showAlert(getFailureText(error, t('scan.applyFailed')), '', leavePage);
    } finally {
      hideNavMask();
    }
  }

  function askToJoin(text: string) {
    const code = readSiteJoinCode(text);
    if (code === 'unreadable') showAlert(t('scan.parseFailed'), '', leavePage);
    else if (code === 'incomplete') showAlert(t('scan.parseFailed'), '', resume);
    else {
      const question = t('scan.joinConfirmMessage', { name: code.familyName || code.containerId });
      showConfirm(t('common.confirm'), question, () => void apply(code), resume, t('common.confirm'), t('common.cancel'));
    }
  }

  function handleCode(text: string) {
    if (isHandled.current) return;
    isHandled.current = true;
    setScanning(false);
    if (param === 'sn') {
      if (!returnTo) return;
      sendScanResult(text);
      leavePage();
    } else if (bizType === 'joinFamily') askToJoin(text);
    else showAlert(text || t('scan.parseFailed'), '', resume);
  }

  return { isScanning, handleCode };
}
