import { useLayoutEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView } from 'react-native';
import { createGuard } from '@/hooks/navigation';
import { AppModal } from './AppModal';
import { ChoiceButtons } from './ChoiceButtons';
import { DialogTitle } from './DialogTitle';
import { Text } from './Text';

const SECOND_TAP_MS = 600;

type Props<Target> = {
  /** What the user is asked to confirm; the dialog is open while there is something. */
  dataTarget: Target | null;
  setDataTarget: (target: Target | null) => void;
  /** Runs on confirm. The dialog stays open until the caller clears the target. */
  handleConfirm: (target: Target) => void;
  title: string;
  description: string;
  confirmText?: string;
  cancelText?: string;
  hideCancel?: boolean;
  onCancel?: (target: Target) => void;
  descriptionTextAlign?: 'left' | 'center';
  descriptionBlockAlign?: 'center' | 'stretch';
  descriptionMaxHeight?: number;
  dismissOnOverlayPress?: boolean;
  /** What is confirmed can't be undone. */
  danger?: boolean;
};

export function ConfirmModal<Target>({
  dataTarget,
  setDataTarget,
  handleConfirm,
  title,
  description,
  confirmText,
  cancelText,
  hideCancel = false,
  onCancel,
  descriptionTextAlign = 'left',
  descriptionBlockAlign = 'center',
  descriptionMaxHeight,
  dismissOnOverlayPress = true,
  danger = false,
}: Props<Target>) {
  const { t } = useTranslation('smartHome');
  const target = useRef(dataTarget);
  /** The caller may keep the dialog open while it works: a double tap is one press all the same. */
  const mayConfirm = useRef(createGuard(SECOND_TAP_MS));
  useLayoutEffect(() => {
    if (target.current !== dataTarget) mayConfirm.current = createGuard(SECOND_TAP_MS);
    target.current = dataTarget;
  });
  const close = () => setDataTarget(null);
  const cancel = () => {
    if (target.current !== null) onCancel?.(target.current);
    close();
  };
  const confirm = () => {
    if (target.current !== null && mayConfirm.current()) handleConfirm(target.current);
  };
  return (
    <AppModal open={dataTarget !== null} onRequestClose={dismissOnOverlayPress ? close : undefined} contentStyle={{ gap: 16 }}>
      <DialogTitle>{title}</DialogTitle>
      <ScrollView style={{ flexGrow: 0, maxHeight: descriptionMaxHeight }}>
        <Text tone="secondary" textAlign={descriptionTextAlign} alignSelf={descriptionBlockAlign} maxWidth="100%">
          {description}
        </Text>
      </ScrollView>
      <ChoiceButtons
        label={confirmText || t('确认')}
        onPress={confirm}
        cancelLabel={cancelText || t('取消')}
        onCancel={hideCancel ? undefined : cancel}
        danger={danger}
      />
    </AppModal>
  );
}
