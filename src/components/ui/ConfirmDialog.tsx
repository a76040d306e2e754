import { useEffect, useRef } from 'react';
import { AppModal } from './AppModal';
import { ChoiceButtons } from './ChoiceButtons';
import { DialogTitle } from './DialogTitle';
import { Text } from './Text';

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
  const isAsking = useRef(false);
  useEffect(() => {
    isAsking.current = visible;
  }, [visible]);

  const resolve = (action?: () => void) => () => {
    if (!isAsking.current) return;
    isAsking.current = false;
    action?.();
  };

  return (
    <AppModal open={visible} onRequestClose={resolve(onCancel)} dismissOnOverlayPress={dismissOnOverlayPress} contentStyle={{ gap: 16 }}>
      <DialogTitle>{title}</DialogTitle>
      {message ? (
        <Text tone="secondary" textAlign="center">
          {message}
        </Text>
      ) : null}
      <ChoiceButtons
        label={confirmText}
        onPress={resolve(onConfirm)}
        cancelLabel={cancelText}
        onCancel={showCancel ? resolve(onCancel) : undefined}
        danger={danger}
      />
    </AppModal>
  );
}
