/*
 * Shows the account's sites with status counters, a search field and a list that loads further
 * pages as the user nears its end. The chosen filter goes into the site query, while the search
 * text is matched here against the rows loaded so far. Scrolling records the last visible row, and
 * an effect compares it with the number of matching rows to decide whether more are needed.
 * Pressing a card either explains why the site cannot be opened or makes it the current site and
 * leaves the list. Going back is held up while the current site has no data and another one does.
 */
import { router, useFocusEffect } from 'expo-router';
import { useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, RefreshControl, View, type ViewToken } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Empty } from '@/components/ui/Empty';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { rowGap } from '@/components/ui/rowGap';
import { Screen } from '@/components/ui/Screen';
import { SearchField } from '@/components/ui/SearchField';
import { Skeleton } from '@/components/ui/Skeleton';
import { Text } from '@/components/ui/Text';
import { leaveScreen, useDebounced, useDebouncedCallback } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { EmptyHomePage } from '@/page/siteGate/EmptyHomePage';
import { onBackKey } from '@/platform/backKey';
import { useSiteList, useSiteStatistics } from '@/queries/sites';
import { AUTH_TYPE } from '@/services/serverArea';
import { showAlert } from '@/stores/events';
import { toSelection } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { BEING_BUILT, canLoadSiteData, IN_REVIEW, type SiteRecord } from '@/stores/siteRecords';
import { showToast } from '@/stores/toast';
import { useAuthKind } from '@/stores/useAuthKind';
import { useUser } from '@/stores/useUser';
import { SiteCard } from './SiteCard';
import { searchSites } from './siteRows';
import { hasNoSites, normalizeSiteStatus, type StatusFilter } from './siteStatus';
import { StatusCounters } from './StatusCounters';

/** More than fill the screen: so many sites are looked for below the last one in view. */
const ENOUGH_AHEAD = 6;

const Gap = rowGap(12);

