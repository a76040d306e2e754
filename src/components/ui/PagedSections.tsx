import { useMemo, type ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, SectionList, View, type StyleProp, type ViewStyle } from 'react-native';
import type { PagedList } from '@/queries/usePagedQuery';
import { Button } from './Button';
import { colors } from './colors';
import { CupertinoActivityIndicator } from './CupertinoActivityIndicator';
import { LoadState } from './LoadState';
import { Text } from './Text';

type Props<T> = {
  list: PagedList<T>;
  idOf: (item: T) => string | number;
  renderItem: (item: T) => ReactElement;
  /** Entries with the same heading, such as their day in the site's time zone, stand below it. */
  headingOf?: (item: T) => string;
  emptyText?: string;
  /** Above the first entry; scrolls along. */
  header?: ReactElement;
  contentStyle?: StyleProp<ViewStyle>;
};

type Section<T> = { key: string; data: T[] };

export function groupByHeading<T>(items: T[], headingOf: (item: T) => string): Section<T>[] {
  const sections: Section<T>[] = [];
  for (const item of items) {
    const heading = headingOf(item);
    const last = sections.at(-1);
    if (last?.key === heading) last.data.push(item);
    else sections.push({ key: heading, data: [item] });
  }
  return sections;
}

const oneSection = () => '';

/** A list that goes on as one scrolls: records, alarms, messages, histories, logs. */
export function PagedSections<T>({ list, idOf, renderItem, headingOf = oneSection, emptyText, header, contentStyle }: Props<T>) {
  const sections = useMemo(() => groupByHeading(list.items, headingOf), [list.items, headingOf]);
  return (
    <SectionList
      sections={sections}
      keyExtractor={(item) => String(idOf(item))}
      renderItem={({ item }) => renderItem(item)}
      renderSectionHeader={({ section }) =>
        section.key ? (
          <Text role="heading" aria-level={2} kind="label" tone="secondary" paddingVertical={8} backgroundColor={colors.page}>
            {section.key}
          </Text>
        ) : null
      }
      ListHeaderComponent={header}
      ListEmptyComponent={
        <LoadState state={list.state === 'ready' ? 'empty' : list.state} onRetry={() => void list.refresh()} emptyText={emptyText}>
          {null}
        </LoadState>
      }
      ListFooterComponent={<NextPage list={list} />}
      onEndReached={list.loadMore}
      onEndReachedThreshold={0.5}
      refreshControl={<RefreshControl {...list.pull} tintColor={colors.text} />}
      maintainVisibleContentPosition={{ minIndexForVisible: 1 }}
      contentContainerStyle={[{ padding: 16, paddingBottom: 32, gap: 12 }, contentStyle]}
    />
  );
}

function NextPage<T>({ list: { more, items, loadMore } }: { list: PagedList<T> }) {
  const { t } = useTranslation();
  if (items.length === 0 || more === 'none' || more === 'idle') return null;
  return (
    <View role="status" style={{ alignItems: 'center', gap: 12, padding: 16 }}>
      {more === 'loading' ? (
        <CupertinoActivityIndicator />
      ) : (
        <>
          <Text kind="label" tone="secondary">
            {t('common.loadFailed')}
          </Text>
          <Button kind="secondary" icon="refresh" label={t('offline.retry')} onPress={loadMore} />
        </>
      )}
    </View>
  );
}
