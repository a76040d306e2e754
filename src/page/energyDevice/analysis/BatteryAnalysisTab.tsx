/*
 * Combines three queries on one scrolling page: totals and a charging heatmap for the selected
 * site, and a day curve for the battery in the page's parameters. Chart filters supply the curve's
 * day and the site's time zone. The first load of the totals holds back the whole page; later
 * loads affect just their own section.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useWindowDimensions } from 'react-native';
import { ChartCard } from '@/components/chartControls/ChartCard';
import { DayPicker } from '@/components/chartControls/DayPicker';
import { PillChoice } from '@/components/chartControls/PillChoice';
import Heatmap from '@/components/charts/Heatmap';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { DeviceScroll } from '@/components/devicePage/DeviceScroll';
import { BatteryCurveChart } from '@/components/energyCharts/BatteryCurveChart';
import { CARD_RADIUS } from '@/components/ui/CardSvg';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { Skeleton } from '@/components/ui/Skeleton';
import { useChartFilters } from '@/hooks/useChartFilters';
import { formatNowKey } from '@/lib/siteTime';
import { toChargingHeatmap } from '@/models/statistics/chargingHeatmap';
import { toStorageSocPowerSeries } from '@/models/statistics/powerCurves';
import { useSiteTotals } from '@/queries/energyDevices';
import { useBatteryCurve, useChargingHeatmap } from '@/queries/statistics';
import { usePull } from '@/queries/useLiveQuery';
import { useSelectedSiteId } from '@/stores/site';
import { useDeviceQuery } from '../useDeviceQuery';
import { MetricGroup, type GroupConfig } from './MetricGroup';

const groups: GroupConfig[] = [
  { key: 'charge', accent: '#fbbf24', icon: 'power-plug', field: 'Charge', text: 'Charging' },
  { key: 'discharge', accent: '#a78bfa', icon: 'home-lightning-bolt', field: 'Discharge', text: 'Discharging' },
  { key: 'generation', accent: '#60a5fa', icon: 'lightning-bolt', field: 'Generate', text: 'Generated' },
];

const GROUP_HEIGHT = 150;
/**
 * Built once, so the chart gets the same empty series on every render without data.
 */
const noCurve = toStorageSocPowerSeries(null);

/** How the site's storage has done, when it charged, and how this battery's day went. */
export default function BatteryAnalysisTab() {
  const { t } = useTranslation();
  const { deviceId } = useDeviceQuery();
  const siteId = useSelectedSiteId();
  const { deviceFilters, setDevice, siteTimezone: timeZone } = useChartFilters();
  const { date, startTime, endTime, chartType } = deviceFilters.batterySocPower;
  const { width, height } = useWindowDimensions();
  // Upright screens are narrower, so a column there covers two hours instead of one.
  const hoursPerColumn = width > height ? 1 : 2;
  // Today by the site's clock, which may be another date than on the user's phone.
  const lastDay = formatNowKey('day', timeZone);

  const totals = useSiteTotals(siteId);
  const week = useChargingHeatmap({ siteId, lastDay, hoursPerColumn, timeZone });
  const curve = useBatteryCurve({ siteId, deviceId, startTime, endTime, timeZone });
  // One pull refreshes all three queries together and waits for them.
  const pull = usePull(() => Promise.all([totals, week, curve].map(({ refresh }) => refresh())));

  // Without a selected site there are no totals to wait for, so the page opens at once.
  const isLoading = siteId !== '' && totals.state === 'loading';
  const [hasOpened, setOpened] = useState(false);
  // Setting state during render makes React render again before showing anything; the check on
  // hasOpened stops this from looping. Once set it stays set, so switching to a site whose totals
  // still load shows skeletons in place of the groups rather than the full loading screen.
  if (!isLoading && !hasOpened) setOpened(true);
  if (!hasOpened) return <DeviceLoading />;
  // The literal types let a chosen key be stored as the chart type without a cast.
  const charts = [
    { key: 'soc', label: t('devices.soc') },
    { key: 'power', label: t('device-v2.analysis.power') },
  ] as const;
  // Failures stay local: the totals show a notice, and a chart card gets its retry handler just
  // while its own query has failed. Until data arrives the heatmap draws a grid made from no
  // records, and the curve uses the empty series.
  return (
    <DeviceScroll pull={pull}>
      {totals.error && <LoadFailedNotice of={totals} />}
      <LoadState
        of={isLoading ? totals : []}
        skeleton={groups.map(({ key }) => (
          <Skeleton key={key} height={GROUP_HEIGHT} borderRadius={CARD_RADIUS} />
        ))}
      >
        {groups.map((cfg) => (
          <MetricGroup key={cfg.key} cfg={cfg} data={totals.data ?? null} />
        ))}
      </LoadState>
      <ChartCard title={t('stats.chargeHeatmap')} viewer={{ card: 'heat' }} onRetry={week.hasFailed ? () => void week.refresh() : undefined}>
        <Heatmap {...(week.data ?? toChargingHeatmap([], lastDay, hoursPerColumn, timeZone))} forceLoading={week.isLoading} />
      </ChartCard>
      <ChartCard
        title={t('device-v2.analysis.socPower')}
        headerContent={<PillChoice look="track" value={chartType} options={charts} onChange={(key) => setDevice('batterySocPower', { chartType: key })} />}
        viewer={{ card: 'batterySocPower', batterySocPowerDate: date, batteryId: deviceId }}
        onRetry={curve.hasFailed ? () => void curve.refresh() : undefined}
      >
        <DayPicker filter="batterySocPower" />
        <BatteryCurveChart data={curve.data ?? noCurve} chartType={chartType} isLoading={curve.isLoading} />
      </ChartCard>
    </DeviceScroll>
  );
}
