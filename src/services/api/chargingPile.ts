import type { Loose } from '@/lib/read';
import type { ApiEnvelope, PagedData } from '../request';
import { post, quon, type Id } from './calls';
import { listServiceMsg } from './messages';

/** One month of one charger. */
export type ChargingAnalysisQuery = { containerId: Id; deviceId: Id; startTime: number; endTime: number; pageNum?: number; pageSize?: number };

export type ChargingAnalysisStat = { chargingCount?: Id | null; totalEnergyKwh?: Id | null; totalEnergyDisplay?: string | null };

export type ChargingAnalysisDayRow = {
  timestamp?: Id | null;
  dateStr?: string | null;
  fullDateStr?: string | null;
  energyKwh?: Id | null;
  energyDisplay?: string | null;
};

export const CHARGING_PILE_MESSAGE_TYPE = 7;

const analysis = <T>(action: string, body: ChargingAnalysisQuery) => post<T>(quon(`/v1/charging/analysis/${action}`), body);

export const searchChargingAnalysisStat = (body: ChargingAnalysisQuery) => analysis<ChargingAnalysisStat>('stat', body);

export const searchChargingAnalysisChart = (body: ChargingAnalysisQuery) => analysis<ChargingAnalysisDayRow[]>('chart', body);

export const searchChargingAnalysisDetail = (body: ChargingAnalysisQuery) => analysis<PagedData<ChargingAnalysisDayRow>>('detail', body);

export const listChargingPileMessages = (body: object) =>
  listServiceMsg({ ...body, msgType: CHARGING_PILE_MESSAGE_TYPE }) as Promise<ApiEnvelope<PagedData<Loose>>>;

export const countChargingPileUnreadMessages = (body: object, signal?: AbortSignal) =>
  post<{ totalUnreadCount?: Id | null }>(quon('/v1/msg/countUnreadMsg'), body, { signal });

export const getLatestChargingPileAlarm = (body: object, signal?: AbortSignal) =>
  post<{ alarmId?: Id; alarmDesc?: string | null; lastAlarmTimeStr?: string | null } | null>(quon('/v1/msg/getLatestAlarm'), body, { signal });
