import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppModal } from '@/components/ui/AppModal';
import { Button } from '@/components/ui/Button';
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
  const { t } = useTranslation();
  const [text, setText] = useState(value);
  return (
    <View style={{ gap: 20 }}>
      <DialogTitle>{title}</DialogTitle>
      <TextField autoFocus accessibleName={title} value={text} onChangeText={setText} placeholder={placeholder} verbatim />
      <View style={{ flexDirection: 'row', gap: 12 }}>
        <Button kind="secondary" label={t('common.cancel')} onPress={onClose} style={{ flex: 1 }} />
        <Button label={t('common.confirm')} onPress={() => onConfirm(text)} style={{ flex: 1 }} />
      </View>
    </View>
  );
}
