/*
 * Asks a question in a modal and passes the answer to the owner through callbacks. Both buttons
 * and the modal's own close request go through one guard, so whichever comes first wins. The
 * dialog never hides itself: the owner has to set visible to false.
 */
import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { Text } from '../ui/Text';

type Props = {
  visible: boolean;
  title: string;
  message?: string;
  onConfirm?: () => void;
  onCancel?: () => void;
  showCancel?: boolean;
  confirmText?: string;
  cancelText?: string;
  /** What is confirmed can't be undone. */
  danger?: boolean;
  /** A press beside the dialog cancels it. */
  dismissOnOverlayPress?: boolean;
};

/** One opening runs at most one of its actions, once. */
export function ConfirmDialog({
  visible,
  title,
  message,
  onConfirm,
  onCancel,
  showCancel = true,
  confirmText,
  cancelText,
  danger = false,
  dismissOnOverlayPress = false,
}: Props) {
  const { t } = useTranslation();
  // A ref and not state, because a second press can arrive before the next render and must already
  // see the change.
  const isAsking = useRef(false);
  useEffect(() => {
    // Armed again only when visible changes, so after an answer the dialog stays deaf until it has
    // been closed and reopened.
    isAsking.current = visible;
  }, [visible]);

  const resolve = (action?: () => void) => () => {
    if (!isAsking.current) return;
    // Cleared before the action runs, so a double press on confirm calls onConfirm once.
    isAsking.current = false;
    action?.();
  };

  return (
    <AppModal open={visible} onRequestClose={resolve(onCancel)} dismissOnOverlayPress={dismissOnOverlayPress} contentStyle={{ gap: 12 }}>
      <Text role="heading" aria-level={1} kind="title">
        {title}
      </Text>
      {message ? <Text tone="secondary">{message}</Text> : null}
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 12, marginTop: 8 }}>
        {showCancel && <Button kind="secondary" label={cancelText ?? t('common.cancel')} onPress={resolve(onCancel)} />}
        <Button kind={danger ? 'danger' : 'primary'} label={confirmText ?? t('common.confirm')} onPress={resolve(onConfirm)} />
      </View>
    </AppModal>
  );
}
