import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ChartCard } from '@/components/chartControls/ChartCard';
import { PeriodControls } from '@/components/chartControls/PeriodControls';
import { PillChoice } from '@/components/chartControls/PillChoice';
import Sankey from '@/components/charts/Sankey';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { DeviceScroll } from '@/components/devicePage/DeviceScroll';
import { EnergyBarsChart } from '@/components/energyCharts/EnergyBarsChart';
import { RevenueChart } from '@/components/energyCharts/RevenueChart';
import { useChartFilters } from '@/hooks/useChartFilters';
import type { Period } from '@/lib/siteTime';
import { DEFAULT_INVERTER_ANALYSIS_TYPE } from '@/models/energyDevices/inverterAnalysis';
import { energyTabs, periods } from '@/models/statistics/cardParams';
import { toEnergySeries, toRevenueSeries } from '@/models/statistics/energyBars';
import { useInverterAnalysis } from '@/queries/energyDevices';
import { usePull } from '@/queries/useLiveQuery';
import type { SankeyFlowRow } from '@/services/api/statistics';
import { useUser } from '@/stores/useUser';
import { useDeviceQuery } from '../useDeviceQuery';
import { TotalsCard } from './TotalsCard';
import { TrackSegments } from './TrackSegments';
import { useStatisticsCharts } from './useStatisticsCharts';

const noFlow: SankeyFlowRow[] = [];
const noBars = toEnergySeries([], 'hour');
const noRevenue = { ...toRevenueSeries([], 'hour'), currency: '' };

/** How an inverter has done: its totals, and where energy came from, went to, and what it earned. */
export default function InverterAnalysisTab({ isActive = false }: { isActive?: boolean }) {
  const { t } = useTranslation();
  const { deviceId } = useDeviceQuery();
  const { site } = useUser();
  const { statsFilters, setStats, choosePeriod } = useChartFilters();
  const [type, setType] = useState(DEFAULT_INVERTER_ANALYSIS_TYPE);
  /** Sets all charts at once; each can leave it by its own choice. */
  const [period, setPeriod] = useState<Period>('hour');
  const [isDragging, setDragging] = useState(false);

  const homeId = site?.containerId ?? '';
  const hasDevice = homeId !== '' && Boolean(deviceId);
  const totals = useInverterAnalysis({ homeId, deviceId, typeKey: type }, isActive && hasDevice);
  const { flow, energy, revenue } = useStatisticsCharts({ homeId, deviceId, enabled: isActive && homeId !== '' });
  const pull = usePull(() => Promise.all([...(hasDevice ? [totals] : []), flow, energy, revenue].map(({ refresh }) => refresh())));

  const isLoading = hasDevice && totals.state === 'loading';
  const [hasOpened, setOpened] = useState(false);
  if (isActive && !isLoading && !hasOpened) setOpened(true);
  if (!hasOpened) return <DeviceLoading />;

  const retry = (query: { hasFailed: boolean; refresh: () => Promise<unknown> }) => (query.hasFailed ? () => void query.refresh() : undefined);
  const chooseForAll = (next: Period) => {
    setPeriod(next);
    for (const filter of ['energy', 'ef', 'rev'] as const) choosePeriod(filter, next);
  };
  return (
    <DeviceScroll pull={pull} scrollEnabled={!isDragging}>
      <TotalsCard
        type={type}
        onChange={setType}
        metrics={totals.data?.topGroups[0]?.items}
        isLoading={isLoading}
        onRetry={totals.error ? () => void totals.refresh() : undefined}
      />
      <TrackSegments
        tabs={periods.map((key) => ({ key, label: t(`device-v2.analysis.${key}`) }))}
        active={period}
        onChange={chooseForAll}
        onDragStateChange={setDragging}
      />
      <ChartCard title={t('stats.energyFlow')} viewer={{ card: 'sankey', efPeriod: statsFilters.efPeriod }} onRetry={retry(flow)}>
        <PeriodControls filter="ef" />
        <Sankey data={flow.data ?? noFlow} forceLoading={flow.isLoading} />
      </ChartCard>
      <ChartCard title={t('stats.energyStats')} viewer={{ card: 'energy', energyTab: statsFilters.energyTab }} onRetry={retry(energy)}>
        <View style={{ alignItems: 'center' }}>
          <PillChoice
            look="pills"
            value={statsFilters.energyTab}
            options={energyTabs.map((key) => ({ key, label: t(`stats.labels.${key}`) }))}
            onChange={(energyTab) => setStats({ energyTab })}
          />
        </View>
        <PeriodControls filter="energy" />
        <EnergyBarsChart data={energy.data ?? { tab: statsFilters.energyTab, series: noBars }} isLoading={energy.isLoading} />
      </ChartCard>
      <ChartCard title={t('stats.revenueStats')} viewer={{ card: 'revenue' }} onRetry={retry(revenue)}>
        <PeriodControls filter="rev" />
        <RevenueChart data={revenue.data ?? noRevenue} isLoading={revenue.isLoading} lineColor="#f59e0b" />
      </ChartCard>
    </DeviceScroll>
  );
}
