import type { Period, Zone } from '@/lib/siteTime';
import type { ChartRequest } from '@/services/api/statistics';
import { useUser } from '@/stores/useUser';
import { useChartAnswer } from './useChartAnswer';
import type { PeriodFilter } from './useFilters';

type Question = { request: ChartRequest; period: Period; zone: Zone };

/** A statistics chart of the selected site over the chosen time. */
export function useStatistics<T>(name: string, filter: PeriodFilter, read: (question: Question) => Promise<T>, detail = 'all') {
  const { site, siteTimezone, statsFilters } = useUser();
  const period = statsFilters[`${filter}Period`];
  const { startTime, endTime, timeRangeType } = statsFilters[`${filter}Params`];
  const homeId = site?.containerId ?? '';
  return useChartAnswer(name, [homeId, period, startTime, endTime, siteTimezone ?? 'phone', detail], () =>
    read({ request: { timeRangeType, startTime, endTime, homeId }, period, zone: siteTimezone }),
  );
}
