import { memo, useEffect, useLayoutEffect, useMemo, useRef, useState, type ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, SectionList, View, type ScrollViewProps, type StyleProp, type ViewStyle } from 'react-native';
import { colors } from '@/lib/colors';
import type { PagedList } from '@/queries/usePagedQuery';
import { Button } from './Button';
import { CupertinoActivityIndicator } from './CupertinoActivityIndicator';
import { Icon } from './Icon';
import { LoadFailedNotice } from './LoadFailedNotice';
import { LoadState } from './LoadState';
import { OwnScroll } from './OwnScroll';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { listEnd } from './inside/listEnd';

type Props<T> = {
  list: PagedList<T>;
  idOf: (item: T) => string | number;
  renderItem: (item: T) => ReactElement;
  /** Entries with the same heading, such as their day in the site's time zone, stand below it. */
  headingOf?: (item: T) => string;
  renderHeading?: (text: string) => ReactElement;
  emptyText?: string;
  /** Below the last entry of all. */
  endText?: string;
  /** Above the first entry; scrolls along. */
  header?: ReactElement;
  /** Pulling down asks anew for more than the list. */
  pull?: PagedList<T>['pull'];
  scrollEnabled?: boolean;
  onScrolled?: (offset: number) => void;
  contentStyle?: StyleProp<ViewStyle>;
  /** Below each entry, as part of its row: see `rowGap`. */
  gap?: number;
  /** Within a page that scrolls as well: the list keeps its own height, and only the page can be pulled down. */
  nested?: boolean;
  onContentHeight?: (height: number) => void;
  /** In a nested list: leads up to new entries that have come in while others were read. */
  newText?: string;
};

/** Closer to its beginning than this, a list is at its top. */
const TOP = 12;

const LOADING_HEIGHT = 56;
/** The next page is asked for when the end is so many heights of the list away. */
const NEAR_END = 0.5;
/** Rows are kept for so many heights of the list, half of them ahead. */
const SCREENS_DRAWN = 9;

type RowProps = { item: unknown; render: (item: never) => ReactElement; gap: number; onDrawn: (item: unknown) => void };

/** While one scrolls, the list asks for all its rows again and again; those that are drawn stay as they are. */
const Row = memo(({ item, render, gap, onDrawn }: RowProps) => {
  useLayoutEffect(() => onDrawn(item), [item, onDrawn]);
  return <View style={{ paddingBottom: gap }}>{render(item as never)}</View>;
});
Row.displayName = 'Row';

type Section<T> = { key: string; data: T[] };

/** A heading stands where it is first met. */
export function groupByHeading<T>(items: T[], headingOf: (item: T) => string): Section<T>[] {
  const sections = new Map<string, Section<T>>();
  for (const item of items) {
    const key = headingOf(item);
    const known = sections.get(key);
    if (known) known.data.push(item);
    else sections.set(key, { key, data: [item] });
  }
  return [...sections.values()];
}

/** Entries with equal ids, or with none, all stay, so each needs a key of its own. */
function nameRows<T>(items: T[], idOf: (item: T) => string | number): Map<T, string> {
  const counts = new Map<string, number>();
  return new Map(
    items.map((item) => {
      const id = String(idOf(item));
      const count = counts.get(id) ?? 0;
      counts.set(id, count + 1);
      return [item, count > 0 || !id ? `${id}#${count}` : id];
    }),
  );
}

const oneSection = () => '';

/** In browsers, a list that another page covers says that it is at its top. Believed, it would lose its place. */
const renderScroll = ({ onScroll, ...props }: ScrollViewProps) => (
  <ScrollView {...props} onScroll={(event) => event.nativeEvent.contentSize.height > 0 && onScroll?.(event)} />
);

