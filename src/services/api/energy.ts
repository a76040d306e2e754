import type { Loose } from '@/lib/read';
import { get, inPath, post, quon, type Id } from './calls';

/** 1 day, 2 week, 3 month, 4 year, 5 total. */
export type OverviewPeriodType = 1 | 2 | 3 | 4 | 5;

export const getGenerationStats = (body: { homeId: Id; periodType: OverviewPeriodType }, signal?: AbortSignal) =>
  post<Loose & { dataComplete?: boolean }>(quon('/v2/statistics/generationStats'), body, { signal });

export const getEnergyLoadMonitor = (homeId: Id, periodType: OverviewPeriodType, signal?: AbortSignal) =>
  get<Loose & { degraded?: boolean }>(quon(`/v2/energy/load/monitor?homeId=${inPath(homeId)}&periodType=${periodType}`), { signal });

export const getEnergyAlarmCount = (homeId: Id, signal?: AbortSignal) =>
  get<{ count?: Id; degraded?: boolean }>(quon(`/v2/alarm/count?homeId=${inPath(homeId)}`), { signal });
