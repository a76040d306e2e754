import { useTranslation } from 'react-i18next';
import { Pressable } from 'react-native';
import { Icon } from './Icon';
import { TextField } from './TextField';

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
          <Pressable
            role="button"
            aria-label={t('common.clear')}
            onPress={() => onChange('')}
            style={{ width: 44, height: 44, alignItems: 'center', justifyContent: 'center' }}
          >
            <Icon name="close" size={18} color="#8E96A3" />
          </Pressable>
        ) : undefined
      }
    />
  );
}