/** A list that goes on as one scrolls: records, alarms, messages, histories, logs. Give it a `key` where a filter makes it another list: that one begins at its top. */
export function PagedSections<T>({
  list,
  idOf,
  renderItem,
  headingOf = oneSection,
  renderHeading,
  emptyText,
  endText,
  header,
  pull = list.pull,
  scrollEnabled,
  onScrolled,
  contentStyle,
  gap = 12,
  nested = false,
  onContentHeight,
  newText,
}: Props<T>) {
  const sections = useMemo(() => groupByHeading(list.items, headingOf), [list.items, headingOf]);
  // eslint-disable-next-line react-hooks/exhaustive-deps -- the id of an entry never depends on the render
  const keys = useMemo(() => nameRows(list.items, idOf), [list.items]);
  const sectionList = useRef<SectionList<T, Section<T>>>(null);
  const [isAtTop, setAtTop] = useState(true);
  const newest = list.items[0] === undefined ? '' : idOf(list.items[0]);
  const [seen, setSeen] = useState(newest);
  if (isAtTop && seen !== newest) setSeen(newest);

  const count = list.items.length;
  const last = list.items[count - 1];
  const drawn = useRef(new WeakSet<object>());
  const [onDrawn] = useState(() => (item: unknown) => void drawn.current.add(item as object));

  // The list's own word for its end comes once, and may come too early.
  const size = useRef({ content: 0, frame: 0, offset: 0, askedAt: 0 });
  function measure(change: Partial<typeof size.current>) {
    const { content, frame, offset, askedAt } = Object.assign(size.current, change);
    if (content === 0 || frame === 0 || last === undefined) return;
    const isDrawn = (item: T) => drawn.current.has(item as object);
    // The list is as high as the rows that are drawn, and they are drawn little by little: until then, one can have come to no other.
    if (!isDrawn(last)) {
      list.reach(list.items.reduce((furthest, item, index) => (isDrawn(item) ? index + 1 : furthest), 0));
      return;
    }
    list.reach(Math.ceil(((offset + 2 * frame) / content) * count));
    const isNearEnd = content - frame - offset <= frame * NEAR_END;
    if (!isNearEnd || list.more === 'failed') size.current.askedAt = 0;
    else if (content !== askedAt && list.more === 'idle' && list.loadMore()) size.current.askedAt = content;
  }
  // What was measured before these rows came says nothing about them.
  useLayoutEffect(() => {
    Object.assign(size.current, { content: 0, askedAt: 0 });
  }, [count]);
  // A page that could not be asked for during another read, or was broken off by it, is asked for after it. Other renders tell nothing new, and may come before the new height.
  useEffect(() => {
    if (list.isReading && list.more !== 'loading') size.current.askedAt = 0;
    measure({});
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, [list.more, list.isReading]);

  const content = (
    <SectionList
      ref={sectionList}
      nestedScrollEnabled={nested}
      // Rows without buttons can only be scrolled by key when the list itself takes the focus.
      tabIndex={0}
      onLayout={({ nativeEvent }) => measure({ frame: nativeEvent.layout.height })}
      onContentSizeChange={(_width, height) => {
        measure({ content: height });
        onContentHeight?.(height);
      }}
      onScroll={({ nativeEvent }) => {
        measure({ offset: nativeEvent.contentOffset.y, content: nativeEvent.contentSize.height });
        setAtTop(nativeEvent.contentOffset.y <= TOP);
        onScrolled?.(nativeEvent.contentOffset.y);
      }}
      scrollEventThrottle={16}
      renderScrollComponent={renderScroll}
      scrollEnabled={scrollEnabled}
      sections={sections}
      keyExtractor={(item) => keys.get(item)!}
      windowSize={SCREENS_DRAWN}
      renderItem={({ item }) => <Row item={item} render={renderItem} gap={gap} onDrawn={onDrawn} />}
      renderSectionHeader={({ section }) =>
        !section.key ? null : renderHeading ? (
          renderHeading(section.key)
        ) : (
          <Text role="heading" aria-level={2} kind="label" tone="secondary" paddingTop={8} paddingBottom={8 + gap}>
            {section.key}
          </Text>
        )
      }
      ListHeaderComponent={
        header || list.isOld ? (
          <>
            {header}
            {list.isOld && <LoadFailedNotice of={list} />}
          </>
        ) : undefined
      }
      ListHeaderComponentStyle={{ gap: 12, paddingBottom: gap }}
      ListEmptyComponent={<LoadState of={list} isEmpty emptyText={emptyText} />}
      ListFooterComponent={<NextPage list={list} endText={endText} />}
      ListFooterComponentStyle={listEnd}
      refreshControl={nested ? undefined : <RefreshControl {...pull} tintColor={colors.text} />}
      maintainVisibleContentPosition={{ minIndexForVisible: 1, autoscrollToTopThreshold: TOP }}
      contentContainerStyle={[{ padding: 16, paddingBottom: 32 }, contentStyle]}
    />
  );
  if (!nested) return content;
  return (
    <OwnScroll>
      <View style={{ flex: 1 }}>
        {content}
        {newText && !isAtTop && seen !== newest && (
          <NewEntries text={newText} onPress={() => sectionList.current?.scrollToLocation({ sectionIndex: 0, itemIndex: 0, viewOffset: 64 })} />
        )}
      </View>
    </OwnScroll>
  );
}

const NewEntries = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <View pointerEvents="box-none" style={{ position: 'absolute', top: 8, left: 0, right: 0, alignItems: 'center' }}>
    <Touchable
      size={{ width: 120, height: 36 }}
      onPress={onPress}
      style={{ flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 36, paddingHorizontal: 14, borderRadius: 18, backgroundColor: colors.accent }}
    >
      <Icon name="arrow-up" size={16} />
      <Text kind="label">{text}</Text>
    </Touchable>
  </View>
);

function NextPage<T>({ list: { more, items, loadMore }, endText }: { list: PagedList<T>; endText?: string }) {
  const { t } = useTranslation();
  if (items.length === 0) return null;
  // The same height before and while it loads: only new rows let the list grow, and so ask for the page after.
  if (more === 'idle') return <View style={{ height: LOADING_HEIGHT }} />;
  if (more === 'none') {
    return endText ? (
      <Text kind="caption" tone="secondary" textAlign="center" paddingVertical={8}>
        {endText}
      </Text>
    ) : null;
  }
  return (
    <View role="status" style={{ minHeight: LOADING_HEIGHT, alignItems: 'center', gap: 12, padding: 16 }}>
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
