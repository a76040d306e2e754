import { useFocusEffect } from 'expo-router';
import { useCallback, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { getQrSquares } from '@/lib/qrCode';
import { firstText, readRecords } from '@/lib/read';
import { buildSiteJoinCode } from '@/models/family/joinCode';
import { getFailureText, requireRecord, requireSuccess, ServiceRefusal } from '@/services/answers';
import { getGenerateQrCodeInfo, searchFamilyDetail, type SiteDetail } from '@/services/api/family';

const CREATOR = 1;

/** The site's join code, asked for anew whenever the page comes to the front: the service decides how long one lasts. */
export function useJoinCode(siteId: string, siteName: string) {
  const { t } = useTranslation();
  const [detail, setDetail] = useState<SiteDetail | null>(null);
  const [text, setText] = useState<string | null>(null);
  const [failure, setFailure] = useState<string | null>(null);

  const load = useCallback(() => {
    if (!siteId) {
      setFailure(t('home.siteInfoMissingRetry'));
      return undefined;
    }
    let isCurrent = true;
    const readDetail = async () => {
      const read = requireRecord(await searchFamilyDetail(siteId));
      if (isCurrent) setDetail(read);
    };
    const readCode = async () => {
      const code = buildSiteJoinCode(requireSuccess(await getGenerateQrCodeInfo(siteId)), siteId, siteName);
      if (!code) throw new ServiceRefusal();
      return code;
    };
    setFailure(null);
    Promise.all([readCode(), readDetail()]).then(
      ([code]) => isCurrent && setText(code),
      (error: unknown) => isCurrent && setFailure(getFailureText(error, t('common.loadFailed'))),
    );
    return () => {
      isCurrent = false;
    };
  }, [siteId, siteName, t]);
  useFocusEffect(load);

  const creator = firstText(readRecords(detail?.familyMemberInfoDTOS).find(({ familyRoleType }) => Number(familyRoleType) === CREATOR)?.familyMemberName);
  const squares = useMemo(() => (text ? getQrSquares(text) : null), [text]);
  return { creator, address: detail?.familyAddress, squares, failure, retry: () => void load() };
}
