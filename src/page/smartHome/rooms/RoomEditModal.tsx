import { useTranslation } from 'react-i18next';
import { NameDialog } from '@/components/ui/NameDialog';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { roomChanges } from '@/queries/smartHome';
import { requireSuccess } from '@/services/answers';
import { saveRoom, updateRoom, type SmartHomeRoom } from '@/services/api/smartHome';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';

type Props = {
  open: boolean;
  homeId: string;
  /** Null for a new room. */
  room: SmartHomeRoom | null;
  onRequestClose: () => void;
  /** The room is saved; without an id when the service names none. */
  onRefresh?: (roomId?: string) => void;
};

/** Adds a room, or gives it another name. */
export function RoomEditModal({ open, homeId, room, onRequestClose, onRefresh }: Props) {
  const { t } = useTranslation('smartHome');
  const editedId = toText(room?.roomId);
  const save = useAction(
    async (roomId: string, roomName: string) => {
      if (!roomId) return requireSuccess(await saveRoom({ homeId, roomName }));
      requireSuccess(await updateRoom({ homeId, roomId, roomName }));
      return { roomId };
    },
    {
      of: homeId,
      changes: roomChanges(homeId),
      failureText: t(editedId ? '修改失败' : '保存失败'),
      // Why there is no new room is worth reading at leisure.
      onFailure: (reason) => (editedId ? showToast(reason, { type: 'alarm', duration: 2000 }) : showAlert(t('保存失败'), reason, undefined, t('确定'))),
      onDone: (saved, roomId) => {
        onRefresh?.(toText(saved?.roomId ?? (saved as { id?: unknown } | undefined)?.id) || undefined);
        showToast(t(roomId ? '修改成功' : '新增成功'), { type: 'success', duration: 2000 });
      },
    },
  );
  return (
    <NameDialog
      open={open}
      title={t(editedId ? '编辑房间' : '新增房间')}
      label={t('房间名称')}
      placeholder={t('请输入房间名称')}
      name={toText(room?.roomName)}
      maxLength={20}
      busy={save.isBusy}
      onSave={(name) => save.run(editedId, name)}
      onClose={onRequestClose}
    />
  );
}
