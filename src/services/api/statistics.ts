import type { TimeRange } from '@/lib/siteTime';
import { get, inPath, post, quon, type Id } from './calls';

export type ChartRequest = TimeRange & { homeId: Id; deviceId?: Id };

export type ChartPoint = { timeStamp?: Id | null; timeStampStr?: string | null; value?: Id | null; unit?: string | null; type?: Id };

export type HeatMapCell = { hour?: Id | null; timStamp?: Id | null; timestamp?: Id | null; electricity?: Id | null; unit?: string | null };

/** One flow of energy in kWh: where it came from and what consumed it. */
export type SankeyFlowRow = {
  comeFromType: Id;
  consumeByType: Id;
  consumedCount?: Id | null;
  consumedWeight?: Id | null;
};

const energyBars = { load: 'listLoadEleBar', pv: 'listPvEleBar', grid: 'listGridEleBar', storage: 'listStorageEleBar' } as const;
export type EnergyBarKind = keyof typeof energyBars;

const statistics = (action: string) => quon(`/v1/statistics/${action}`);

export const listEnergyBar = (kind: EnergyBarKind, body: ChartRequest) => post<ChartPoint[]>(statistics(energyBars[kind]), body);

export const listStorageEleTimeMap = (body: { startTime: number; endTime: number; homeId: Id; deviceId?: Id; hourMergeCount: number }) =>
  post<HeatMapCell[]>(statistics('listStorageEleTimeMap'), body);

export const listElectricityFlow = (body: ChartRequest) => post<SankeyFlowRow[]>(statistics('listElectricityFlow'), body);

export const listRevenueBar = (body: ChartRequest) => post<ChartPoint[]>(statistics('listRevenueBar'), body);

export const listStorageSocPowerCurve = (body: { startTime: number; endTime: number; homeId: Id; deviceId?: Id; minuteInterval: number }) =>
  post<{ socCurve?: ChartPoint[] | null; powerCurve?: ChartPoint[] | null }>(statistics('listStorageSocPowerCurve'), body);

export const searchMeterPower = (body: ChartRequest & { configIds: string[] }) => post<ChartPoint[]>(quon('/v1/device/searchMeterPower'), body);

export const fetchEleStatistics = (homeId: Id) => get<Record<string, unknown>>(statistics(`getEleStatistics?homeId=${inPath(homeId)}`));
