/*
 * Controls and reports on a charger: its live state, its schedules, its records, monthly analysis
 * and messages. Three small helpers build the paths of one group of actions each, and the exported
 * functions add the action's name and the type of the answer. Message listing goes through the
 * general service messages with a fixed type, while setting the current uses the general action
 * for device parameters.
 */
import type { Loose } from '@/lib/read';
import type { ApiEnvelope, PagedData } from '../request';
import { get, post, quon, type Id } from './calls';
import { listServiceMsg } from './messages';

type ChargerRequest = { deviceId: Id; containerId: Id };
/** Command 1 starts charging, 2 stops it. */
type ChargingControlRequest = ChargerRequest & { command: 1 | 2 };
export type ChargerCurrent = { current?: Id; minCurrent?: Id; maxCurrent?: Id };

/**
 * The action is the last part of the path, so 'status' posts to /v1/charging/monitor/status below
 * the prefix. The signal is optional, and only the functions that read the status and the pile
 * information pass one on.
 */
const monitor = <T = unknown>(action: string, body: object, signal?: AbortSignal) => post<T>(quon(`/v1/charging/monitor/${action}`), body, { signal });
/**
 * Takes no signal, so a schedule request cannot be cancelled once it has been made.
 */
const schedule = <T = unknown>(action: string, body: object) => post<T>(quon(`/v1/charging/schedule/${action}`), body);

export const getChargingStatus = (body: ChargerRequest, signal?: AbortSignal) => monitor<Loose>('status', body, signal);

export const controlCharging = (body: ChargingControlRequest) => monitor('control', body);

export const getChargingPileCurrent = (body: ChargerRequest) => monitor<ChargerCurrent>('chargeCurrent', body);

/**
 * Turns the flat arguments into the list of keys and values that the action reads. A limit of 16
 * is sent as the number 16 under currentA, with the unit A in an entry of its own. The limit is
 * not compared with minCurrent or maxCurrent here, so the caller must keep it in range.
 */
export const setChargingPileCurrent = ({ deviceId, containerId, currentLimit }: ChargerRequest & { currentLimit: number }) =>
  post(quon('/v1/actionType/param/set'), {
    deviceId,
    containerId,
    keyValueList: [
      { key: '_action', value: 'SetChargingProfile' },
      { key: 'chargingRateUnit', value: 'A' },
      { key: 'currentA', value: currentLimit },
      { key: 'purpose', value: 'ChargePointMaxProfile' },
    ],
  });

export const getChargingScheduleInfo = (body: ChargerRequest, signal?: AbortSignal) => monitor<Loose>('chargePileInfo', body, signal);

export const pageChargingRecords = (body: { deviceId: Id; pageNum: number; pageSize: number; status: number[] }) =>
  post<PagedData<Loose>>(quon('/v1/charging/record/page'), body);

export const listChargingSchedules = (body: { deviceId: Id }) => schedule<Loose[]>('list', body);

export const addChargingSchedule = (body: Loose) => schedule('add', body);

export const modifyChargingSchedule = (body: Loose) => schedule('modify', body);

export const deleteChargingSchedule = (body: { scheduleId: Id }) => schedule('delete', body);

export const switchChargingSchedule = (body: { scheduleId: Id; status: 0 | 1 }) => schedule('switch', body);

export const getOcppBaseUrl = () => get<string>(quon('/v1/charging/ocpp/getBaseUrl'));

/** One month of one charger. */
type ChargingAnalysisQuery = { containerId: Id; deviceId: Id; startTime: number; endTime: number; pageNum?: number; pageSize?: number };

export type ChargingAnalysisStat = { chargingCount?: Id | null; totalEnergyKwh?: Id | null; totalEnergyDisplay?: string | null };

export type ChargingAnalysisDayRow = {
  timestamp?: Id | null;
  dateStr?: string | null;
  fullDateStr?: string | null;
  energyKwh?: Id | null;
  energyDisplay?: string | null;
};

const CHARGING_PILE_MESSAGE_TYPE = 7;

/**
 * The answer's type has no default, so each caller must name it.
 */
const analysis = <T>(action: string, body: ChargingAnalysisQuery) => post<T>(quon(`/v1/charging/analysis/${action}`), body);

export const searchChargingAnalysisStat = (body: ChargingAnalysisQuery) => analysis<ChargingAnalysisStat>('stat', body);

export const searchChargingAnalysisChart = (body: ChargingAnalysisQuery) => analysis<ChargingAnalysisDayRow[]>('chart', body);

export const searchChargingAnalysisDetail = (body: ChargingAnalysisQuery) => analysis<PagedData<ChargingAnalysisDayRow>>('detail', body);

/**
 * The type comes after the spread so that it wins over one in the body: { msgType: 2, tabType: 0 }
 * goes out with msgType 7. The cast only tells the compiler the shape of the rows; nothing is
 * checked at run time.
 */
export const listChargingPileMessages = (body: object) =>
  listServiceMsg({ ...body, msgType: CHARGING_PILE_MESSAGE_TYPE }) as Promise<ApiEnvelope<PagedData<Loose>>>;

/**
 * Unlike the listing, this sends the body as given and adds no message type.
 */
export const countChargingPileUnreadMessages = (body: object, signal?: AbortSignal) =>
  post<{ totalUnreadCount?: Id | null }>(quon('/v1/msg/countUnreadMsg'), body, { signal });

export const getLatestChargingPileAlarm = (body: object, signal?: AbortSignal) =>
  post<{ alarmId?: Id; alarmDesc?: string | null; lastAlarmTimeStr?: string | null } | null>(quon('/v1/msg/getLatestAlarm'), body, { signal });
