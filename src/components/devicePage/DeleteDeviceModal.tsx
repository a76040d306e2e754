/*
 * Asks for confirmation, then either deletes a device or takes it out of its room, depending on
 * the action. The action picks both the wording and the request, so the two can't drift apart.
 * While the request runs, the dialog gets no close handler; on success it closes, tells the caller
 * and shows a toast.
 */
import { useTranslation } from 'react-i18next';
import { useAction } from '@/hooks/useAction';
import { firstText } from '@/lib/read';
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { deleteDevice } from '@/queries/deviceChanges';
import { takeOutOfRoom } from '@/queries/deviceRoom';
import { showToast } from '@/stores/toast';
import { AppModal } from '../ui/AppModal';
import { ChoiceButtons } from '../ui/ChoiceButtons';
import { DialogTitle } from '../ui/DialogTitle';
import { Text } from '../ui/Text';

/**
 * The Chinese phrases double as translation keys: they go through t in the smartHome namespace,
 * which fills {{name}} in the question. The keys of this object also form the DeviceRemoval type,
 * so a new kind of removal starts here.
 */
const texts = {
  delete: { title: '删除设备', question: '确定删除「{{name}}」吗？', confirm: '删除', done: '删除成功', failed: '删除失败' },
  remove: { title: '移出房间', question: '确定将「{{name}}」移出当前房间吗？', confirm: '移出', done: '移出成功', failed: '移出失败' },
} as const;

export type DeviceRemoval = keyof typeof texts;

type Props = {
  open: boolean;
  siteId: string;
  /** Where it leaves the room. */
  roomId?: string;
  device?: Loose | null;
  /** Out of the site, or only out of its room. */
  action?: DeviceRemoval;
  /** Adds that nothing brings the device back. */
  isFinal?: boolean;
  onRequestClose: () => void;
  onCompleted?: (action: DeviceRemoval, deviceId: string) => void;
};

/** Asks before a device is deleted or leaves its room, and does it. */
export function DeleteDeviceModal({ open, siteId, roomId = '', device, action = 'delete', isFinal = false, onRequestClose, onCompleted }: Props) {
  const { t } = useTranslation('smartHome');
  // With an empty id the confirm button does nothing, since the press handler checks it before
  // running the removal.
  const deviceId = toText(device?.deviceId);
  const { title, question, confirm, done, failed } = texts[action];

  const removal = useAction((id: string) => (action === 'remove' ? takeOutOfRoom(siteId, id, roomId) : deleteDevice(siteId, id)), {
    of: deviceId,
    onDone: () => {
      // The dialog is asked to close before the caller hears of it, so a caller that leaves the
      // page in onCompleted does so after the close request.
      onRequestClose();
      onCompleted?.(action, deviceId);
      showToast(t(done), { type: 'success', duration: 2000 });
    },
    failureText: t(failed),
  });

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
        onPress={() => deviceId && void removal.run(deviceId)}
        cancelLabel={t('取消')}
        onCancel={onRequestClose}
      />
    </AppModal>
  );
}
