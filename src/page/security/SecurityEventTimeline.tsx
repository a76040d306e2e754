/*
 * Lays out a page whose own content scrolls as the header of a paged list of alarms, grouped under
 * day headings. Each alarm becomes a row on a vertical line, with its time, title, description and
 * any media found inside the description. The screen passes in the list and the pull and scroll
 * props, which go straight on to the list component. The day grouping is worked out a second time
 * here, only to know where the line has to end.
 */
import { useCallback, useMemo, type ComponentProps, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { CardSvg } from '@/components/ui/CardSvg';
import { Icon } from '@/components/ui/Icon';
import { groupByHeading, PagedSections } from '@/components/ui/PagedSections';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText } from '@/lib/read';
import { getAlarmDateKey, getAlarmTimeText, openAlarmItem, type SecurityAlarmEvent } from '@/models/security/alarms';
import { alarmKeyOf } from '@/queries/security';
import type { PagedList } from '@/queries/usePagedQuery';
import { useSelectedSiteId } from '@/stores/site';
import { parseAlarmMedia } from './alarmMedia';
import { useAlarmImageResolver } from './useAlarmImageResolver';
import { SecurityAlarmMedia, type ImageResolver } from './SecurityAlarmMedia';

/**
 * These four props are handed on untouched, so their meaning is that of PagedSections.
 */
type Props = Pick<ComponentProps<typeof PagedSections>, 'pull' | 'scrollEnabled' | 'onScrolled' | 'contentStyle'> & {
  title: string;
  list: PagedList<SecurityAlarmEvent>;
  /** Stands above the alarms and scrolls along. */
  children: ReactNode;
};

/**
 * Used both for the sections and for finding each day's last row; the two must group alike, or the
 * line would break in the wrong place. Events without a date key share one heading.
 */
const headingOf = (event: SecurityAlarmEvent) => getAlarmDateKey(event) ?? '';

/** A page that ends with the alarms of a site by day, with the pictures and clips that they carry. */
export function SecurityEventTimeline({ title, list, children, ...page }: Props) {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  // One resolver is made for the site and shared by the rows, rather than one for each picture.
  const resolveImage = useAlarmImageResolver(siteId);
  // Holds the last event of each day: a day of three events and a day of one give a set of two.
  // Events are matched by identity, so a copy of an event would not be recognized as the last.
  const lastOfDays = useMemo(() => new Set(groupByHeading(list.items, headingOf).map(({ data }) => data.at(-1))), [list.items]);
  // Depends on lastOfDays because loading more can add events to a day: the row that was last must
  // then be drawn again, now with its line. Otherwise the function stays the same between renders,
  // which spares the rows needless work.
  const renderEvent = useCallback(
    (event: SecurityAlarmEvent) => <EventRow event={event} isLast={lastOfDays.has(event)} resolveImage={resolveImage} />,
    [lastOfDays, resolveImage],
  );
  return (
    <PagedSections
      {...page}
      list={list}
      idOf={alarmKeyOf}
      headingOf={headingOf}
      renderHeading={(day) => <DayHeading day={day} />}
      renderItem={renderEvent}
      emptyText={t('security.events.empty')}
      header={
        <View style={{ gap: 24 }}>
          {children}
          <Text role="heading" aria-level={2} strong fontSize={18} lineHeight={24}>
            {title}
          </Text>
        </View>
      }
    />
  );
}

/**
 * Level 3 places the days under the level 2 title in the header, for screen readers.
 */
const DayHeading = ({ day }: { day: string }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6, paddingBottom: 12 }}>
    <Icon name="calendar" size={16} color={colors.quiet} />
    <Text role="heading" aria-level={3} kind="label" figures tone="secondary">
      {day}
    </Text>
  </View>
);

type RowProps = { event: SecurityAlarmEvent; isLast: boolean; resolveImage: ImageResolver };

function EventRow({ event, isLast, resolveImage }: RowProps) {
  const navigate = useNavigateOnce();
  // One field carries both the readable text and the media references, so it is split before
  // anything is shown.
  const { text, media } = parseAlarmMedia(event.alarmDesc);
  // Goes from the most specific name to the least: the device, its type, the name of the alarm
  // type, then the raw alarm type.
  const title = firstText(event.deviceName, event.deviceTypeName, event.strAlarmTypeName, event.alarmType) || DEVICE_EMPTY_TEXT;
  const time = getAlarmTimeText(event);
  // The line fills the row below the dot and runs 30 past its end: 18 of that cover the next row's
  // top padding, and 12 are left for the space between rows. Changing either spacing means
  // changing the margin. The media stand beside the Touchable and not inside it, so pressing them
  // doesn't open the alarm. Their key joins type and uri.
  return (
    <View style={{ flexDirection: 'row', gap: 8 }}>
      <Text kind="caption" figures tone="secondary" paddingTop={14} width={58} numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.6}>
        {time}
      </Text>
      <View style={{ width: 10, alignItems: 'center', paddingTop: 18 }}>
        <View style={{ width: 10, height: 10, borderRadius: 5, backgroundColor: '#6F7882' }} />
        {!isLast && <View style={{ flex: 1, width: 1, marginBottom: -30, backgroundColor: colors.line }} />}
      </View>
      <View style={{ flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8, padding: 12, borderRadius: 16 }}>
        <CardSvg fillOpacity={0.04} />
        <Touchable
          onPress={() => navigate(openAlarmItem(event))}
          style={{ flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 8 }}
        >
          <View style={{ flex: 1, gap: 2 }}>
            <Text strong kind="label">
              {title}
            </Text>
            <Text kind="caption" tone="secondary">
              {text || DEVICE_EMPTY_TEXT}
            </Text>
          </View>
          <Icon name="chevron-right" size={20} color={colors.quiet} />
        </Touchable>
        {media.length > 0 && (
          <View style={{ gap: 6 }}>
            {media.map((item) => (
              <SecurityAlarmMedia key={`${item.type} ${item.uri}`} media={item} resolveImage={resolveImage} />
            ))}
          </View>
        )}
      </View>
    </View>
  );
}
