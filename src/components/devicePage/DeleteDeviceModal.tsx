import { useTranslation } from 'react-i18next';
import { useAction } from '@/hooks/useAction';
import { firstText } from '@/lib/read';
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { fetchRoomDevices } from '@/queries/smartHome';
import { requireDeletion, requireSuccess } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { removeRoomDevice, type SmartHomeDeviceRecord } from '@/services/api/smartHome';
import { refreshSmartHomeDeviceList } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { AppModal } from '../ui/AppModal';
import { ChoiceButtons } from '../ui/ChoiceButtons';
import { DialogTitle } from '../ui/DialogTitle';
import { Text } from '../ui/Text';

const texts = {
  delete: { title: '删除设备', question: '确定删除「{{name}}」吗？', confirm: '删除', done: '删除成功', failed: '删除失败' },
  remove: { title: '移出房间', question: '确定将「{{name}}」移出当前房间吗？', confirm: '移出', done: '移出成功', failed: '移出失败' },
} as const;

export type DeviceRemoval = keyof typeof texts;

type Props = {
  open: boolean;
  homeId?: unknown;
  roomId?: unknown;
  device?: Loose | null;
  /** Out of the site, or only out of its room. */
  action?: DeviceRemoval;
  /** Adds that nothing brings the device back. */
  isFinal?: boolean;
  onRequestClose: () => void;
  /** The room's devices as they are afterwards. */
  onDevicesRefreshed?: (roomId: string, devices: SmartHomeDeviceRecord[]) => void;
  onCompleted?: (action: DeviceRemoval, deviceId: string) => void;
};

/** Asks before a device is deleted or leaves its room, and does it. */
export function DeleteDeviceModal({
  open,
  homeId,
  roomId,
  device,
  action = 'delete',
  isFinal = false,
  onRequestClose,
  onDevicesRefreshed,
  onCompleted,
}: Props) {
  const { t } = useTranslation('smartHome');
  const deviceId = toText(device?.deviceId);
  const place = { homeId: toText(homeId), roomId: toText(roomId) };
  const { title, question, confirm, done, failed } = texts[action];

  async function readRoom() {
    if (!onDevicesRefreshed || !place.homeId || !place.roomId) return;
    try {
      onDevicesRefreshed(place.roomId, await fetchRoomDevices(place.homeId, place.roomId));
    } catch (error) {
      // The device is gone all the same; the list follows with its next refresh.
      console.warn('room devices error', error);
    }
  }

  const removal = useAction(
    async () => {
      if (action === 'remove') requireSuccess(await removeRoomDevice({ ...place, deviceId }));
      else requireDeletion(await deviceNetConfigRequest.deleteDevice({ deviceId }));
      refreshSmartHomeDeviceList({ homeId: place.homeId, deviceId });
      await readRoom();
    },
    {
      of: deviceId,
      onDone: () => {
        onRequestClose();
        onCompleted?.(action, deviceId);
        showToast(t(done), { type: 'success', duration: 2000 });
      },
      failureText: t(failed),
    },
  );

  return (
    <AppModal open={open} onRequestClose={removal.isBusy ? undefined : onRequestClose} contentStyle={{ gap: 16 }}>
      <DialogTitle>{t(title)}</DialogTitle>
      <Text tone="secondary" textAlign="center">
        {t(isFinal ? '确定要删除设备「{{name}}」吗？此操作不可恢复。' : question, {
          name: firstText(device?.deviceName, device?.deviceTypeName, device?.name) || t('设备'),
        })}
      </Text>
      <ChoiceButtons
        danger
        label={t(confirm)}
        busy={removal.isBusy}
        onPress={() => deviceId && void removal.run()}
        cancelLabel={t('取消')}
        onCancel={onRequestClose}
      />
    </AppModal>
  );
}
