import { useTranslation } from 'react-i18next';
import { IconButton } from './IconButton';

/** Leaves a page that was opened on top of another. */
export function CloseButton({ onPress, color }: { onPress: () => void; color?: string }) {
  const { t } = useTranslation();
  return <IconButton icon="close" label={t('common.close')} size={27} color={color} onPress={onPress} />;
}
