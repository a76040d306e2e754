import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard, View } from 'react-native';
import { AppModal } from '@/components/ui/AppModal';
import { Button } from '@/components/ui/Button';
import { LengthCounter } from '@/components/ui/LengthCounter';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { roomChanges } from '@/queries/smartHome';
import { requireSuccess } from '@/services/answers';
import { saveRoom, updateRoom, type SmartHomeRoom } from '@/services/api/smartHome';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';

const MAX_LENGTH = 20;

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
  /** Each opening begins with the room's present name, and only its own save closes it. */
  const [visit, setVisit] = useState({ isOpen: open, number: 0, typed: null as string | null, isChecked: false });
  if (visit.isOpen !== open) setVisit({ isOpen: open, number: visit.number + (open ? 1 : 0), typed: null, isChecked: false });

  const editedId = toText(room?.roomId);
  const text = visit.typed ?? toText(room?.roomName);
  const name = text.trim();
  const problem = !name ? t('请输入房间名称') : name.length > MAX_LENGTH ? t('validation.nameMaxLength', { ns: 'common', max: MAX_LENGTH }) : null;

  const save = useAction(
    async (roomId: string, roomName: string, _visit: number) => {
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
      onDone: (saved, roomId, _name, ofVisit) => {
        onRefresh?.(toText(saved?.roomId ?? (saved as { id?: unknown } | undefined)?.id) || undefined);
        showToast(t(roomId ? '修改成功' : '新增成功'), { type: 'success', duration: 2000 });
        if (open && ofVisit === visit.number) onRequestClose();
      },
    },
  );

  const close = () => {
    Keyboard.dismiss();
    onRequestClose();
  };
  const confirm = () => {
    Keyboard.dismiss();
    setVisit({ ...visit, isChecked: true });
    if (!problem) void save.run(editedId, name, visit.number);
  };

  return (
    <AppModal open={open} onRequestClose={close} contentStyle={{ gap: 16 }}>
      <Text role="heading" aria-level={1} kind="title" textAlign="center">
        {t(editedId ? '编辑房间' : '新增房间')}
      </Text>
      <TextField
        required
        label={t('房间名称')}
        value={text}
        onChangeText={(typed) => setVisit({ ...visit, typed, isChecked: visit.isChecked && !typed.trim() })}
        onSubmitEditing={confirm}
        submitBehavior="submit"
        placeholder={t('请输入房间名称')}
        maxLength={MAX_LENGTH}
        error={visit.isChecked ? problem : null}
        note={t('1-20个字符')}
        right={<LengthCounter text={text} max={MAX_LENGTH} />}
      />
      <View style={{ flexDirection: 'row', gap: 12 }}>
        <Button kind="outline" label={t('取消')} onPress={close} style={{ flex: 1 }} />
        <Button label={t('保存')} busy={save.isBusy} onPress={confirm} style={{ flex: 1 }} />
      </View>
    </AppModal>
  );
}
