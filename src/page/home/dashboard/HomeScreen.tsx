/*
 * Builds one site's dashboard from the readings of `useDashboard`. A skeleton fills the page until
 * `isLoading` ends; after that each part deals with its own loading state. The house is rendered
 * first and the cards below follow in a deferred render. Focus is passed to the parts that move or
 * depend on time, and the house's animation also stops once it is scrolled away. Menu and scroll
 * state live here, so the owner has to key the screen by site.
 */
import { useIsFocused } from 'expo-router';
import { useDeferredValue, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View, type LayoutChangeEvent, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';
import { ScenesSection } from '@/components/scene/ScenesSection';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { useDebounced } from '@/hooks/navigation';
import { toText } from '@/lib/text';
import { HomeDetailSkeleton } from '@/page/siteGate/HomeSkeleton';
import { AUTH_TYPE } from '@/services/serverArea';
import { useSiteStore, type SelectedSite } from '@/stores/site';
import { useAuthKind } from '@/stores/useAuthKind';
import { toHomeFlowData } from '../flow';
import { BASIC_HOME } from '../presence';
import { HomeEnergyFlowNew } from '../house/HomeEnergyFlowNew';
import { DashboardHeader, PriceStrip, StatusPills } from './DashboardHeader';
import { EnergyCards } from './EnergyCards';
import { ProtectionSection } from './ProtectionSection';
import { RefreshCountdown } from './RefreshCountdown';
import { SiteActionSheet } from './SiteActionSheet';
import { StrategyCard } from './StrategyCard';
import { useDashboard } from './useDashboard';
import { useSiteDaytime } from './useSiteDaytime';
import { WeatherBadge } from './WeatherBadge';

/** One site at a glance. Its owner makes it anew for each site, so that no figure outlives its site. */
export function HomeScreen({ site, bottomInset = 0, onSiteGone }: { site: SelectedSite; bottomInset?: number; onSiteGone?: () => void }) {
  const { t } = useTranslation();
  const authKind = useAuthKind();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const navigate = useDebounced();
  // Turned into text once, so that the queries, the sections and the route's parameters all get
  // the same form of the id.
  const siteId = String(site.containerId);
  // `||` also catches the empty name of a site known only by its id. The action sheet below gets
  // the stored name instead, so the placeholder isn't taken for a real one there.
  const siteName = site.containerName || t('common.selectSite');

  // The screen can stay mounted behind others, so the daytime hook, the countdown and the house
  // are each told when it loses focus.
  const isFocused = useIsFocused();
  // Three states instead of a boolean: the sheet isn't mounted before its first use, and after
  // closing it stays mounted with `open` false, so that closing doesn't tear it down.
  const [menu, setMenu] = useState<'unopened' | 'open' | 'closed'>('unopened');
  // `data` gathers what is left: the readings for price, statistics, overview, strategy and
  // security, and the time of the next refresh.
  const { live, devices, gridDirection, storageDirection, workMode, isLoading, ...data } = useDashboard(siteId);
  const isDaytime = useSiteDaytime(siteTimezone, isFocused);
  const { isHouseVisible, onHouseLayout, onScroll } = useHouseVisibility();
  const status = live.data;
  // Not the same as `isLoading`: the page may have left its skeleton while the live record is
  // still under way. The pills and the house then show that they wait.
  const isAwaited = live.state === 'loading';
  // Kept between renders, so that scrolling or opening the menu doesn't hand the house a new
  // object. Whatever the object is built from has to be in the list of dependencies, or the house
  // would show old flows.
  const flowData = useMemo(
    () => ({ ...toHomeFlowData(status, { gridDirection, storageDirection }), isAwaited }),
    [status, gridDirection, storageDirection, isAwaited],
  );
  // The house and its live figures come first; what lies below follows in the next frame.
  const isRestDue = useDeferredValue(!isLoading, false);

  // The price page gets the same id under two names, and the name it gets may be the placeholder.
  const openPrice = () => navigate({ pathname: '/page/home/elePrice', params: { containerId: siteId, homeId: siteId, familyName: siteName } });

  return (
    <PageBackground>
      <DashboardHeader siteId={siteId} siteName={siteName} onMenu={() => setMenu('open')} />
      {isLoading ? (
        <HomeDetailSkeleton />
      ) : (
        <ScrollView
          showsVerticalScrollIndicator={false}
          scrollEventThrottle={100}
          onScroll={onScroll}
          contentContainerStyle={{ paddingBottom: 20 + bottomInset }}
        >
          <View style={{ gap: 4, paddingHorizontal: 16 }}>
            <StatusPills status={status?.status} isAwaited={isAwaited} workMode={workMode.name} />
            <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' }}>
              <WeatherBadge siteId={siteId} />
              <RefreshCountdown nextRefreshAt={data.nextRefreshAt} spinning={isFocused} />
            </View>
          </View>
          <PriceStrip price={data.price.data} isAwaited={data.price.state === 'loading'} onPress={openPrice} />
          <View onLayout={onHouseLayout}>
            <HomeEnergyFlowNew
              flowData={flowData}
              deviceConfig={devices ?? BASIC_HOME}
              deviceLinks={status}
              isDaytime={isDaytime}
              animationEnabled={isFocused && isHouseVisible}
            />
          </View>
          <UpdateNote time={toText(status?.latestUpdateTimeStr)} description={toText(status?.energySupplySystemStatusDesc)} />
          {isRestDue && (
            <View style={{ gap: 12, paddingHorizontal: 16 }}>
              <EnergyCards live={live} devices={devices} storageDirection={storageDirection} statistics={data.statistics} overview={data.overview} />
              <StrategyCard workMode={workMode} strategy={data.strategy} />
              <ScenesSection siteId={siteId} siteTimezone={siteTimezone} />
              <ProtectionSection security={data.security} />
            </View>
          )}
        </ScrollView>
      )}
      {menu !== 'unopened' && (
        <SiteActionSheet
          open={menu === 'open'}
          onClose={() => setMenu('closed')}
          isInstaller={authKind === AUTH_TYPE.ENGINEER}
          site={{ containerId: siteId, containerName: site.containerName, status: site.status }}
          onSiteGone={onSiteGone}
        />
      )}
    </PageBackground>
  );
}

/** The flows rest while the house is scrolled out of view. */
function useHouseVisibility() {
  // The house's lower edge, measured from the top of the scrolled content. This works because its
  // wrapper lies directly in that content, so `layout.y` and the scroll offset share one origin.
  const [bottom, setBottom] = useState(0);
  // Starts as visible, because the first judgement comes only with a scroll event.
  const [isHouseVisible, setVisible] = useState(true);
  return {
    isHouseVisible,
    // A new layout moves the edge but doesn't judge visibility again; the next scroll does. With y
    // 120 and height 400 the edge is 520.
    onHouseLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => setBottom(layout.y + layout.height),
    // With the edge at 520, an offset of 519 still counts as visible and 520 doesn't. Setting the
    // same boolean again changes nothing, so most scroll events cause no new render of the page.
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => setVisible(nativeEvent.contentOffset.y < bottom),
  };
}

function UpdateNote({ time, description }: { time: string; description: string }) {
  const { t } = useTranslation();
  // With neither text the note is left out whole, as its padding would otherwise leave a gap.
  if (!time && !description) return null;
  return (
    <View style={{ alignItems: 'center', gap: 2, paddingVertical: 12, paddingHorizontal: 16 }}>
      {time ? <Text kind="caption" tone="secondary" figures>{`${t('home.siteUpdateTime')}：${time}`}</Text> : null}
      {description ? (
        <Text kind="caption" tone="secondary" textAlign="center">
          {description}
        </Text>
      ) : null}
    </View>
  );
}
