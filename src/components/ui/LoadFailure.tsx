import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { Button } from './Button';
import { Icon } from './Icon';
import { Text } from './Text';

type Props = {
  /** What went wrong; a general text when absent. */
  text?: string;
  /** Above it: what is missing. */
  title?: string;
  retryLabel?: string;
  onRetry?: () => void;
};

/** Stands in place of what could not be read. */
export function LoadFailure({ text, title, retryLabel, onRetry }: Props) {
  const { t } = useTranslation();
  return (
    <View role="alert" style={{ alignItems: 'center', gap: 16, paddingVertical: 64, paddingHorizontal: 32 }}>
      <Icon name="alert-circle-outline" size={48} color={colors.quiet} />
      {title ? <Text textAlign="center">{title}</Text> : null}
      <Text tone="secondary" textAlign="center">
        {text || t('common.loadFailed')}
      </Text>
      {onRetry && <Button kind="secondary" icon="refresh" label={retryLabel ?? t('offline.retry')} onPress={onRetry} />}
    </View>
  );
}
