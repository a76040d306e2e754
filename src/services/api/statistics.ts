/*
 * Asks the service for a site's energy statistics: bars, curves, a heat map, energy flows and
 * totals. The requests build on `ChartRequest`, and most calls go through `statistics`, which puts
 * the action under one path. Rows come back as the service gives them, unchecked, so readers must
 * cope with the null and absent fields the row types allow. The optional `signal` lets a caller
 * abandon a request.
 */
import type { TimeRange } from '@/lib/siteTime';
import { get, inPath, post, quon, type Id } from './calls';

export type ChartRequest = TimeRange & { homeId: Id; deviceId?: Id };

/** A curve has no steps to choose. */
type CurveRequest = Omit<ChartRequest, 'timeRangeType'>;

export type ChartPoint = { timeStamp?: Id | null; timeStampStr?: string | null; value?: Id | null; unit?: string | null; type?: Id };

/**
 * The time may come as `timStamp` or `timestamp`, so a reader has to look at both.
 */
export type HeatMapCell = { hour?: Id | null; timStamp?: Id | null; timestamp?: Id | null; electricity?: Id | null; unit?: string | null };

/** One flow of energy in kWh: where it came from and what consumed it. */
export type SankeyFlowRow = {
  comeFromType: Id;
  consumeByType: Id;
  consumedCount?: Id | null;
  consumedWeight?: Id | null;
};

/**
 * A kind added here also widens `EnergyBarKind`; 'pv', for example, posts to listPvEleBar.
 */
const energyBars = { load: 'listLoadEleBar', pv: 'listPvEleBar', grid: 'listGridEleBar', storage: 'listStorageEleBar' } as const;
export type EnergyBarKind = keyof typeof energyBars;

const statistics = (action: string) => quon(`/v1/statistics/${action}`);

export const listEnergyBar = (kind: EnergyBarKind, body: ChartRequest, signal?: AbortSignal) =>
  post<ChartPoint[]>(statistics(energyBars[kind]), body, { signal });

export const listStorageEleTimeMap = (body: CurveRequest & { hourMergeCount: number }, signal?: AbortSignal) =>
  post<HeatMapCell[]>(statistics('listStorageEleTimeMap'), body, { signal });

export const listElectricityFlow = (body: ChartRequest, signal?: AbortSignal) => post<SankeyFlowRow[]>(statistics('listElectricityFlow'), body, { signal });

export const listRevenueBar = (body: ChartRequest, signal?: AbortSignal) => post<ChartPoint[]>(statistics('listRevenueBar'), body, { signal });

type StorageCurves = { socCurve?: ChartPoint[] | null; powerCurve?: ChartPoint[] | null };

export const listStorageSocPowerCurve = (body: CurveRequest & { minuteInterval: number }, signal?: AbortSignal) =>
  post<StorageCurves>(statistics('listStorageSocPowerCurve'), body, { signal });

/**
 * Puts `timeRangeType` back as an optional field, because `CurveRequest` leaves it out.
 */
export const searchMeterPower = (body: CurveRequest & { timeRangeType?: ChartRequest['timeRangeType']; configIds: string[] }, signal?: AbortSignal) =>
  post<ChartPoint[]>(quon('/v1/device/searchMeterPower'), body, { signal });

/**
 * The id is part of the action text here, so it goes through `inPath` first.
 */
export const fetchEleStatistics = (homeId: Id, signal?: AbortSignal) =>
  get<Record<string, unknown>>(statistics(`getEleStatistics?homeId=${inPath(homeId)}`), { signal });
