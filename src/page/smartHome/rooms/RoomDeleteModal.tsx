/*
 * Asks for confirmation before a room is deleted, in words that depend on whether it still holds
 * devices. Opening the dialog asks for the room's holdings, and deleting stays disabled until they
 * have arrived. If that question fails, the reason is shown and the dialog closes; if the deletion
 * succeeds, the caller is told first and then the dialog closes.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppModal } from '@/components/ui/AppModal';
import { ChoiceButtons } from '@/components/ui/ChoiceButtons';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { deleteRoom, useRoomHoldings, type Room } from '@/queries/rooms';
import { getFailureText } from '@/services/answers';
import { showToast } from '@/stores/toast';

type Props = {
  open: boolean;
  siteId: string;
  room: Room | null;
  onRequestClose: () => void;
  onRefresh?: () => void;
};

/** Deletes a room, and warns when it still holds devices. */
export function RoomDeleteModal({ open, siteId, room, onRequestClose, onRefresh }: Props) {
  const { t } = useTranslation('smartHome');
  // Empty while the dialog is closed, so the holdings are tied to the room only while the question
  // is open.
  const roomId = open ? toText(room?.roomId) : '';
  const { data: devices, error } = useRoomHoldings(siteId, roomId);
  // Undefined means no answer yet, whereas an empty list is an answer: the room holds nothing.
  // Testing the length alone would mix up the two.
  const isChecking = devices === undefined;

  // Depends on the error alone, so a parent passing a new onRequestClose on each render doesn't
  // repeat the toast.
  useEffect(() => {
    if (!error) return;
    showToast(getFailureText(error, t('删除失败')), { type: 'alarm', duration: 2000 });
    onRequestClose();
    // eslint-disable-next-line react-hooks/exhaustive-deps -- each failure is told once
  }, [error]);

  const remove = useAction(deleteRoom, {
    of: siteId,
    failureText: t('删除失败'),
    // The dialog closes only here, on success. After a failed deletion it stays open, and the user
    // can try again or cancel.
    onDone: () => {
      onRefresh?.();
      showToast(t('删除成功'), { type: 'success', duration: 2000 });
      onRequestClose();
    },
  });

  // While the deletion runs, the modal gets no close handler, so it can't be dismissed through the
  // modal's own close request before the outcome is known.
  return (
    <AppModal open={open} onRequestClose={remove.isBusy ? undefined : onRequestClose} contentStyle={{ gap: 16 }}>
      <DialogTitle>{t('删除房间')}</DialogTitle>
      {isChecking ? (
        <View role="status" style={{ alignItems: 'center', minHeight: 44 }}>
          <CupertinoActivityIndicator />
        </View>
      ) : (
        <Text tone="secondary" textAlign="center" minHeight={44}>
          {devices.length > 0
            ? t('该房间下还有设备，删除后设备将移至未分配，确认删除吗？')
            : t('确认删除「{{name}}」房间吗？', { name: toText(room?.roomName) })}
        </Text>
      )}
      <ChoiceButtons
        danger
        label={t('删除')}
        disabled={isChecking}
        busy={remove.isBusy}
        onPress={() => void remove.run(siteId, roomId)}
        cancelLabel={t('取消')}
        onCancel={onRequestClose}
      />
    </AppModal>
  );
}
