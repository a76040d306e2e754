import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';

/** Something here waits to be read. */
export function UnreadDot() {
  const { t } = useTranslation();
  return <View role="img" aria-label={t('messages.unread', { ns: 'common' })} style={{ width: 8, height: 8, borderRadius: 4, backgroundColor: colors.bad }} />;
}
