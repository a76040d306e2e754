import { useTranslation } from 'react-i18next';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import type { Id } from '@/services/api/calls';
import { editDeviceName } from '@/services/api/smartHome';
import { showToast } from '@/stores/toast';
import { NameDialog } from '../ui/NameDialog';

type Props = {
  open: boolean;
  homeId?: Id | null;
  device?: { deviceId?: unknown; deviceName?: unknown; name?: unknown } | null;
  maxLength?: number;
  onRequestClose: () => void;
  onRenamed?: (deviceId: string, name: string) => unknown;
};

/** Gives a device another name. */
export function DeviceNameEditModal({ open, homeId, device, maxLength = 20, onRequestClose, onRenamed }: Props) {
  const { t } = useTranslation('smartHome');
  const save = useAction(
    async (deviceId: string, deviceName: string) => {
      const site = toText(homeId);
      requireSuccess(await editDeviceName({ homeId: site, containerId: site, deviceId, deviceName }));
    },
    {
      failureText: 'device-v2.settings.saveFailed',
      onDone: (_answer, deviceId, deviceName) => {
        onRenamed?.(deviceId, deviceName);
        showToast(t('设备名称修改成功'), { type: 'success', duration: 2000 });
      },
    },
  );
  return (
    <NameDialog
      open={open}
      title={t('修改名称')}
      label={t('设备名称')}
      placeholder={t('请输入设备名称')}
      name={toText(device?.deviceName ?? device?.name)}
      maxLength={maxLength}
      busy={save.isBusy}
      onSave={(name) => save.run(toText(device?.deviceId), name)}
      onClose={onRequestClose}
    />
  );
}
