/*
 * Asks for one parameter value in a modal. The outer component decides whether the modal is open,
 * the inner one keeps the draft, and the owner learns of the text only when it is confirmed.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { AppModal } from '@/components/ui/AppModal';
import { ChoiceButtons } from '@/components/ui/ChoiceButtons';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { TextField } from '@/components/ui/TextField';

type Props = { title: string; value: string; placeholder: string; onClose: () => void; onConfirm: (value: string) => void };

/** Takes a value as it is typed: the service knows its bounds and judges it when the strategy is saved. */
export function ParamValueDialog({ open, ...props }: Props & { open: boolean }) {
  return (
    <AppModal open={open} onRequestClose={props.onClose}>
      <Content {...props} />
    </AppModal>
  );
}

function Content({ title, value, placeholder, onClose, onConfirm }: Props) {
  // Reads `value` at mount only; a later change of the prop leaves the draft alone. The outer
  // component can stay mounted between openings, so the draft belongs in here.
  const [text, setText] = useState(value);
  return (
    <View style={{ gap: 16 }}>
      <DialogTitle>{title}</DialogTitle>
      <TextField autoFocus accessibleName={title} value={text} onChangeText={setText} placeholder={placeholder} verbatim />
      <ChoiceButtons onPress={() => onConfirm(text)} onCancel={onClose} />
    </View>
  );
}
