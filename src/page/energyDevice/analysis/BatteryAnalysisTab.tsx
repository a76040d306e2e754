import { useTranslation } from 'react-i18next';
import { useWindowDimensions } from 'react-native';
import { ChartCard } from '@/components/chartControls/ChartCard';
import { DayPicker } from '@/components/chartControls/DayPicker';
import { PillChoice } from '@/components/chartControls/PillChoice';
import Heatmap from '@/components/charts/Heatmap';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { DeviceScroll } from '@/components/devicePage/DeviceScroll';
import { BatteryCurveChart } from '@/components/energyCharts/BatteryCurveChart';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { useChartFilters } from '@/hooks/useChartFilters';
import { formatNowKey } from '@/lib/siteTime';
import { loadChargingHeatmap, toChargingHeatmap } from '@/models/statistics/chargingHeatmap';
import { loadStorageSocPowerStats, toStorageSocPowerSeries } from '@/models/statistics/powerCurves';
import { useSiteTotals } from '@/queries/energyDevices';
import { useChartQuery } from '@/queries/useChartQuery';
import { usePull } from '@/queries/useLiveQuery';
import { useUser } from '@/stores/useUser';
import { useDeviceQuery } from '../useDeviceQuery';
import { MetricGroup, type GroupConfig } from './MetricGroup';

const groups: GroupConfig[] = [
  { key: 'charge', accent: '#fbbf24', icon: 'power-plug', field: 'Charge', text: 'Charging' },
  { key: 'discharge', accent: '#a78bfa', icon: 'home-lightning-bolt', field: 'Discharge', text: 'Discharging' },
  { key: 'generation', accent: '#60a5fa', icon: 'lightning-bolt', field: 'Generate', text: 'Generated' },
];

const noCurve = toStorageSocPowerSeries(null);

/** How the site's storage has done, when it charged, and how this battery's day went. */
export default function BatteryAnalysisTab({ isActive = false }: { isActive?: boolean }) {
  const { t } = useTranslation();
  const { deviceId } = useDeviceQuery();
  const { site } = useUser();
  const { deviceFilters, setDevice, siteTimezone } = useChartFilters();
  const { date, startTime, endTime, chartType } = deviceFilters.batterySocPower;
  const homeId = site?.containerId ?? '';
  const { width, height } = useWindowDimensions();
  const hoursPerColumn = width > height ? 1 : 2;
  const today = formatNowKey('day', siteTimezone);

  const enabled = isActive && homeId !== '';
  const totals = useSiteTotals(homeId, enabled);
  const week = useChartQuery({
    key: ['chargingHeatmap', homeId, today, hoursPerColumn, siteTimezone],
    read: () => loadChargingHeatmap({ lastDay: today, hoursPerColumn, homeId, timeZone: siteTimezone }),
    enabled,
  });
  const curve = useChartQuery({
    key: ['storageCurve', homeId, deviceId, startTime, endTime, siteTimezone],
    read: () => loadStorageSocPowerStats({ startTime, endTime, homeId, deviceId, timeZone: siteTimezone }),
    enabled,
  });
  const pull = usePull(() => Promise.all([totals, week, curve].map(({ refresh }) => refresh())));

  if (!isActive || (enabled && totals.state === 'loading')) return <DeviceLoading />;
  const charts = [
    { key: 'soc', label: t('devices.soc') },
    { key: 'power', label: t('device-v2.analysis.power') },
  ] as const;
  return (
    <DeviceScroll pull={pull}>
      {totals.error && <LoadFailedNotice onRetry={() => void totals.refresh()} />}
      {groups.map((cfg) => (
        <MetricGroup key={cfg.key} cfg={cfg} data={totals.error ? null : (totals.data ?? null)} />
      ))}
      <ChartCard title={t('stats.chargeHeatmap')} viewer={{ card: 'heat' }} onRetry={week.hasFailed ? () => void week.refresh() : undefined}>
        <Heatmap {...(week.data ?? toChargingHeatmap([], today, hoursPerColumn, siteTimezone))} forceLoading={week.isLoading} />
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
