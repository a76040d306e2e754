import type { Loose } from '@/lib/read';
import type { PagedData } from '../request';
import { get, post, quon, type Id } from './calls';

export type ChargerTarget = { deviceId: Id; containerId: Id };
/** Command 1 starts charging, 2 stops it. */
export type ChargingControlRequest = ChargerTarget & { command: 1 | 2 };
export type ChargerCurrent = { current?: Id; minCurrent?: Id; maxCurrent?: Id };

const monitor = <T = unknown>(action: string, body: object, signal?: AbortSignal) => post<T>(quon(`/v1/charging/monitor/${action}`), body, { signal });
const schedule = <T = unknown>(action: string, body: object) => post<T>(quon(`/v1/charging/schedule/${action}`), body);

export const getChargingStatus = (body: ChargerTarget, signal?: AbortSignal) => monitor<Loose>('status', body, signal);

export const controlCharging = (body: ChargingControlRequest) => monitor('control', body);

export const getChargingPileCurrent = (body: ChargerTarget) => monitor<ChargerCurrent>('chargeCurrent', body);

export const setChargingPileCurrent = ({ deviceId, containerId, currentLimit }: ChargerTarget & { currentLimit: number }) =>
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

export const getChargingScheduleInfo = (body: ChargerTarget, signal?: AbortSignal) => monitor<Loose>('chargePileInfo', body, signal);

export const pageChargingRecords = (body: { deviceId: Id; pageNum: number; pageSize: number; status: number[] }) =>
  post<PagedData<Loose>>(quon('/v1/charging/record/page'), body);

export const listChargingSchedules = (body: { deviceId: Id }) => schedule<Loose[]>('list', body);

export const addChargingSchedule = (body: Loose) => schedule('add', body);

export const modifyChargingSchedule = (body: Loose) => schedule('modify', body);

export const deleteChargingSchedule = (body: { scheduleId: Id }) => schedule('delete', body);

export const switchChargingSchedule = (body: { scheduleId: Id; status: 0 | 1 }) => schedule('switch', body);

export const getOcppBaseUrl = () => get<string>(quon('/v1/charging/ocpp/getBaseUrl'));
