/*
 * Shows a spinner above the translated loading text, centred in whatever height the parent leaves;
 * it grows only inside a flex parent, such as the content of DeviceScroll.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { Text } from '../ui/Text';

/** Fills its place until the first answer is there. */
export function DeviceLoading({ size = 'large' }: { size?: 'large' | 'small' }) {
  const { t } = useTranslation();
  return (
    <View role="status" style={{ flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 }}>
      <CupertinoActivityIndicator size={size} />
      <Text kind="label" tone="secondary">
        {t('common.loading')}
      </Text>
    </View>
  );
}
