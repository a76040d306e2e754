/*
 * Reads load statistics and groups, and switches a breaker.
 */
import { inPath, post, quon, type Id } from '../calls';

/**
 * The body is spread last, so a caller's own `minuteInterval` replaces the 5.
 */
export const getEnergyOverviewLoadStatistics = (body: object, signal?: AbortSignal) =>
  post(quon('/v1/device/load/listTimePowerStatistics'), { minuteInterval: 5, ...body }, { signal });

export const switchEnergyOverviewBreaker = (body: object) => post(quon('/v1/device/breaker/switch'), body);

/**
 * To pass a `signal`, `includeRealtime` must be given too.
 */
export const getEnergyLoadGroup = (homeId: Id, includeRealtime = true, signal?: AbortSignal) =>
  post(quon(`/v2/energy/load/group?homeId=${inPath(homeId)}&includeRealtime=${includeRealtime}`), undefined, { signal });
