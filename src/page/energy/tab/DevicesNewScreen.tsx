/*
 * Shows one site's energy in two switchable views, overview cards and a filterable asset list,
 * both fed by the same device query. Each render turns the query's answer into category chips and
 * devices with translated category names. The chosen view, category and layout are kept here, so
 * the layout outlasts a switch between the views. While the query is loading, the scroll view
 * stays mounted but invisible and untouchable under a spinner; LoadState takes over when loading
 * has ended without data.
 */
import { useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AddDeviceButton } from '@/components/AddDeviceButton';
import { DeviceDualSlantedTabs } from '@/components/devicePage/DeviceDualSlantedTabs';
import { MessageButton } from '@/components/MessageButton';
import { SiteHeader } from '@/components/SiteHeader';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { getMainTabListBottomInset } from '@/components/ui/layout';
import { LoadState } from '@/components/ui/LoadState';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { refreshEnergy, useSiteDevices } from '@/queries/energy';
import { usePull } from '@/queries/useLiveQuery';
import { useAuthStore } from '@/stores/auth';
import { refreshUnread } from '@/stores/session';
import type { SelectedSite } from '@/stores/site';
import { AssetsView } from './AssetsView';
import { getCategoryLabel, type CategoryKey } from './deviceCards';
import { EnergyOverview } from './EnergyOverview';

const views = ['overview', 'assets'] as const;

/** The site's energy: its live cards, and the devices behind them. */
export function DevicesNewScreen({ site }: { site: SelectedSite }) {
  const { t } = useTranslation();
  const bottom = getMainTabListBottomInset(useSafeAreaInsets());
  const isSignedIn = useAuthStore((state) => Boolean(state.user.token));
  const isFocused = useIsFocused();
  const siteId = String(site.containerId);

  const [view, setView] = useState<(typeof views)[number]>('overview');
  const [chosenCategory, setCategory] = useState<CategoryKey>('all');
  const [isDouble, setDouble] = useState(true);

  // Turns true again whenever the tab comes back into focus, which makes the effect below ask for
  // the unread count anew.
  const canLoad = isFocused && isSignedIn;
  const asked = useSiteDevices(siteId);
  const overview = asked.data;
  const isLoading = asked.state === 'loading';
  const pull = usePull(() => refreshEnergy(siteId));
  // The body doesn't read siteId, but listing it makes a change of site refresh the count as well.
  useEffect(() => {
    if (canLoad) void refreshUnread();
  }, [canLoad, siteId]);

  // Without data there are no chips, so the category below falls back to 'all' for display while
  // the stored choice is kept.
  const chips = (overview?.tabs ?? []).map(({ key, label }) => ({ key, label: getCategoryLabel(key, label, t) }));
  // A choice holds only while its chip exists. If 'pv' is chosen and the next answer has no such
  // tab, this render already uses 'all', and the state is then set to match. After that both are
  // equal, so setting state during render can't repeat endlessly.
  const category = chips.some(({ key }) => key === chosenCategory) ? chosenCategory : 'all';
  // A type that was gone for a while doesn't take the list over when it is back.
  if (overview && category !== chosenCategory) setCategory(category);
  // Each device is copied before its category name is replaced, so the objects held by the query
  // stay as they came.
  const devices = (overview?.allList ?? []).map((device) => ({ ...device, categoryName: getCategoryLabel(device.category, device.categoryName, t) }));

  /** Another type is a look at the present state, too. */
  function chooseCategory(next: CategoryKey) {
    // The new category applies at once to the devices already held; the refresh that follows isn't
    // awaited.
    setCategory(next);
    void asked.refresh();
  }

  // The tabs report a plain string, so whatever isn't 'assets' ends up as the overview. Going back
  // to the overview also clears the filter, and the assets open with all types next time.
  function showView(key: string) {
    setView(key === 'assets' ? 'assets' : 'overview');
    if (key === 'overview') setCategory('all');
  }

  return (
    <PageBackground>
      <SiteHeader name={site.containerName}>
        <MessageButton />
        <AddDeviceButton siteId={siteId} />
      </SiteHeader>
      <View style={{ flex: 1 }}>
        <ScrollView
          showsVerticalScrollIndicator={false}
          scrollEnabled={!isLoading}
          pointerEvents={isLoading ? 'none' : 'auto'}
          style={{ opacity: isLoading ? 0 : 1 }}
          contentContainerStyle={{ paddingTop: 12 }}
          refreshControl={<RefreshControl {...pull} tintColor={colors.accent} />}
        >
          <DeviceDualSlantedTabs tabs={views.map((key) => ({ key, label: t(`device-v2.energyOverview.${key}`) }))} activeTab={view} onTabChange={showView} />
          <View
            style={{
              paddingTop: 8,
              paddingHorizontal: 16,
              paddingBottom: bottom,
              borderBottomLeftRadius: 16,
              borderBottomRightRadius: 16,
              backgroundColor: '#262B35',
            }}
          >
            {overview ? (
              view === 'overview' ? (
                <EnergyOverview siteId={siteId} devices={devices} deviceTypeIds={overview.deviceTypeIds} />
              ) : (
                <AssetsView
                  devices={devices}
                  chips={chips}
                  category={category}
                  onCategoryChange={chooseCategory}
                  isDouble={isDouble}
                  onLayoutChange={() => setDouble(!isDouble)}
                />
              )
            ) : isLoading ? null : (
              <LoadState of={asked} />
            )}
          </View>
        </ScrollView>
        {isLoading && (
          <View role="status" style={[StyleSheet.absoluteFill, { alignItems: 'center', justifyContent: 'center', gap: 12, paddingBottom: bottom }]}>
            <CupertinoActivityIndicator size="large" />
            <Text kind="label" tone="secondary">
              {t('common.loading')}
            </Text>
          </View>
        )}
      </View>
    </PageBackground>
  );
}
