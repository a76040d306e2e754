import type { PagedData } from '../request';
import { post, quon, type Id } from './calls';

/** Levels 40, 30, 20 and 10; status 1 active, 0 recovered. */
export type AlarmRecord = { alarmId?: Id; alarmLevel?: Id; alarmStatus?: Id; [field: string]: unknown };

export type AlarmQuery = {
  pageNum: number;
  pageSize: number;
  homeId: Id;
  deviceId?: Id;
  alarmLevel?: Id;
  deviceTypeId?: Id;
  alarmStatus?: Id | null;
  startTime?: number;
  endTime?: number;
};

export const listAlarmMsg = (body: AlarmQuery, signal?: AbortSignal) =>
  post<AlarmRecord[] | PagedData<AlarmRecord>>(quon('/v1/msg/listAlarmMsg'), body, { signal });

export const getAlarmMsg = (query: { alarmId: Id }) => post<AlarmRecord>(quon('/v1/msg/getAlarmMsg'), undefined, { query });

export const listAlarmLevelDropDown = () => post<unknown[]>(quon('/v1/msg/listAlarmLevelDropDown'));

export const confirmAlarm = (body: { alarmIds: Id[]; homeId: Id }) => post(quon('/v1/msg/confirmAlarm'), body);

export const confirmAllAlarm = (body: { homeId: Id }) => post(quon('/v1/msg/confirmAllAlarm'), body);
