/*
 * Makes up histories for the sample devices: readings of points and commands that were sent. Fixed
 * tables hold clock times, some with a number of days back, which are turned into time stamps
 * against today's date at the moment of the call, so the records stay recent whenever they are
 * asked for. One curtain has tables of its own, and other devices share general ones. Both
 * exported functions build their records first and then cut them to the asked time range.
 */
import { twoDigits } from '@/lib/text';
import type { ControlHistoryRecord, PointHistoryRecord } from '@/services/api/smartHomeRecords';
import { CURTAIN_WITH_HISTORY, type SampleDevice } from './smartHomeSampleData';

type Moment = { clock: string; daysAgo?: number; separator?: '-' | '/' };

const SAMPLE_CLOCKS = ['08:00', '10:00', '12:00', '14:00', '16:00', '18:00'];

/**
 * Works in local time. A day number of zero or below is fine, as Date rolls back into the month
 * before: on 2 March, three days ago is day -1, which becomes 27 February when that month has 28
 * days. Missing seconds count as 0.
 */
function toTimeStamp({ clock, daysAgo = 0 }: Moment): number {
  const [hours = 0, minutes = 0, seconds = 0] = clock.split(':').map(Number);
  const day = new Date();
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() - daysAgo, hours, minutes, seconds).getTime();
}

/**
 * Month and day go through twoDigits only with '-'; with '/' 5 March 2026 reads 2026/3/5. The time
 * of day goes through it either way.
 */
function toText(timeStamp: number, separator: '-' | '/' = '-'): string {
  const time = new Date(timeStamp);
  const day = [time.getMonth() + 1, time.getDate()].map((part) => (separator === '-' ? twoDigits(part) : String(part)));
  return `${[time.getFullYear(), ...day].join(separator)} ${[time.getHours(), time.getMinutes(), time.getSeconds()].map(twoDigits).join(':')}`;
}

function reading(configId: string, moment: Moment, value: number, unit = '', valueShow = `${value}${unit}`): PointHistoryRecord {
  const timeStamp = toTimeStamp(moment);
  const timeStampStr = toText(timeStamp, moment.separator);
  return { timeStamp, timeStampStr, value, valueStr: String(value), valueShow, unit, configId, pointId: configId };
}

/** Keeps what lies in the asked range; everything when the range is no pair of numbers. */
function within<T>(records: T[], { startTime, endTime }: { startTime?: unknown; endTime?: unknown }, timeOf: (record: T) => unknown): T[] {
  // Number(null) would be 0 and pass for a real bound, hence the NaN. One missing bound is enough
  // to lift the whole range; otherwise both ends are included.
  const [start, end] = [startTime, endTime].map((time) => (time === undefined || time === null ? NaN : Number(time))) as [number, number];
  if (!Number.isFinite(start) || !Number.isFinite(end)) return records;
  return records.filter((record) => Number(timeOf(record)) >= start && Number(timeOf(record)) <= end);
}

const alternating = (index: number) => (index % 2 === 0 ? '/' : '-');

/**
 * Days run from today backwards but clocks within a day run forwards, so the resulting records are
 * not sorted by time.
 */
const curtainPositions: [clock: string, daysAgo: number, value: number][] = [
  ['08:16:05', 0, 0],
  ['12:40:30', 0, 42],
  ['18:22:11', 0, 68],
  ['09:05:00', 1, 100],
  ['08:30:40', 2, 35],
  ['19:10:00', 2, 75],
  ['07:55:20', 3, 18],
];
const curtainSwitches: [clock: string, daysAgo: number, value: number][] = [
  ['08:16:05', 0, 1],
  ['18:22:11', 0, 0],
  ['09:05:00', 1, 1],
  ['08:30:40', 2, 1],
  ['19:10:00', 2, 0],
  ['07:55:20', 3, 1],
];
const otherSwitches: typeof curtainSwitches = [
  ['08:16:05', 0, 1],
  ['09:05:00', 1, 0],
];

const onOff = (value: number) => (value === 1 ? '开启' : '关闭');

