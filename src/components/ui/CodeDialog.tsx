import { View } from 'react-native';
import { AppModal } from './AppModal';
import { ChoiceButtons } from './ChoiceButtons';
import { DialogTitle } from './DialogTitle';
import { Text } from './Text';
import { TextField } from './TextField';

type Props = {
  open: boolean;
  title: string;
  /** Which code is meant, and where it stands. */
  hint: string;
  placeholder: string;
  value: string;
  onChange: (code: string) => void;
  /** What is wrong with the code; typing should clear it. */
  error?: string | null;
  /** Made of digits only: the keyboard offers no others. */
  isNumeric?: boolean;
  /** The code is being checked. */
  busy?: boolean;
  /** Whether the dialog can be closed; as a rule not while the code is being checked. */
  canLeave?: boolean;
  submitLabel?: string;
  cancelLabel?: string;
  onSubmit: () => void;
  onClose: () => void;
};

/** Asks for a code that guards something: it stays hidden, and no keyboard learns, completes or corrects it. */
export function CodeDialog({
  open,
  title,
  hint,
  placeholder,
  value,
  onChange,
  error,
  isNumeric = false,
  busy = false,
  canLeave = !busy,
  submitLabel,
  cancelLabel,
  onSubmit,
  onClose,
}: Props) {
  return (
    <AppModal open={open} onRequestClose={canLeave ? onClose : undefined} contentStyle={{ gap: 16 }}>
      <View style={{ gap: 8 }}>
        <DialogTitle>{title}</DialogTitle>
        <Text tone="secondary" textAlign="center">
          {hint}
        </Text>
      </View>
      <TextField
        secure
        autoFocus
        value={value}
        onChangeText={onChange}
        onSubmitEditing={onSubmit}
        submitBehavior="submit"
        placeholder={placeholder}
        error={error}
        editable={!busy}
        keyboardType={isNumeric ? 'number-pad' : 'default'}
        autoComplete="off"
      />
      <ChoiceButtons label={submitLabel} busy={busy} canLeave={canLeave} onPress={onSubmit} cancelLabel={cancelLabel} onCancel={onClose} />
    </AppModal>
  );
}
