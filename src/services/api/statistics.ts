import type { TimeRange } from '@/lib/siteTime';
import { get, inPath, post, quon, type Id } from './calls';

export type ChartRequest = TimeRange & { homeId: Id; deviceId?: Id };

export type ChartPoint = { timeStamp?: Id; timeStampStr?: string; value?: Id | null; type?: Id };

export type HeatMapCell = { hour?: Id; timStamp?: Id; timestamp?: Id; electricity?: Id | null; unit?: string };

const energyBars = { load: 'listLoadEleBar', pv: 'listPvEleBar', grid: 'listGridEleBar', storage: 'listStorageEleBar' } as const;
export type EnergyBarKind = keyof typeof energyBars;

const statistics = (action: string) => quon(`/v1/statistics/${action}`);

export const listEnergyBar = (kind: EnergyBarKind, body: ChartRequest) => post<ChartPoint[]>(statistics(energyBars[kind]), body);

export const listStorageEleTimeMap = (body: { startTime: number; endTime: number; homeId: Id; deviceId?: Id; hourMergeCount: number }) =>
  post<HeatMapCell[]>(statistics('listStorageEleTimeMap'), body);

export const listElectricityFlow = (body: ChartRequest) => post<Record<string, unknown>[]>(statistics('listElectricityFlow'), body);

export const listRevenueBar = (body: ChartRequest) => post<ChartPoint[]>(statistics('listRevenueBar'), body);

export const listStorageSocPowerCurve = (body: { startTime: number; endTime: number; homeId: Id; deviceId?: Id; minuteInterval: number }) =>
  post<{ socCurve?: ChartPoint[] | null; powerCurve?: ChartPoint[] | null }>(statistics('listStorageSocPowerCurve'), body);

export const searchMeterPower = (body: ChartRequest & { configIds: string[] }) => post<ChartPoint[]>(quon('/v1/device/searchMeterPower'), body);

export const fetchEleStatistics = (homeId: Id) => get<Record<string, unknown>>(statistics(`getEleStatistics?homeId=${inPath(homeId)}`));
