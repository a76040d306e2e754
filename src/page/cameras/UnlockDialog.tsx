import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { CodeDialog } from '@/components/ui/CodeDialog';
import { useAction } from '@/hooks/useAction';
import { useEncryption } from '@/hooks/useEncryption';
import { storeCameraCode } from '@/queries/siteCameras';
import { ServiceRefusal } from '@/services/answers';
import { showAlert } from '@/stores/events';

type Props = {
  open: boolean;
  onClose: () => void;
  siteId: string;
  /** The camera that is locked. */
  deviceId: string;
  deviceSerial: string;
  accessToken: string;
  /** The service has taken the code; also told when another camera is shown by now. */
  onUnlocked: (deviceId: string, code: string) => void;
};

/** `isSent`: the code that stands there is on its way. */
const nothing = { deviceId: '', code: '', error: '', isSent: false };

/** Asks for the code under which a camera encrypts its video. It leaves the phone encrypted, and no cache or log holds it. */
export function UnlockDialog({ open, onClose, siteId, deviceId, deviceSerial, accessToken, onUnlocked }: Props) {
  const { t } = useTranslation();
  const getEncryption = useEncryption();
  const [typed, setTyped] = useState(nothing);
  const { code, error, isSent } = typed.deviceId === deviceId && open ? typed : nothing;
  const setError = (words: string) => setTyped({ deviceId, code, error: words, isSent: false });
  const say = (name: string) => t(`devices.cameraUnlock.${name}`);

  const unlock = useAction(
    async (entered: string) => {
      const isTaken = await storeCameraCode({ siteId, deviceId, deviceSerial, accessToken }, entered, await getEncryption());
      if (isTaken) onUnlocked(deviceId, entered);
      return isTaken;
    },
    {
      of: deviceId,
      // Another code doesn't wait for one that the dialog was closed on.
      sideBySide: true,
      failureText: 'common.operationFailed',
      onDone(isTaken) {
        if (isTaken) close();
        showAlert(t(isTaken ? 'common.updateSuccess' : 'common.operationFailed'));
      },
      onFailure: (text, reason) => (reason instanceof ServiceRefusal && open ? setError(text) : showAlert(text)),
    },
  );

  function close() {
    setTyped(nothing);
    onClose();
  }
  function submit() {
    const entered = code.trim();
    if (!entered) setError(say('passwordPlaceholder'));
    else if (!deviceId || !deviceSerial || !siteId) showAlert(t('devices.cameraEdit.missingInfo'));
    else if (!accessToken.trim()) showAlert(t('devices.cameraEdit.tokenFailed'));
    else {
      setTyped({ deviceId, code, error: '', isSent: true });
      void unlock.run(entered);
    }
  }

  return (
    <CodeDialog
      open={open}
      title={say('title')}
      hint={say('description')}
      placeholder={say('passwordPlaceholder')}
      value={code}
      onChange={(next) => setTyped({ deviceId, code: next, error: '', isSent: false })}
      error={error}
      busy={isSent && unlock.isBusy}
      canLeave
      onSubmit={submit}
      onClose={close}
    />
  );
}
