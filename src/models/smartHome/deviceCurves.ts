import { readRecords, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import { listActionTypeConfigs, listDevicePointHisCurve } from '@/services/api/smartHome';

const firstPresent = (records: Loose[], fields: string[]) =>
  toText(records.flatMap((record) => fields.map((field) => record[field])).find((value) => !isMissing(value)));

/** Unique, filled ids of a list answer. */
export const normalizeConfigIds = (data: unknown) => [...new Set(Array.isArray(data) ? data.map(toText).filter(Boolean) : [])];

export type CurveQuery = { homeId: string; deviceId: string; startTime: number; endTime: number };

/** The points that a device measures while it runs; none when the service doesn't say. */
export async function listRunPoints({ homeId, deviceId }: CurveQuery, records: Loose[]): Promise<string[]> {
  const factoryType = firstPresent(records, ['factoryType', 'factory', 'deviceFactory', 'deviceFactoryDict']);
  const deviceType = firstPresent(records, ['deviceTypeId', 'devTypeId', 'deviceType']);
  const about = { containerId: homeId, deviceId, ...(factoryType && { factoryType }), ...(deviceType && { deviceType }) };
  return listActionTypeConfigs({ ...about, actionType: 'device_run_data', level: 1, needFill: true }).then(
    (answer) => normalizeConfigIds(requireSuccess(answer)),
    () => [],
  );
}

/** What the points measured, every five minutes. */
export const readCurve = async (query: CurveQuery, configIds: string[]) =>
  configIds.length === 0 ? [] : readRecords(requireSuccess(await listDevicePointHisCurve({ ...query, minuteInterval: 5, configIds })));

/** The order in which times follow each other: answers list one point after the other. */
export function sortSlots(times: readonly string[]) {
  const order = times.map((time, index) => ({ time, index })).sort((a, b) => (a.time < b.time ? -1 : a.time > b.time ? 1 : 0));
  return <T>(values: readonly T[]): T[] => order.map(({ index }) => values[index]!);
}
