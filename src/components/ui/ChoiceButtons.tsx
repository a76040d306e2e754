import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from './Button';

type Props = {
  label?: string;
  onPress: () => void;
  cancelLabel?: string;
  /** Without it there is nothing to choose: one button takes the width. */
  onCancel?: () => void;
  disabled?: boolean;
  /** What was confirmed is under way. */
  busy?: boolean;
  /** Whether the way out is open; as a rule not while something is under way. */
  canLeave?: boolean;
  /** What is confirmed can't be undone. */
  danger?: boolean;
};

/** The last row of a dialog or sheet: the way out, and what it is there for. */
export function ChoiceButtons({ label, onPress, cancelLabel, onCancel, disabled = false, busy = false, canLeave = !busy, danger = false }: Props) {
  const { t } = useTranslation();
  return (
    <View style={{ flexDirection: 'row', gap: 12 }}>
      {onCancel && <Button kind="secondary" label={cancelLabel || t('common.cancel')} disabled={!canLeave} onPress={onCancel} style={{ flex: 1 }} />}
      <Button kind={danger ? 'danger' : 'primary'} label={label || t('common.confirm')} disabled={disabled} busy={busy} onPress={onPress} style={{ flex: 1 }} />
    </View>
  );
}
