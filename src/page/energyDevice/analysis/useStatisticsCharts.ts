/*
 * Reads the data for three charts: energy flow, energy bars and revenue. Each query is built from
 * the filter's own period and times, and all wait for the same enabled flag.
 */
import type { EnergyBars } from '@/components/energyCharts/EnergyBarsChart';
import { useChartFilters, type PeriodFilter } from '@/hooks/useChartFilters';
import { loadEnergyDualStats, loadEnergyStats, loadRevenueStats, type BarQuery } from '@/models/statistics/energyBars';
import { loadEnergyFlow } from '@/models/statistics/energyFlow';
import { useChartQuery } from '@/queries/useChartQuery';

type Subject = { homeId: string; deviceId?: string; enabled: boolean };

/** The charts of an inverter, each over its own time. What was earned is the whole site's. */
export function useStatisticsCharts({ homeId, deviceId, enabled }: Subject) {
  const { statsFilters, siteTimezone: timeZone } = useChartFilters();
  const { energyTab: tab } = statsFilters;
  const getQuery = (filter: PeriodFilter): BarQuery => {
    const { startTime, endTime, timeRangeType } = statsFilters[`${filter}Params`];
    return { period: statsFilters[`${filter}Period`], startTime, endTime, timeRangeType, homeId, deviceId, timeZone };
  };

  // Period and time zone are taken out, so they are neither sent nor part of the key.
  const { period: _period, timeZone: _timeZone, ...flowRequest } = getQuery('ef');
  const flow = useChartQuery({ key: ['energyFlow', flowRequest], read: () => loadEnergyFlow(flowRequest), enabled });

  const energyQuery = getQuery('energy');
  // Grid and storage are read by the loader for dual statistics, the other tabs by the plain one.
  const load = tab === 'grid' || tab === 'storage' ? loadEnergyDualStats : loadEnergyStats;
  const energy = useChartQuery({
    key: ['energyBars', tab, energyQuery],
    // The tab travels with its series, so the bars can be drawn for the tab they were read for.
    read: async (): Promise<EnergyBars> => ({ tab, series: await load(tab, energyQuery) }),
    keepWhile: JSON.stringify(energyQuery),
    enabled,
  });

  // Clearing the device gives all devices of a site the same revenue key.
  const revenueQuery = { ...getQuery('rev'), deviceId: undefined };
  const revenue = useChartQuery({ key: ['revenue', revenueQuery], read: () => loadRevenueStats(revenueQuery), enabled });

  return { flow, energy, revenue };
}
