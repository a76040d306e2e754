import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { leaveScreen } from '@/hooks/navigation';
import { AppHeader } from '@/components/ui/AppHeader';
import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';

/** Stands in for a screen that is still being built. */
export function NotAvailableScreen() {
  const { t } = useTranslation();
  return (
    <PageBackground>
      <AppHeader onBackPress={leaveScreen} />
      <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 }}>
        <Icon name="clock-outline" size={48} color="#999999" />
        <Text textAlign="center" tone="secondary">
          {t('common.notAvailableYet')}
        </Text>
        <Button kind="secondary" label={t('common.back')} onPress={leaveScreen} />
      </View>
    </PageBackground>
  );
}
