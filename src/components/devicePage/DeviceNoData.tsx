import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '../ui/Button';
import { Text } from '../ui/Text';
import { DeviceEmptyState } from './DeviceEmptyState';

type Props = {
  text: string;
  /** Given when it could not be read: asks again. */
  onRetry?: () => void;
};

/** Stands in place of what a device page has nothing of, and tells when that is only for want of an answer. */
export function DeviceNoData({ text, onRetry }: Props) {
  const { t } = useTranslation();
  return (
    <View style={{ flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 }}>
      <DeviceEmptyState text={text} />
      {onRetry && (
        <>
          <Text role="alert" kind="label" tone="secondary" textAlign="center">
            {t('common.loadFailed')}
          </Text>
          <Button kind="secondary" icon="refresh" label={t('offline.retry')} onPress={onRetry} />
        </>
      )}
    </View>
  );
}
