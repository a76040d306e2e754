import { useFocusEffect } from 'expo-router';
import { useCallback, useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useShallow } from 'zustand/react/shallow';
import { MessageButton } from '@/components/MessageButton';
import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebounced } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { useFurtherSite } from '@/queries/sites';
import { AUTH_TYPE } from '@/services/serverArea';
import { refreshSiteList } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import type { SiteRecord } from '@/stores/siteRecords';
import { useAuthKind } from '@/stores/useAuthKind';
import { ApplyingSiteCard } from './ApplyingSiteCard';
import { getSiteGateState, getWaitingSites } from './gateState';
import { HomeGateSkeleton } from './HomeSkeleton';

const useSites = () =>
  useSiteStore(useShallow(({ site, allSiteList, siteListValidated, siteListLoadFailed }) => ({ site, allSiteList, siteListValidated, siteListLoadFailed })));

/** Stands in for a tab while no site has data to show: why that is, and the next step. */
export function EmptyHomePage() {
  const state = getSiteGateState(useSites());
  if (state === 'loading') return <HomeGateSkeleton />;
  // The list of sites shows this page when the service counts none, whatever was selected before.
  return <NoSitePage state={state === 'ready' ? 'none' : state} />;
}

function NoSitePage({ state }: { state: 'failed' | 'waiting' | 'none' }) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const { site, allSiteList } = useSites();
  const waiting = state === 'waiting' ? site : null;
  const isWaiting = ({ containerId }: SiteRecord) => containerId === waiting?.containerId;
  const listed = allSiteList.find(isWaiting);
  const further = useFurtherSite(waiting && !listed ? waiting.containerId : '');
  const selected = listed ?? further.data ?? waiting;
  const navigate = useDebounced();
  const [isRefreshing, setRefreshing] = useState(false);
  const isInstaller = useAuthKind() === AUTH_TYPE.ENGINEER;
  // The selected site first: the page stands here for it, and the list may begin with others.
  const { applications, prepared } = getWaitingSites([...(selected ? [selected] : []), ...allSiteList.filter((one) => !isWaiting(one))]);

  // An application that was just sent, or a site that was just made, shows on return.
  useFocusEffect(useCallback(() => void refreshSiteList('', { force: true }), []));

  async function refresh() {
    setRefreshing(true);
    await Promise.all([refreshSiteList('', { force: true }), further.refresh()]);
    setRefreshing(false);
  }

  const scan = () => navigate('/page/scan?bizType=joinFamily');
  const start = () => (isInstaller ? navigate('/page/home/create') : scan());
  const startLabel = isInstaller ? 'home.addSite' : applications.length > 0 ? 'home.applyJoinSite' : 'home.joinSite';
  const title = <Text kind="title">{t('home.siteList')}</Text>;

  return (
    <PageBackground style={{ paddingTop: top }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 50, paddingHorizontal: 16 }}>
        <MessageButton />
        {allSiteList.length > 0 ? (
          <Touchable label={t('home.siteList')} onPress={() => navigate('/page/home')} style={{ flexDirection: 'row', alignItems: 'center' }}>
            {title}
            <Icon name="chevron-down" size={22} />
          </Touchable>
        ) : (
          title
        )}
        <IconButton icon="qrcode-scan" label={t('scan.title')} onPress={scan} />
      </View>
      <ScrollView
        contentContainerStyle={{ flexGrow: 1, padding: 16, gap: 12 }}
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={() => void refresh()} tintColor={colors.text} />}
      >
        {state === 'failed' && (
          <Centred text={t('home.emptyLoadFailed')}>
            <Button icon="refresh" label={t('offline.retry')} busy={isRefreshing} onPress={() => void refresh()} />
          </Centred>
        )}
        {state === 'none' && (
          <Centred text={t('home.empty')} note={t(isInstaller ? 'home.emptyCreateSiteDesc' : 'home.emptyJoinSiteDesc')}>
            <Button label={t(startLabel)} onPress={start} />
          </Centred>
        )}
        {state === 'waiting' && (
          <>
            {prepared.map((site, index) => (
              <ApplyingSiteCard key={site.containerId || index} site={site} state="prepared" />
            ))}
            {applications.length > 0 && (
              <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
                <Text strong>{t('home.joinApplication')}</Text>
                <Text kind="label" color="#f6ae49">
                  {t('home.pendingReviewCount', { count: applications.length })}
                </Text>
              </View>
            )}
            {applications.map((site, index) => (
              <ApplyingSiteCard key={site.containerId || index} site={site} />
            ))}
            <Button label={t(startLabel)} onPress={start} style={{ alignSelf: 'center', marginTop: 12 }} />
          </>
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
