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

export const getEnergyOverviewLoadStatistics = (body: object, signal?: AbortSignal) =>
  post(quon('/v1/device/load/listTimePowerStatistics'), { minuteInterval: 5, ...body }, { signal });

export const switchEnergyOverviewBreaker = (body: object) => post(quon('/v1/device/breaker/switch'), body);

export const getEnergyLoadGroup = (homeId: Id, includeRealtime = true, signal?: AbortSignal) =>
  post(quon(`/v2/energy/load/group?homeId=${inPath(homeId)}&includeRealtime=${includeRealtime}`), undefined, { signal });
