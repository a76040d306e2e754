/*
 * Shows one charger's month as two totals, a chart of daily energy and a list of days that loads
 * in pages. The month fixes one start and end time, which all three queries share, so picking
 * another month moves the whole tab together. The outer LoadState follows the totals and the
 * chart, while the list has a LoadState of its own. Pulling down refreshes all three queries
 * whatever their state.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ChartCard } from '@/components/chartControls/ChartCard';
import { DeviceScroll } from '@/components/devicePage/DeviceScroll';
import { ChargerEnergyChart } from '@/components/energyCharts/ChargerEnergyChart';
import { CrossPlatformDatePicker } from '@/components/period/CrossPlatformDatePicker';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { LoadState } from '@/components/ui/LoadState';
import { Text } from '@/components/ui/Text';
import { useTextParams } from '@/hooks/useTextParams';
import { colors } from '@/lib/colors';
import { firstText } from '@/lib/read';
import { formatNowKey, toStartEnd } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { useChargingChart, useChargingDays, useChargingTotals } from '@/queries/charger';
import { usePull } from '@/queries/useLiveQuery';
import { useSelectedSiteId, useSiteStore } from '@/stores/site';

const AMBER = '#f59e0b';

/** A month of one charger. */
export function ChargingPileAnalysisTab() {
  const { t } = useTranslation();
  // Prefixes the keys of this tab's own texts; texts shared with other pages go through t with the
  // full key.
  const say = (key: string) => t(`device-v2.chargingPileAnalysis.${key}`);
  const params = useTextParams<'deviceId' | 'homeId'>();
  const zone = useSiteStore((state) => state.siteTimezone);
  const selectedSite = useSelectedSiteId();
  /** Null: this month, whichever that is. */
  const [chosenMonth, setMonth] = useState<string | null>(null);
  // Worked out on each render in the site's time zone. Storing the current month in state instead
  // would leave the tab on the old month after the turn of the month.
  const month = chosenMonth ?? formatNowKey('month', zone);
  const { startTime, endTime } = toStartEnd('month', month, null, zone);
  // The site named in the route is put before the selected one, so the tab stays with the
  // charger's own site when the two differ.
  const charger = { deviceId: toText(params.deviceId), siteId: firstText(params.homeId, selectedSite) };
  const totals = useChargingTotals({ ...charger, startTime, endTime });
  const chart = useChargingChart({ ...charger, startTime, endTime });
  // Unlike the other two queries this one also takes the zone. Its result is a paged list: items
  // holds the rows, and more tells whether further rows can be had, are loading, have failed or do
  // not exist.
  const days = useChargingDays({ ...charger, startTime, endTime, zone });
  // While nothing of the month is shown, Retry asks for its days as well.
  const asked = [totals, chart].some(({ state }) => state === 'failed') ? [totals, chart, days] : [totals, chart];
  // Promise.all gives the pull a single promise: it resolves when the three refreshes have, and
  // rejects as soon as one of them does.
  const pull = usePull(() => Promise.all([totals, chart, days].map(({ refresh }) => refresh())));
  // Nearing the end loads further days only from 'idle'. During a load this prevents a second
  // request, and after a failure scrolling does not ask over and over; the button then reads as a
  // retry and calls loadMore itself. With 'none' the button is gone. In the rows, the first has no
  // top border, so lines appear only between days.
  return (
    <DeviceScroll pull={pull} onNearEnd={() => days.more === 'idle' && days.loadMore()}>
      <CrossPlatformDatePicker period="month" singleSelection triggerVariant="panel" value={{ start: month }} onChangeMs={({ start }) => setMonth(start)} />
      <LoadState of={asked} emptyText={t('device-v2.analysis.noData')} failureText={say('loadFailed')}>
        <View style={{ flexDirection: 'row', gap: 12 }}>
          <Total label={say('chargingCount')} value={totals.data?.chargingCount ?? '--'} />
          <Total label={say('totalEnergy')} value={totals.data?.totalEnergyValueText ?? '--'} unit={totals.data?.totalEnergyUnitText} color={colors.good} />
        </View>
        <ChartCard
          title={say('dailyEnergy')}
          viewer={{ card: 'chargingPileEnergy', chargingPileMonth: month, chargingPileDeviceId: charger.deviceId, homeId: charger.siteId }}
        >
          {chart.data && <ChargerEnergyChart data={chart.data} />}
        </ChartCard>
        <Card style={{ gap: 4 }}>
          <Text role="heading" aria-level={2} strong>
            {say('details')}
          </Text>
          <LoadState of={days} isEmpty={days.items.length === 0} emptyText={t('device-v2.analysis.noData')} failureText={say('loadFailed')}>
            {days.items.map(({ key, dateText, energyText }, index) => (
              <View
                key={key}
                style={{
                  flexDirection: 'row',
                  justifyContent: 'space-between',
                  paddingVertical: 12,
                  borderTopWidth: index > 0 ? 1 : 0,
                  borderColor: colors.line,
                }}
              >
                <Text kind="label" figures>
                  {dateText}
                </Text>
                <Text kind="label" strong figures color={AMBER}>
                  {energyText}
                </Text>
              </View>
            ))}
            {days.more !== 'none' && (
              <Button
                kind="plain"
                label={t(days.more === 'failed' ? 'offline.retry' : 'device-v2.smartPanel.current.loadMore')}
                busy={days.more === 'loading'}
                onPress={days.loadMore}
              />
            )}
          </LoadState>
        </Card>
      </LoadState>
    </DeviceScroll>
  );
}

/**
 * One figure with its label. Both cards have flex 1 and so share the row equally. The value is
 * required text, which is why the caller passes '--' while there is no data; a missing or empty
 * unit leaves no gap behind it.
 */
function Total({ label, value, unit, color = colors.text }: { label: string; value: string; unit?: string; color?: string }) {
  return (
    <Card style={{ flex: 1, gap: 6 }}>
      <Text kind="caption" tone="secondary">
        {label}
      </Text>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', gap: 4 }}>
        <Text kind="title" figures color={color}>
          {value}
        </Text>
        {unit ? (
          <Text kind="caption" tone="secondary">
            {unit}
          </Text>
        ) : null}
      </View>
    </Card>
  );
}
