/*
 * Reads a device's point and command history as plain lists, where the calls of the app page or
 * thin them, and asks for a site's weather.
 */
import { get, inPath, post, quon, type Id } from '../calls';
import { sampled } from '../sampled';
import type { ControlHistoryRecord, HistoryRange, PointHistoryRecord } from '../smartHomeRecords';

/**
 * The name given to `sampled` must match an export of the sample home.
 */
export const listDevicePointHisRecord = sampled('mockListDevicePointHisRecord', (body: HistoryRange & { minuteInterval: number; configIds: string[] }) =>
  post<PointHistoryRecord[]>(quon('/v1/device/devicePoint/listHisRecord'), body),
);

export const listDeviceControlHistory = sampled('mockListDeviceControlHistory', (query: HistoryRange) =>
  get<ControlHistoryRecord[]>(quon('/v1/device/control/listHis'), { query }),
);

/** The app asks for the weather with `getClimate` of the common calls. */
export const getClimates = (homeId: Id) => get(quon(`/v1/home/getClimate?homeId=${inPath(homeId)}`));
