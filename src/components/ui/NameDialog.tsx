import { useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard } from 'react-native';
import { AppModal } from './AppModal';
import { ChoiceButtons } from './ChoiceButtons';
import { LengthCounter } from './LengthCounter';
import { DialogTitle } from './DialogTitle';
import { TextField } from './TextField';

type Props = {
  open: boolean;
  title: string;
  label: string;
  /** Also says that the name is missing. */
  placeholder: string;
  /** The present name, with which each opening begins. */
  name: string;
  maxLength: number;
  busy: boolean;
  /** Saves the trimmed name; true closes the dialog. */
  onSave: (name: string) => Promise<boolean>;
  onClose: () => void;
};

/** Gives something a name. */
export function NameDialog({ open, title, label, placeholder, name, maxLength, busy, onSave, onClose }: Props) {
  const { t } = useTranslation('smartHome');
  const [visit, setVisit] = useState({ isOpen: open, number: 0, typed: null as string | null, isChecked: false });
  if (visit.isOpen !== open) setVisit({ isOpen: open, number: visit.number + 1, typed: null, isChecked: false });
  const current = useRef(visit.number);
  useLayoutEffect(() => {
    current.current = visit.number;
  });

  const text = visit.typed ?? name;
  const trimmed = text.trim();
  const problem = !trimmed ? placeholder : trimmed.length > maxLength ? t('validation.nameMaxLength', { ns: 'common', max: maxLength }) : null;

  const close = () => {
    Keyboard.dismiss();
    onClose();
  };
  const save = async () => {
    Keyboard.dismiss();
    setVisit({ ...visit, isChecked: true });
    // Only its own save closes an opening.
    if (!problem && (await onSave(trimmed)) && current.current === visit.number) onClose();
  };

  return (
    <AppModal open={open} onRequestClose={close} contentStyle={{ gap: 16 }}>
      <DialogTitle>{title}</DialogTitle>
      <TextField
        required
        label={label}
        value={text}
        onChangeText={(typed) => setVisit({ ...visit, typed, isChecked: visit.isChecked && !typed.trim() })}
        onSubmitEditing={save}
        submitBehavior="submit"
        placeholder={placeholder}
        maxLength={maxLength}
        editable={!busy}
        error={visit.isChecked ? problem : null}
        note={t('1-{{max}}个字符', { max: maxLength })}
        right={<LengthCounter text={text} max={maxLength} />}
      />
      <ChoiceButtons label={t('保存')} busy={busy} onPress={save} cancelLabel={t('取消')} onCancel={close} />
    </AppModal>
  );
}
