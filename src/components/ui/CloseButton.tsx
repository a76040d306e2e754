import { useTranslation } from 'react-i18next';
import { Pressable } from 'react-native';
import { Icon } from './Icon';

/** Leaves a page that was opened on top of another. */
export function CloseButton({ onPress, color = '#FFFFFF' }: { onPress: () => void; color?: string }) {
  const { t } = useTranslation();
  return (
    <Pressable role="button" aria-label={t('common.close')} hitSlop={10} onPress={onPress} style={({ pressed }) => ({ opacity: pressed ? 0.6 : 1 })}>
      <Icon name="close" size={27} color={color} />
    </Pressable>
  );
}
