import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { askFailed, findFailed, type Asked } from '@/queries/asked';
import { getFailureText } from '@/services/answers';
import { Button } from './Button';
import { Text } from './Text';

/** Above a form, while its stored values can't be read: what it shows may not be what is stored. */
export function LoadFailedNotice({ of }: { of: Asked | readonly Asked[] }) {
  const { t } = useTranslation();
  const failed = findFailed([of].flat());
  if (failed.length === 0) return null;
  return (
    <View
      role="alert"
      style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, borderRadius: 12, backgroundColor: 'rgba(244,107,107,0.12)' }}
    >
      <Text kind="label" flex={1}>
        {getFailureText(failed.find(({ error }) => error)?.error, '') || t('common.loadFailed')}
      </Text>
      <Button kind="secondary" icon="refresh" label={t('offline.retry')} busy={failed.some(({ isAsked }) => isAsked)} onPress={() => askFailed(failed)} />
    </View>
  );
}