/** All sites of the account; a press makes one the current site. */
export function HomeSiteListPage() {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const { site: current, setSite, refreshUnread } = useUser();
  const isInstaller = useAuthKind() === AUTH_TYPE.ENGINEER;
  const navigate = useDebounced();
  const [filter, setFilter] = useState<StatusFilter>('');
  const [search, setSearch] = useState('');
  // Deferring keeps typing responsive while a long list is filtered. After trimming, a search of
  // spaces alone counts as no search.
  const wanted = useDeferredValue(search).trim();
  const sites = useSiteList(filter, wanted !== '');
  const { items: rows, more, loadMore, pull, reach } = sites;
  const counters = useSiteStatistics();
  const statistics = counters.data ?? [];
  // Loading and failed count as having more, so the list is not called empty or complete until the
  // last page is in.
  const hasMore = more !== 'none';

  const shown = useMemo(() => searchSites(rows, wanted), [rows, wanted]);
  const list = useRef<FlatList<SiteRecord>>(null);
  // A new search or filter starts at the top; otherwise the old offset could point far into a
  // different set of rows.
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [wanted, filter]);

  /** The last site in view. */
  const [seen, setSeen] = useState(0);
  // Kept in state so that the function never changes: FlatList does not support a new
  // onViewableItemsChanged after mounting. The functional update spares it from reading an
  // outdated value.
  const [onSeen] = useState(() => ({ viewableItems }: { viewableItems: ViewToken[] }) => {
    // None is while rows are still to be drawn.
    setSeen((former) => viewableItems.at(-1)?.index ?? former);
  });
  // With 20 rows shown, index 13 leaves 20 - 13 = 7 and waits, while index 14 leaves 6 and asks
  // for more. A search with few matches stays under the limit, so it goes on through the pages
  // until enough match or none are left. After a failure the state is not idle, so only the retry
  // button asks again.
  const isMoreWanted = more === 'idle' && shown.length - seen <= ENOUGH_AHEAD;
  useEffect(() => {
    // A search has come to all that it has looked through.
    reach(wanted ? rows.length : seen + 1 + ENOUGH_AHEAD);
    // The effect has no dependency list and so runs after every render, which lets it go on when a
    // page arrives without any scrolling.
    if (isMoreWanted) loadMore();
  });

  function choose(next: StatusFilter) {
    setFilter(next);
    // The old position must not outlive the filter: with index 50 kept and 20 new rows, 20 - 50 is
    // below the limit and would load further pages at once.
    setSeen(0);
  }

  useEffect(() => {
    void refreshUnread();
  }, [refreshUnread]);

  /** The tabs have nothing to show for a site without data, so one with data must be chosen if there is any. */
  const hasUsableSite = useSiteStore((store) => store.allSiteList.some(canLoadSiteData)) || rows.some(canLoadSiteData);
  // Without any usable site the user may leave, since there would be nothing to choose.
  const mustChoose = current !== null && !canLoadSiteData(current) && hasUsableSite;
  const goBack = useDebouncedCallback(() => (mustChoose ? showToast(t('common.selectSite'), { duration: 2000 }) : leaveScreen()), 1000);
  // The hardware back key takes the same path as the header button, so it cannot bypass the
  // choice. The callback is memoised so that the key is registered again only when goBack changes.
  useFocusEffect(useCallback(() => onBackKey(goBack), [goBack]));

  // The order of the checks matters: a missing id is reported before the status is looked at, and
  // a site in review stops at an alert. Any other status except being built, an unknown one
  // included, opens the home tab. A site being built becomes current only for an installer, who
  // goes on to the collector page; for others the press has no effect.
  const open = useDebouncedCallback((site: SiteRecord) => {
    const id = site.containerId;
    const status = normalizeSiteStatus(site.status);
    if (!id) showAlert(t('home.siteIdMissing'));
    else if (status === IN_REVIEW) showAlert(t('home.statusCannotEnterDetail'), '', undefined, t('common.confirm'));
    else if (status !== BEING_BUILT) {
      // The site is stored before navigation, so the home tab already finds the new selection when
      // it appears.
      setSite(toSelection(site));
      router.dismissTo('/(tabs)/home');
    } else if (isInstaller) {
      setSite(toSelection(site));
      navigate({ pathname: '/page/home/collector', params: { containerId: id, homeId: id, familyName: site.containerName } });
    }
  }, 1000);

  // Must stay below all hooks, since React needs the same hooks in each render. While the counters
  // load, the list of statistics is empty, which does not count as having no sites.
  if (hasNoSites(statistics)) return <EmptyHomePage />;
  // The failure notice is for a list that is already on screen; a list that never loaded is left
  // to LoadState. Rows without an id get a key from their index and can never be marked as
  // current, even if the current site has an empty id as well.
  return (
    <Screen title={t('home.siteList')} onBackPress={goBack} scroll={false}>
      <View style={{ gap: 12, paddingVertical: 12 }}>
        <View style={{ paddingHorizontal: 16 }}>
          <SearchField value={search} onChange={setSearch} placeholder={t('device-v2.searchFamily')} />
        </View>
        {counters.state === 'loading' ? (
          <View style={{ paddingHorizontal: 16 }}>
            <Skeleton height={60} borderRadius={12} />
          </View>
        ) : (
          <StatusCounters statistics={statistics} filter={filter} onSelect={choose} />
        )}
        {sites.state === 'ready' && (sites.isOld || Boolean(counters.error)) && (
          <View style={{ paddingHorizontal: 16 }}>
            <LoadFailedNotice of={[sites, counters]} />
          </View>
        )}
      </View>
      <LoadState of={sites} inset>
        <FlatList
          ref={list}
          data={shown}
          initialNumToRender={6}
          maxToRenderPerBatch={6}
          windowSize={7}
          keyExtractor={({ containerId }, index) => containerId || `without-id-${index}`}
          renderItem={({ item }) => (
            <SiteCard site={item} isCurrent={item.containerId !== '' && item.containerId === String(current?.containerId)} onPress={open} />
          )}
          extraData={current?.containerId}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: Math.max(bottom, 16) }}
          ItemSeparatorComponent={Gap}
          refreshControl={<RefreshControl {...pull} tintColor={colors.text} />}
          onViewableItemsChanged={onSeen}
          ListEmptyComponent={
            hasMore ? null : wanted || filter ? (
              <Empty text={t(wanted ? 'home.noSiteFound' : 'home.noSiteInStatus')} />
            ) : (
              <View style={{ alignItems: 'center' }}>
                <Empty text={t('home.noSitePleaseAdd')} />
                <Button
                  label={t(isInstaller ? 'home.goCreate' : 'home.goJoin')}
                  onPress={() => navigate(isInstaller ? '/page/home/create' : { pathname: '/page/scan', params: { bizType: 'joinFamily' } })}
                />
              </View>
            )
          }
          ListFooterComponent={
            shown.length > 0 || hasMore ? (
              <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, paddingVertical: 20 }}>
                {more === 'failed' ? (
                  <Button kind="secondary" icon="refresh" label={t('offline.retry')} onPress={loadMore} />
                ) : (
                  <>
                    {more === 'loading' && <CupertinoActivityIndicator />}
                    <Text kind="label" tone="secondary">
                      {t(more === 'loading' ? 'common.loading' : hasMore ? 'home.pullUpLoadMore' : 'home.noMore')}
                    </Text>
                  </>
                )}
              </View>
            ) : null
          }
        />
      </LoadState>
    </Screen>
  );
}
