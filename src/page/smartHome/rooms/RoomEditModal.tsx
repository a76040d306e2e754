import { useTranslation } from 'react-i18next';
import { NameDialog } from '@/components/ui/NameDialog';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { addRoom, renameRoom, type Room } from '@/queries/rooms';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';

type Props = {
  open: boolean;
  siteId: string;
  /** Null for a new room. */
  room: Room | null;
  onRequestClose: () => void;
  /** The room is saved; without an id when the service names none. */
  onRefresh?: (roomId?: string) => void;
};

/** Adds a room, or gives it another name. */
export function RoomEditModal({ open, siteId, room, onRequestClose, onRefresh }: Props) {
  const { t } = useTranslation('smartHome');
  const editedId = room?.roomId ?? '';
  const save = useAction(
    async (roomId: string, roomName: string) => {
      if (!roomId) return addRoom(siteId, roomName);
      await renameRoom(siteId, roomId, roomName);
      return roomId;
    },
    {
      of: siteId,
      failureText: t(editedId ? '修改失败' : '保存失败'),
      // Why there is no new room is worth reading at leisure.
      onFailure: (reason) => (editedId ? showToast(reason, { type: 'alarm', duration: 2000 }) : showAlert(t('保存失败'), reason, undefined, t('确定'))),
      onDone: (savedId, roomId) => {
        onRefresh?.(savedId || undefined);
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
