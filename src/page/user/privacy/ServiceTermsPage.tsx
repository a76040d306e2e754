import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/ui/AppHeader';
import { CloseButton } from '@/components/ui/CloseButton';
import { PageBackground } from '@/components/ui/PageBackground';
import { TabRow } from '@/components/ui/TabRow';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { leaveOr } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { confirmServiceTermsAgreement, rejectServiceTermsAgreement } from '@/stores/serviceTermsDecision';
import { PrivacyPolicyContent } from './PrivacyPolicyContent';
import { getServiceTermsViewState } from './serviceTermsViewState';
import { UserProtocolContent } from './UserProtocolContent';

const tabs = [
  { key: 'privacy', label: 'agreements.policy' },
  { key: 'protocol', label: 'agreements.userProtocol' },
] as const;

const goBack = leaveOr('/');

export function ServiceTermsPage() {
  const { t } = useTranslation();
  const { activeTab, showActions } = getServiceTermsViewState(useLocalSearchParams());
  const [shown, setShown] = useState({ opened: activeTab, tab: activeTab });
  // A new link to the page decides again which text shows.
  if (shown.opened !== activeTab) setShown({ opened: activeTab, tab: activeTab });

  return (
    <PageBackground>
      <AppHeader title={t('privacy.serviceTerms')} options={{ headerLeft: () => <CloseButton onPress={goBack} /> }} />
      <TabRow
        tabs={tabs.map(({ key, label }) => ({ key, label: t(label) }))}
        activeTab={shown.tab}
        onTabChange={(tab) => setShown({ opened: activeTab, tab })}
        style={{ paddingHorizontal: 16 }}
        renderTab={({ label }, isShown) => (
          <View style={{ height: 62, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 8 }}>
            <Text fontSize={18} lineHeight={24} strong={isShown} tone={isShown ? 'primary' : 'secondary'} textAlign="center">
              {label}
            </Text>
            {isShown && <View style={{ position: 'absolute', bottom: 8, width: 20, height: 3, borderRadius: 2, backgroundColor: colors.accent }} />}
          </View>
        )}
      />
      <ScrollView
        key={shown.tab}
        tabIndex={0}
        showsVerticalScrollIndicator={false}
        style={{ flex: 1 }}
        contentContainerStyle={{ paddingHorizontal: 16, paddingTop: 8, paddingBottom: 32 }}
      >
        {shown.tab === 'privacy' ? <PrivacyPolicyContent /> : <UserProtocolContent />}
      </ScrollView>
      {showActions && <Decision />}
    </PageBackground>
  );
}

/** Hands the choice back to sign-in. */
function Decision() {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const decide = (record: () => void) => () => {
    record();
    goBack();
  };
  const button = { height: 56, borderRadius: 16, alignItems: 'center', justifyContent: 'center' } as const;
  return (
    <View style={{ paddingHorizontal: 16, paddingTop: 16, paddingBottom: Math.max(bottom, 16), backgroundColor: colors.page }}>
      <Touchable onPress={decide(confirmServiceTermsAgreement)} style={[button, { backgroundColor: colors.text }]}>
        <Text fontSize={18} lineHeight={24} color="#24262D">
          {t('privacy.agreeContinue')}
        </Text>
      </Touchable>
      <Touchable onPress={decide(rejectServiceTermsAgreement)} style={button}>
        <Text fontSize={18} lineHeight={24} tone="secondary">
          {t('privacy.disagree')}
        </Text>
      </Touchable>
    </View>
  );
}
