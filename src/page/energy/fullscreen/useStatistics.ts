/*
 * Reads the stored period and time range of one filter, adds the selected site and its time zone,
 * and asks for the chart through `useChartAnswer`.
 */
import type { BarQuery } from '@/models/statistics/energyBars';
import { useUser } from '@/stores/useUser';
import { useChartAnswer } from './useChartAnswer';
import type { PeriodFilter } from '@/hooks/useChartFilters';

/** A statistics chart of the selected site over the chosen time. */
export function useStatistics<T>(name: string, filter: PeriodFilter, read: (query: BarQuery, signal: AbortSignal) => Promise<T>, detail = 'all') {
  const { site, siteTimezone, statsFilters } = useUser();
  const period = statsFilters[`${filter}Period`];
  const { startTime, endTime, timeRangeType } = statsFilters[`${filter}Params`];
  const homeId = site?.containerId ?? '';
  // This list becomes part of the query key, so whatever changes the result of `read` has to be in
  // it. `detail` is the place for anything the filter doesn't cover.
  return useChartAnswer(name, [homeId, period, startTime, endTime, siteTimezone ?? 'phone', detail], (signal) =>
    read({ timeRangeType, startTime, endTime, homeId, period, timeZone: siteTimezone }, signal),
  );
}
