/*
 * Opens the dashboard for the site in the route and makes that site the selected one. The effect
 * waits until the site list has loaded or failed, then stores the selection; a skeleton stands in
 * meanwhile, unless the site is selected already. From then on the page follows the stored site
 * and not the route, so a later choice by the user shows here too. The bar at the bottom replaces
 * this page with a tab.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebouncedCallback } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { firstParam, getRouteSiteId } from '@/lib/routeParams';
import { EmptyHomePage } from '@/page/siteGate/EmptyHomePage';
import { HomeGateSkeleton } from '@/page/siteGate/HomeSkeleton';
import { renewSelectedSite } from '@/queries/sites';
import { toSelection } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { useUser } from '@/stores/useUser';
import { HomeScreen } from './dashboard/HomeScreen';

const openTab = (tab: 'home' | 'device' | 'smartHome') => router.replace(`/(tabs)/${tab}`);

/** The dashboard as a page of its own: a link can open it for any site, which then is the selected one. */
export function HomeDetailScreen() {
  const params = useLocalSearchParams();
  const { site, setSite } = useUser();
  const { bottom } = useSafeAreaInsets();
  const siteId = getRouteSiteId(params);
  // Takes effect only when above 0 and only for the link's own site. A missing or unreadable
  // status becomes 0 or NaN, and both fail that test, so the stored status stays.
  const status = Number(firstParam(params.status));

  // The stored selection comes first, or it would undo the link's.
  const [chosenId, setChosenId] = useState('');
  // A failed load counts as settled too; otherwise a link would wait for as long as the list can't
  // be had.
  const isSettled = useSiteStore((state) => state.siteListValidated || state.siteListLoadFailed);
  useEffect(() => {
    if (!siteId || !isSettled) return;
    setChosenId(siteId);
    // Read once without subscribing, so later changes to the list don't render this page again.
    const listed = useSiteStore.getState().allSiteList.find(({ containerId }) => containerId === siteId);
    // An unlisted site gets an empty name, for which the dashboard shows its placeholder.
    setSite(listed ? toSelection(listed) : { containerId: siteId, containerName: '' });
    // The list begins with some of the sites only. A link's own words name none: they could pass one off as another.
    if (!listed) void renewSelectedSite().catch(() => {});
    // The link chooses once; later choices are the user's.
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, [siteId, isSettled]);

  // The first test ends the wait for good: if the link chose 7 and the user then picks 9,
  // `chosenId` is still 7 and no skeleton returns. The second spares the wait when the link's site
  // is already selected.
  const isAwaited = siteId !== chosenId && siteId !== site?.containerId;
  if (isAwaited) return <HomeGateSkeleton />;
  if (!site) return <EmptyHomePage />;
  // Keeps at least 12 below the bar. The page gets 60 more as scroll padding, so that its end can
  // be scrolled clear of the bar: an inset of 34 gives 94.
  const barBottom = Math.max(bottom, 12);
  return (
    <View style={{ flex: 1 }}>
      <HomeScreen
        key={site.containerId}
        site={status > 0 && site.containerId === siteId ? { ...site, status } : site}
        bottomInset={barBottom + 60}
        onSiteGone={() => openTab('home')}
      />
      <BottomBar bottom={barBottom} />
    </View>
  );
}

function BottomBar({ bottom }: { bottom: number }) {
  const { t } = useTranslation();
  const open = useDebouncedCallback((tab: 'device' | 'smartHome') => openTab(tab), 1000);
  // The entry without `onPress` stands for the current page, and its highlight and `aria-current`
  // both follow from that.
  const buttons = [
    { label: 'tabs.site', onPress: undefined },
    { label: 'tabs.devices', onPress: () => open('device') },
    { label: 'tabs.house', onPress: () => open('smartHome') },
  ];
  return (
    <View
      style={{
        position: 'absolute',
        left: 18,
        right: 18,
        bottom,
        flexDirection: 'row',
        padding: 4,
        borderRadius: 16,
        backgroundColor: '#22262E',
        boxShadow: '0 6px 20px rgba(0,0,0,0.4)',
      }}
    >
      {buttons.map(({ label, onPress }) => (
        <Touchable
          key={label}
          aria-current={onPress ? undefined : 'page'}
          onPress={onPress}
          style={{ flex: 1, alignItems: 'center', borderRadius: 12, backgroundColor: onPress ? 'transparent' : colors.accent }}
        >
          <Text kind="label">{t(label)}</Text>
        </Touchable>
      ))}
    </View>
  );
}
