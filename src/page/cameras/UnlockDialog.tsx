import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { CodeDialog } from '@/components/ui/CodeDialog';
import { useAction } from '@/hooks/useAction';
import { useEncryption } from '@/hooks/useEncryption';
import { requireSuccess, ServiceRefusal } from '@/services/answers';
import { updateYsCameraPassword } from '@/services/api/camera';
import { requireServiceKey } from '@/services/serviceKey';
import { showAlert } from '@/stores/events';

type Props = {
  open: boolean;
  onClose: () => void;
  homeId: string;
  /** The camera that is locked. */
  deviceId: string;
  deviceSerial: string;
  accessToken: string;
  /** The service has taken the code; also told when another camera is shown by now. */
  onUnlocked: (deviceId: string, code: string) => void;
};

/** Asks for the code under which a camera encrypts its video. It leaves the phone encrypted, and no cache or log holds it. */
export function UnlockDialog({ open, onClose, homeId, deviceId, deviceSerial, accessToken, onUnlocked }: Props) {
  const { t } = useTranslation();
  const getEncryption = useEncryption();
  const [typed, setTyped] = useState({ deviceId: '', code: '', error: '' });
  const { code, error } = typed.deviceId === deviceId && open ? typed : { code: '', error: '' };
  const setError = (words: string) => setTyped({ deviceId, code, error: words });
  const say = (name: string) => t(`devices.cameraUnlock.${name}`);

  const unlock = useAction(
    async (entered: string) => {
      const encryption = await getEncryption();
      const publicKey = await requireServiceKey(encryption);
      const newPassword = `04${encryption.sm2(entered)}`;
      const isTaken = requireSuccess(await updateYsCameraPassword({ accessToken, deviceSerial, containerId: homeId, newPassword, publicKey }));
      if (isTaken) onUnlocked(deviceId, entered);
      return Boolean(isTaken);
    },
    {
      of: deviceId,
      failureText: 'common.operationFailed',
      onDone(isTaken) {
        if (isTaken) close();
        showAlert(t(isTaken ? 'common.updateSuccess' : 'common.operationFailed'));
      },
      onFailure: (text, reason) => (reason instanceof ServiceRefusal ? setError(text) : showAlert(text)),
    },
  );

  function close() {
    setTyped({ deviceId: '', code: '', error: '' });
    onClose();
  }
  function submit() {
    const entered = code.trim();
    if (!entered) setError(say('passwordPlaceholder'));
    else if (!deviceId || !deviceSerial || !homeId) showAlert(t('devices.cameraEdit.missingInfo'));
    else if (!accessToken.trim()) showAlert(t('devices.cameraEdit.tokenFailed'));
    else {
      setError('');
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
      onChange={(next) => setTyped({ deviceId, code: next, error: '' })}
      error={error}
      busy={unlock.isBusy}
      onSubmit={submit}
      onClose={close}
    />
  );
}
