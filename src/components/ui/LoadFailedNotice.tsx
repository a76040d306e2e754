import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from './Button';
import { Text } from './Text';

type Props = {
  /** What went wrong; a general text when absent. */
  text?: string | null;
  onRetry: () => void;
};

/** Above a form whose stored values could not be read: what it shows may not be what is stored. */
export function LoadFailedNotice({ text, onRetry }: Props) {
  const { t } = useTranslation();
  return (
    <View
      role="alert"
      style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, borderRadius: 12, backgroundColor: 'rgba(244,107,107,0.12)' }}
    >
      <Text kind="label" flex={1}>
        {text || t('common.loadFailed')}
      </Text>
      <Button kind="secondary" icon="refresh" label={t('offline.retry')} onPress={onRetry} />
    </View>
  );
}
