import { useFocusEffect } from 'expo-router';
import { useCallback, useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, RefreshControl, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { MessageButton } from '@/components/MessageButton';
import { useDebounced } from '@/hooks/navigation';
import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { AUTH_TYPE } from '@/services/serverArea';
import { useAuthKind } from '@/stores/useAuthKind';
import { useUser } from '@/stores/useUser';
import { ApplyingSiteCard } from './ApplyingSiteCard';

const IN_REVIEW = 5;

/** Stands in for a tab while no site has data to show: the applications under review, and the next step. */
export function EmptyHomePage() {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const { allSiteList, siteListLoadFailed, refreshSiteList } = useUser();
  const navigate = useDebounced();
  const [isRefreshing, setRefreshing] = useState(false);
  const isInstaller = useAuthKind() === AUTH_TYPE.ENGINEER;
  const applications = allSiteList.filter(({ status }) => Number(status) === IN_REVIEW);

  useFocusEffect(
    useCallback(() => {
      void refreshSiteList('', { force: true });
    }, [refreshSiteList]),
  );

  async function refresh() {
    setRefreshing(true);
    await refreshSiteList('', { force: true });
    setRefreshing(false);
  }

  const scan = () => navigate('/page/scan?bizType=joinFamily');
  const start = () => (isInstaller ? navigate('/page/home/create') : scan());
  const startLabel = isInstaller ? 'home.addSite' : applications.length > 0 ? 'home.applyJoinSite' : 'home.joinSite';

  return (
    <PageBackground style={{ paddingTop: top }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 48, paddingHorizontal: 18 }}>
        <MessageButton />
        <Pressable
          role="button"
          aria-label={t('home.siteList')}
          disabled={allSiteList.length === 0}
          hitSlop={10}
          onPress={() => navigate('/page/home')}
          style={{ flexDirection: 'row', alignItems: 'center' }}
        >
          <Text kind="title">{t('home.siteList')}</Text>
          {allSiteList.length > 0 && <Icon name="chevron-down" size={22} />}
        </Pressable>
        <Pressable role="button" aria-label={t('scan.title')} hitSlop={9} onPress={scan} style={({ pressed }) => ({ opacity: pressed ? 0.6 : 1 })}>
          <Icon name="qrcode-scan" size={24} />
        </Pressable>
      </View>
      <ScrollView
        contentContainerStyle={{ flexGrow: 1, padding: 18, gap: 12 }}
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={() => void refresh()} tintColor="#FFFFFF" />}
      >
        {siteListLoadFailed ? (
          <Centred text={t('home.emptyLoadFailed')}>
            <Button icon="refresh" label={t('offline.retry')} busy={isRefreshing} onPress={() => void refresh()} />
          </Centred>
        ) : applications.length > 0 ? (
          <>
            <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
              <Text strong>{t('home.joinApplication')}</Text>
              <Text kind="label" color="#f6ae49">
                {t('home.pendingReviewCount', { count: applications.length })}
              </Text>
            </View>
            {applications.map((site, index) => (
              <ApplyingSiteCard key={site.containerId || index} site={site} />
            ))}
            <Button label={t(startLabel)} onPress={start} style={{ alignSelf: 'center', marginTop: 12 }} />
          </>
        ) : (
          <Centred text={t('home.empty')} note={t(isInstaller ? 'home.emptyCreateSiteDesc' : 'home.emptyJoinSiteDesc')}>
            <Button label={t(startLabel)} onPress={start} />
          </Centred>
        )}
      </ScrollView>
    </PageBackground>
  );
}

function Centred({ text, note, children }: { text: string; note?: string; children: ReactNode }) {
  return (
    <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16 }}>
      <Icon name="home-plus-outline" size={120} color="#5B6574" />
      <Text textAlign="center">{text}</Text>
      {note ? (
        <Text kind="label" tone="secondary" textAlign="center">
          {note}
        </Text>
      ) : null}
      <View style={{ height: 8 }} />
      {children}
    </View>
  );
}
