/*
 * Wraps the alarm actions in functions that each send one POST through the shared helper and
 * return its promise. The list may arrive as a bare array or as a page, so a caller has to handle
 * both shapes. Nothing is kept here: after a confirmation, records fetched earlier still hold
 * their old state until they are asked for again.
 */
import type { PagedData } from '../request';
import { post, quon, type Id } from './calls';

export type AlarmRecord = {
  alarmId?: Id;
  homeId?: Id | null;
  homeName?: string | null;
  deviceName?: string | null;
  deviceSn?: string | null;
  deviceTypeName?: string | null;
  /** The measuring point that raised the alarm. */
  pointName?: string | null;
  alarmType?: string | null;
  alarmDesc?: string | null;
  /** 40 critical, 30 major, 20 minor, 10 warning. */
  alarmLevel?: Id | null;
  alarmLevelName?: string | null;
  /** 1 active, 0 recovered. */
  alarmStatus?: Id | null;
  /** 0 unread. */
  readStatus?: Id | null;
  lastAlarmTimeStr?: string | null;
  /** Milliseconds or a date's text. */
  startTime?: Id | null;
  startTimeStr?: string | null;
  lastRegressTime?: Id | null;
  lastRegressTimeStr?: string | null;
};

type AlarmQuery = {
  pageNum: number;
  pageSize: number;
  homeId: Id;
  deviceId?: Id;
  alarmLevel?: Id;
  deviceTypeId?: Id;
  /**
   * Undefined and null differ on the wire: JSON leaves out an undefined field, while a null one is
   * sent as null.
   */
  alarmStatus?: Id | null;
  startTime?: number;
  endTime?: number;
};

export const listAlarmMsg = (body: AlarmQuery, signal?: AbortSignal) =>
  post<AlarmRecord[] | PagedData<AlarmRecord>>(quon('/v1/msg/listAlarmMsg'), body, { signal });

/**
 * The undefined holds the body's place, because the options come third; alarm 5 travels as
 * ?alarmId=5.
 */
export const getAlarmMsg = (query: { alarmId: Id }) => post<AlarmRecord>(quon('/v1/msg/getAlarmMsg'), undefined, { query });

export const confirmAlarm = (body: { alarmIds: Id[]; homeId: Id }) => post(quon('/v1/msg/confirmAlarm'), body);

export const confirmAllAlarm = (body: { homeId: Id }) => post(quon('/v1/msg/confirmAllAlarm'), body);
