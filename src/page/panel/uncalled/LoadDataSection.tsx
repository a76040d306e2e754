/*
 * Shows two tabs: a list with the loads' readings and the contacts' states, and a circuit tab that
 * holds only an empty notice. The records arrive loosely typed through props and are narrowed
 * while rendering, with placeholders for what can't be read. Loads and contacts have separate
 * loading flags, so one half can be shown while the other is still waiting. The outer component
 * keeps the chosen tab and the measured height of the list, since the list itself is unmounted
 * when the tab changes.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeviceDualSlantedTabs } from '@/components/devicePage/DeviceDualSlantedTabs';
import { GradientMaterialIcon } from '@/components/energyCard/GradientMaterialIcon';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { Empty } from '@/components/ui/Empty';
import { FittingText } from '@/components/ui/FittingText';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { readRecords, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getContactState, panelMetric, panelNumber } from '@/models/panel/panel';
import { ContactRow } from '../ContactRow';

/**
 * The two flags belong to the two lists one by one; empty lists count as having no data only once
 * their own flag is off.
 */
type Props = { loads: readonly Loose[]; di: readonly Loose[]; loadLoading: boolean; diLoading: boolean };

/**
 * The code is compared with a load's loadType, and the name is the fallback heading. Both cards
 * are drawn in this order as soon as there is any load at all, even if one kind has no match.
 */
const kinds = [
  { code: 1, icon: 'gauge', name: 'importantLoad' },
  { code: 2, icon: 'leaf', name: 'otherLoad' },
] as const;
/**
 * The first item is at once the field read from the load, the stem of its unit field
 * ("voltageUnit") and the translation key; the second is the unit used when the record brings
 * none.
 */
const metrics = [
  ['voltage', 'V'],
  ['current', 'A'],
  ['power', 'kW'],
] as const;

/** The readings of the loads behind the panel, and the state of their breakers. */
export function LoadDataSection(props: Props) {
  const { t } = useTranslation();
  const [tab, setTab] = useState('list');
  // Stays 0 until the list has been laid out. A list 700 high gives the other tab a minimum of
  // 700, while one of 100 falls back to 240.
  const [listHeight, setListHeight] = useState(0);
  return (
    <View style={{ gap: 12 }}>
      <DeviceDualSlantedTabs
        tabs={[
          { key: 'list', label: t('device-v2.smartPanel.breakers.dataList') },
          { key: 'circuit', label: t('device-v2.smartPanel.v2.circuit') },
        ]}
        activeTab={tab}
        onTabChange={setTab}
      />
      {tab === 'list' ? (
        <View onLayout={({ nativeEvent }) => setListHeight(nativeEvent.layout.height)} style={{ gap: 12 }}>
          <LoadList {...props} />
        </View>
      ) : (
        // As high as the list, so that the page doesn't jump.
        <View style={{ minHeight: Math.max(240, listHeight) }}>
          <Empty text={t('device-v2.info.noData')} compact />
        </View>
      )}
    </View>
  );
}

/**
 * Narrows the contacts, counts the closed ones and draws the loads above the contacts. A load is
 * found by its parsed type, and the first match wins if several share it.
 */
function LoadList({ loads, di, loadLoading, diLoading }: Props) {
  const { t } = useTranslation();
  // Unfit contacts map to an empty array, which flatMap removes. The remaining codes end in a
  // single digit, so sorting them as text also sorts them by number. Repeated codes are kept and
  // counted, and the rows are therefore keyed by index instead of by code.
  const contacts = readRecords(di)
    .flatMap((contact) => {
      // Upper case comes before the test, so "di3" is accepted as "DI3".
      const code = toText(contact.diCode).toUpperCase();
      // The pattern is anchored at both ends: "DI5" passes, while "DI6" and "DI12" are left out of
      // the rows and of the total.
      return /^DI[1-5]$/.test(code)
        ? [{ code, name: contact.diName, stateName: toText(contact.statusMeaning), state: getContactState({ diStatus: contact.status }) }]
        : [];
    })
    .sort((a, b) => a.code.localeCompare(b.code));
  // One unknown state makes the count null, because a number would then understate what may be
  // closed. Five contacts with three closed and two open give 3; with one of them unknown the
  // summary shows the placeholder over 5. An empty list gives 0 here, but the total is checked
  // before the summary is shown.
  const closed = contacts.every(({ state }) => state !== 'unknown') ? contacts.filter(({ state }) => state === 'closed').length : null;
  const total = contacts.length;
  const summary = closed === null ? `${DEVICE_EMPTY_TEXT}/${total}` : t('device-v2.smartPanel.closedSummary', { closed, total });
  return (
    <>
      <Text role="heading" aria-level={2} strong>
        {t('device-v2.smartPanel.v2.loadRealtimeData')}
      </Text>
      <PanelRequestState query={{ state: loadLoading ? 'loading' : 'ready' }} empty={loads.length === 0} minHeight={160}>
        {kinds.map((kind) => (
          <LoadCard key={kind.code} {...kind} load={loads.find(({ loadType }) => panelNumber(loadType) === kind.code)} />
        ))}
      </PanelRequestState>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <Text role="heading" aria-level={2} strong flex={1}>
          {t('device-v2.smartPanel.v2.diStatus')}
        </Text>
        {!diLoading && (
          <Text kind="label" figures tone="secondary">
            {total > 0 ? summary : DEVICE_EMPTY_TEXT}
          </Text>
        )}
      </View>
      <PanelRequestState query={{ state: diLoading ? 'loading' : 'ready' }} empty={total === 0} minHeight={120}>
        {contacts.map(({ stateName, ...contact }, index) => (
          <ContactRow key={index} {...contact} stateName={stateName || t(`device-v2.smartPanel.switch.${contact.state === 'closed' ? 'closed' : 'open'}`)} />
        ))}
      </PanelRequestState>
    </>
  );
}

/**
 * Works without a load too: the heading falls back to the translated name and each metric to the
 * placeholder. Readings are tested against null rather than for being falsy, so a parsed 0 is
 * shown as a value. The record's own unit takes precedence over the one in the metrics table.
 */
function LoadCard({ icon, name, load }: (typeof kinds)[number] & { load: Loose | undefined }) {
  const { t } = useTranslation();
  return (
    <PanelCard>
      <View style={{ gap: 12, padding: 16 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <GradientMaterialIcon name={icon} size={22} />
          <Text strong flex={1}>
            {toText(load?.loadTypeMeaning) || t(`device-v2.smartPanel.v2.${name}`)}
          </Text>
        </View>
        <View style={{ flexDirection: 'row', gap: 8 }}>
          {metrics.map(([key, unit]) => (
            <View key={key} style={{ flex: 1, gap: 4 }}>
              <Text kind="caption" tone="secondary">
                {t(`device-v2.smartPanel.metrics.${key}`)}
              </Text>
              <FittingText strong figures fontSize={16} minimumFontSize={10} lineHeight={22}>
                {panelNumber(load?.[key]) === null ? DEVICE_EMPTY_TEXT : `${panelMetric(load?.[key])} ${toText(load?.[`${key}Unit`]) || unit}`}
              </FittingText>
            </View>
          ))}
        </View>
      </View>
    </PanelCard>
  );
}
