import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { createGuard, leaveScreen } from '@/hooks/navigation';
import { DOUBLE_TAP_MS } from '@/hooks/useOwnTap';
import { colors } from '@/lib/colors';
import { Icon } from './Icon';
import { Touchable } from './Touchable';

export const commonStyles = StyleSheet.create({
  button: { padding: 5, borderRadius: 50, borderWidth: 1, borderColor: '#222' },
});

/** One for all pages: the second tap of a double tap meets the page below. */
const mayLeave = createGuard(DOUBLE_TAP_MS);

/** The round chevron with which every header leads back. */
export function BackButton({ onPress = leaveScreen, color = colors.text }: { onPress?: () => void; color?: string }) {
  const { t } = useTranslation();
  return (
    <Touchable label={t('common.back')} size={38} onPress={() => mayLeave() && onPress()} style={commonStyles.button}>
      <Icon name="chevron-left" size={26} color={color} />
    </Touchable>
  );
}