function curtainReadings(configId: string): PointHistoryRecord[] {
  const isPosition = configId === 'position';
  const moments = isPosition ? curtainPositions : configId === 'switch' ? curtainSwitches : otherSwitches;
  return moments.map(([clock, daysAgo, value], index) =>
    reading(configId, { clock, daysAgo, separator: alternating(index) }, value, isPosition ? '%' : '', isPosition ? `${value}%` : onOff(value)),
  );
}

function readings(configId: string): PointHistoryRecord[] {
  // Rounding removes floating-point tails: the steps are 23.4, 23.75, 24.1 and so on up to 25.15.
  if (configId === 'temperature') return SAMPLE_CLOCKS.map((clock, index) => reading(configId, { clock }, Number((23.4 + 0.35 * index).toFixed(2)), '℃'));
  if (configId === 'humidity') return SAMPLE_CLOCKS.map((clock, index) => reading(configId, { clock }, 54 + index, '%'));
  if (configId === 'smokeStatus') {
    return [
      reading(configId, { clock: '09:12' }, 0, '', '正常'),
      reading(configId, { clock: '13:28' }, 1, '', '短时告警'),
      reading(configId, { clock: '13:34' }, 0, '', '恢复正常'),
    ];
  }
  // Ids without a case of their own, 'power' included, get four on/off readings: 0, 1, 0, 1 from
  // 08:00 to 14:00.
  return SAMPLE_CLOCKS.slice(0, 4).map((clock, index) => reading(configId, { clock }, index % 2, '', onOff(index % 2)));
}

export type HistoryRequest = { deviceId?: unknown; configIds?: string[]; startTime?: unknown; endTime?: unknown };

/**
 * An empty configIds counts as none, and then the device's own points are used; with no device
 * either, the result is empty. Asked ids are not checked against the device. Records come grouped
 * by id.
 */
export function getPointHistory(device: SampleDevice | undefined, request: HistoryRequest): PointHistoryRecord[] {
  const isCurtain = device?.deviceId === CURTAIN_WITH_HISTORY;
  const ownIds = isCurtain ? ['switch', 'position'] : (device?.actionItemValue.map(({ configId }) => configId) ?? []);
  const configIds = request.configIds?.length ? request.configIds : ownIds;
  // flatMap also passes index and array, so curtainReadings and readings must keep to a single
  // parameter.
  return within(configIds.flatMap(isCurtain ? curtainReadings : readings), request, ({ timeStamp }) => timeStamp);
}

const curtainCommands: [clock: string, daysAgo: number, controlValue: number, controlMeaning: string, errorMsg?: string][] = [
  ['08:16:05', 0, 1, '开启'],
  ['12:40:30', 0, 42, '调整至42%', '设备执行超时'],
  ['18:22:11', 0, 0, '关闭', '设备离线，指令未下发'],
  ['09:05:00', 1, 1, '开启'],
  ['08:30:40', 2, 1, '开启'],
  ['19:10:00', 2, 0, '关闭'],
  ['07:55:20', 3, 18, '调整至18%'],
];
const commands: [clock: string, controlValue: number, errorMsg?: string][] = [
  ['18:20', 1],
  ['16:45', 0, '设备未响应'],
  ['12:30', 1, '指令执行失败，请检查设备状态后重试'],
  ['10:10', 0],
  ['09:05', 1],
];

/**
 * The curtain's records carry controlTime and a text of it, the others only startTime, so each
 * branch tells within which field to filter by. An undefined device gets the general commands.
 */
export function getCommandHistory(device: SampleDevice | undefined, request: HistoryRequest): ControlHistoryRecord[] {
  if (device?.deviceId === CURTAIN_WITH_HISTORY) {
    const records = curtainCommands.map(([clock, daysAgo, controlValue, controlMeaning, errorMsg], index) => {
      const controlTime = toTimeStamp({ clock, daysAgo });
      return { controlTime, controlTimeStr: toText(controlTime, alternating(index)), controlValue, controlMeaning, bizType: '窗帘控制', errorMsg };
    });
    return within(records, request, ({ controlTime }) => controlTime);
  }
  const records = commands.map(([clock, controlValue, errorMsg]) => ({
    startTime: toTimeStamp({ clock }),
    controlValue,
    controlMeaning: onOff(controlValue),
    bizType: 'device_control',
    errorMsg,
  }));
  return within(records, request, ({ startTime }) => startTime);
}
