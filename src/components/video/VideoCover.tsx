import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/lib/colors';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { Text } from '../ui/Text';

/** Stands over a picture that isn't there yet, or won't come. */
export function VideoCover({ hasFailed = false, failureText }: { hasFailed?: boolean; failureText?: string }) {
  const { t } = useTranslation('smartHome');
  return (
    <View role="status" style={[StyleSheet.absoluteFill, { alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16, backgroundColor: '#080B10' }]}>
      {!hasFailed && <CupertinoActivityIndicator color={colors.text} />}
      <Text kind="label" tone="secondary" textAlign="center">
        {hasFailed ? (failureText ?? t('smartLock.videoUnavailable')) : t('smartLock.loading')}
      </Text>
    </View>
  );
}
