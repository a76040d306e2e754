/*
 * Wraps the general name dialog for devices: it supplies the current name and sends the new one
 * through renameDevice. After success the caller is told first, then the toast appears.
 */
import { useTranslation } from 'react-i18next';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { renameDevice } from '@/queries/deviceChanges';
import { showToast } from '@/stores/toast';
import { NameDialog } from '../ui/NameDialog';

type Props = {
  open: boolean;
  siteId: string;
  /**
   * The values are unknown, so they pass through toText before use. The name falls back to name
   * only when deviceName is null or undefined; an empty deviceName stays empty.
   */
  device?: { deviceId?: unknown; deviceName?: unknown; name?: unknown } | null;
  maxLength?: number;
  onRequestClose: () => void;
  onRenamed?: (deviceId: string, name: string) => unknown;
};

/** Gives a device another name. */
export function DeviceNameEditModal({ open, siteId, device, maxLength = 20, onRequestClose, onRenamed }: Props) {
  const { t } = useTranslation('smartHome');
  const save = useAction(renameDevice, {
    failureText: 'device-v2.settings.saveFailed',
    // The id and name are the arguments that were given to save.run, so the caller hears what was
    // actually sent.
    onDone: (_done, _siteId, deviceId, deviceName) => {
      onRenamed?.(deviceId, deviceName);
      showToast(t('设备名称修改成功'), { type: 'success', duration: 2000 });
    },
  });
  return (
    <NameDialog
      open={open}
      title={t('修改名称')}
      label={t('设备名称')}
      placeholder={t('请输入设备名称')}
      name={toText(device?.deviceName ?? device?.name)}
      maxLength={maxLength}
      busy={save.isBusy}
      onSave={(name) => save.run(siteId, toText(device?.deviceId), name)}
      onClose={onRequestClose}
    />
  );
}
