/*
 * Shows one inverter's analysis page: a totals card, a track that sets one period for the charts,
 * and charts of energy flow, energy bars and revenue. The chart filters from useChartFilters feed
 * the three chart queries, while the totals depend on the chosen type alone. Flow and energy are
 * asked for this device, revenue for the site. Until the totals have once stopped loading, a
 * loading view stands in for the whole page; after that each card shows its own waiting or
 * failure.
 */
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
import { toEnergyBars, toRevenueSeries } from '@/models/statistics/energyBars';
import { useInverterAnalysis } from '@/queries/energyDevices';
import { usePull } from '@/queries/useLiveQuery';
import { useEnergyBars, useEnergyFlow, useRevenue } from '@/queries/statistics';
import type { SankeyFlowRow } from '@/services/api/statistics';
import { useDeviceQuery } from '../useDeviceQuery';
import { TotalsCard } from './TotalsCard';
import { TrackSegments } from './TrackSegments';

/**
 * Made once outside the component, so the Sankey gets the same array on each render that has no
 * data.
 */
const noFlow: SankeyFlowRow[] = [];
/**
 * Also made once; an empty hourly series with a blank currency lets the revenue chart draw before
 * anything has been read.
 */
const noRevenue = { ...toRevenueSeries([], 'hour'), currency: '' };

/** How an inverter has done: its totals, and where energy came from, went to, and what it earned. */
export default function InverterAnalysisTab() {
  const { t } = useTranslation();
  const { deviceId } = useDeviceQuery();
  const { statsFilters, setStats, choosePeriod, getChart } = useChartFilters();
  // The kind of totals that the card shows; a change asks useInverterAnalysis anew and leaves the
  // charts alone.
  const [type, setType] = useState(DEFAULT_INVERTER_ANALYSIS_TYPE);
  /** Sets all charts at once; each can leave it by its own choice. */
  const [period, setPeriod] = useState<Period>('hour');
  // True while a finger drags the track; the page's own scrolling is off for that time, so the two
  // movements do not compete.
  const [isDragging, setDragging] = useState(false);

  const { energyTab } = statsFilters;
  const flow = useEnergyFlow({ ...getChart('ef'), deviceId });
  const energy = useEnergyBars(energyTab, { ...getChart('energy'), deviceId });
  // What was earned is the whole site's.
  const revenue = useRevenue(getChart('rev'));
  const { siteId } = getChart('ef');
  // Totals need both a site and a device. Without either, the page neither waits for them nor
  // refreshes them.
  const hasDevice = siteId !== '' && Boolean(deviceId);
  const totals = useInverterAnalysis({ siteId, deviceId, typeKey: type });
  // The pull ends when all refreshes have ended. Totals are left out without a device, so three
  // queries are refreshed then instead of four.
  const pull = usePull(() => Promise.all([...(hasDevice ? [totals] : []), flow, energy, revenue].map(({ refresh }) => refresh())));

  const isLoading = hasDevice && totals.state === 'loading';
  const [hasOpened, setOpened] = useState(false);
  // Set during rendering, which makes React render again at once and drop this pass. The check of
  // hasOpened keeps that from repeating without end. It is never set back, so a later change of
  // type that loads again leaves the page standing and shows its waiting inside the totals card.
  if (!isLoading && !hasOpened) setOpened(true);
  // This return has to stay below all hooks, as React needs the same hooks in the same order on
  // each render.
  if (!hasOpened) return <DeviceLoading />;

  // Gives a chart card its retry action only after a failure; otherwise the card gets undefined.
  const retry = (query: { hasFailed: boolean; refresh: () => Promise<unknown> }) => (query.hasFailed ? () => void query.refresh() : undefined);
  // Writes the period into the three chart filters. The track's own state is not read back from
  // them, so it goes on showing the last choice made for all, even when one chart has since taken
  // another period.
  const chooseForAll = (next: Period) => {
    setPeriod(next);
    for (const filter of ['energy', 'ef', 'rev'] as const) choosePeriod(filter, next);
  };
  return (
    <DeviceScroll pull={pull} scrollEnabled={!isDragging}>
      <TotalsCard type={type} onChange={setType} metrics={totals.data?.topGroups[0]?.items} isLoading={isLoading} failed={totals.error ? totals : undefined} />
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
      <ChartCard title={t('stats.energyStats')} viewer={{ card: 'energy', energyTab }} onRetry={retry(energy)}>
        <View style={{ alignItems: 'center' }}>
          <PillChoice
            look="pills"
            value={energyTab}
            options={energyTabs.map((key) => ({ key, label: t(`stats.labels.${key}`) }))}
            onChange={(key) => setStats({ energyTab: key })}
          />
        </View>
        <PeriodControls filter="energy" />
        <EnergyBarsChart data={energy.data ?? toEnergyBars(energyTab, [], 'hour')} isLoading={energy.isLoading} />
      </ChartCard>
      <ChartCard title={t('stats.revenueStats')} viewer={{ card: 'revenue' }} onRetry={retry(revenue)}>
        <PeriodControls filter="rev" />
        <RevenueChart data={revenue.data ?? noRevenue} isLoading={revenue.isLoading} lineColor="#f59e0b" />
      </ChartCard>
    </DeviceScroll>
  );
}
