import { useTranslation } from 'react-i18next';
import { colors } from '@/lib/colors';
import { Icon } from './Icon';
import { TextField } from './TextField';
import { Touchable } from './Touchable';

type Props = { value: string; onChange: (text: string) => void; placeholder: string; onSubmit?: () => void };

export function SearchField({ value, onChange, placeholder, onSubmit }: Props) {
  const { t } = useTranslation();
  return (
    <TextField
      icon="magnify"
      value={value}
      onChangeText={onChange}
      placeholder={placeholder}
      returnKeyType="search"
      autoCorrect={false}
      autoCapitalize="none"
      onSubmitEditing={onSubmit}
      right={
        value ? (
          <Touchable label={t('common.clear')} onPress={() => onChange('')} style={{ alignItems: 'center' }}>
            <Icon name="close" size={18} color={colors.quiet} />
          </Touchable>
        ) : undefined
      }
    />
  );
}
