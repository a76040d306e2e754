/*
 * Lists the panel's strategy switches page by page, with a date filter on top and cards that
 * unfold to show the contactor operations behind a switch. The tab holds the chosen days and the
 * id of the open card; the days become a time range for the query. The cards keep no state of
 * their own and report presses back to the tab. Times are shown in the site's time zone, as the
 * filter's days are.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { PanelCard } from '@/components/panel/PanelCard';
import { contactColors } from '@/components/panel/panelColors';
import { CrossPlatformDatePicker } from '@/components/period/CrossPlatformDatePicker';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { PagedSections } from '@/components/ui/PagedSections';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT, toDeviceDisplayText } from '@/lib/displayText';
import { readRecords } from '@/lib/read';
import { formatYmdHmsFromTs, toStartEnd } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { getContactState, panelNumber, type PanelContact, type PanelSwitchRecord } from '@/models/panel/panel';
import { switchId, usePanelSwitches, type PanelId } from '@/queries/panel';
import { useSiteStore } from '@/stores/site';

/**
 * Without an end, the filter covers the start day alone.
 */
type Days = { start: string; end?: string };
type Props = PanelId & {
  /** Inside another page, which leaves the room at the lower edge. */
  embedded?: boolean;
};

/** When the panel went from one strategy to another, and what it switched. */
export function SmartPanelHistoryTab({ siteId, deviceId, embedded = false }: Props) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  // Null means no filter. It also hides the clear button and leaves the date picker empty.
  const [days, setDays] = useState<Days | null>(null);
  // Holds one id, so at most one card is open at a time; the empty string means none.
  const [openId, setOpenId] = useState('');
  // Days become a range in the site's time zone. If only a start is chosen it serves as the end
  // too, so picking May 3 asks for that one day. Without days the range is an empty object, and
  // the query gets no bounds.
  const range = days ? toStartEnd('day', days.start, days.end ?? days.start, siteTimezone) : {};
  const list = usePanelSwitches({ siteId, deviceId }, range);

  // Every change of the filter goes through here, both from the picker and from the clear button,
  // so that a card opened in the old list does not stay open in the new one.
  function filter(next: Days | null) {
    setDays(next);
    setOpenId('');
  }

  return (
    <PagedSections
      list={list}
      idOf={switchId}
      emptyText={t('device-v2.info.noData')}
      endText={t('device-v2.smartPanel.current.noMore')}
      contentStyle={{ paddingBottom: embedded ? 32 : bottom + 32 }}
      header={
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
          <PanelCard style={{ flex: 1 }}>
            <CrossPlatformDatePicker
              period="day"
              value={days ?? {}}
              onChangeMs={({ start, end }) => filter(start ? { start, end: end || undefined } : null)}
              maxRangeDays={null}
              triggerVariant="panel"
              panelBorderRadius={16}
              panelBackgroundColor="transparent"
              title={t('device-v2.smartPanel.history.filterByDate')}
            />
          </PanelCard>
          {days && <IconButton icon="close-circle" color={colors.accent} label={t('device-v2.smartPanel.current.clearDate')} onPress={() => filter(null)} />}
        </View>
      }
      renderItem={(record) => {
        // The same id function serves the list and the open state, so the two agree on which
        // record is which. Pressing the open card closes it; pressing another moves the open state
        // there.
        const id = switchId(record);
        return <SwitchCard record={record} isOpen={openId === id} onPress={() => setOpenId(openId === id ? '' : id)} />;
      }}
    />
  );
}

/**
 * Pill colours by switch type. Any other number, or a missing type, which is looked up as 0, finds
 * no entry and falls back to grey.
 */
const kinds: Record<number, string> = { 1: '#36C763', 2: '#4DA3FF' };

/**
 * Draws one switch from its record and is told from outside whether it is open.
 */
function SwitchCard({ record, isOpen, onPress }: { record: PanelSwitchRecord; isOpen: boolean; onPress: () => void }) {
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  // The length of this list decides whether the card can unfold: with no operations there is no
  // chevron and nothing to press.
  const operations = readRecords(record.diRecordList) as PanelContact[];
  // Shared with the operation rows, so the switch and its operations print times alike. A missing
  // or zero timestamp gives the empty text.
  const say = (timestamp: unknown) => {
    const time = panelNumber(timestamp);
    return time ? formatYmdHmsFromTs(time, siteTimezone) : DEVICE_EMPTY_TEXT;
  };
  // The pill shows the text sent with the record, while its colour depends on the numeric type.
  // With no text there is no pill, even if the type is known.
  const kind = toText(record.switchTypeMeaning);
  // Built once, because it is placed either inside a touchable or straight in the card, depending
  // on whether there are operations.
  const content = (
    <View style={{ gap: 12, padding: 16 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        {kind ? <StatusPill text={kind} color={kinds[panelNumber(record.switchType) ?? 0] ?? '#A8ABB4'} /> : null}
        <Text kind="label" figures tone="secondary" flex={1} textAlign="right">
          {say(record.timestamp)}
        </Text>
        {operations.length > 0 && <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={20} color={colors.quiet} />}
      </View>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        <Text strong tone="secondary" flex={1} textAlign="center">
          {toDeviceDisplayText(record.from)}
        </Text>
        <Icon name="arrow-right" size={20} color={colors.quiet} />
        <Text strong color="#2CE091" flex={1} textAlign="center">
          {toDeviceDisplayText(record.to)}
        </Text>
      </View>
    </View>
  );
  // The operations come after the touchable, not inside it, so a press on the unfolded rows does
  // not close the card.
  return (
    <PanelCard>
      {operations.length > 0 ? (
        <Touchable aria-expanded={isOpen} onPress={onPress}>
          {content}
        </Touchable>
      ) : (
        content
      )}
      {isOpen && <Operations operations={operations} say={say} />}
    </PanelCard>
  );
}

/**
 * Rows are keyed by index, as one contactor code may occur more than once in a switch. This suits
 * rows that hold no state.
 */
function Operations({ operations, say }: { operations: PanelContact[]; say: (timestamp: unknown) => string }) {
  const { t } = useTranslation();
  return (
    <View style={{ gap: 12, marginHorizontal: 16, paddingVertical: 12, borderTopWidth: 1, borderColor: colors.line }}>
      <Text kind="caption" tone="secondary">
        {t('device-v2.smartPanel.history.switchingRecords')}
      </Text>
      {operations.map((operation, index) => {
        // The state comes from the operation itself and picks both the pill's text and its colour.
        const state = getContactState(operation);
        // An unknown state shows the empty text even if a status name was sent. For a known one,
        // the sent name comes first and the translated state fills in when that name is empty.
        const text = state === 'unknown' ? DEVICE_EMPTY_TEXT : toText(operation.diStatusName) || t(`device-v2.smartPanel.switch.${state}`);
        return (
          <View key={index} style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
            <View style={{ flex: 1 }}>
              <Text kind="label">{`${toDeviceDisplayText(operation.diCode)} ${toText(operation.diName)}`}</Text>
              <Text kind="caption" figures tone="secondary">
                {say(operation.timestamp)}
              </Text>
            </View>
            <StatusPill text={text} color={contactColors[state]} />
          </View>
        );
      })}
    </View>
  );
}
