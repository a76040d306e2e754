/*
 * Turns the history rows of device points into lists of records and into curves. Times may be
 * written out or stamped, numbers may carry a comma or a unit, and rows without a usable time or
 * value are dropped. Both kinds of curve take their rows through one reader and then spread them
 * over shared times, with null for a gap. The id collectors at the end sort points into
 * temperature and humidity, and the set they build is what the climate curve needs to place its
 * rows.
 */
import { firstText, isRecord, readNumber, readRecords, type Loose } from '@/lib/read';
import { formatPeriodKey, formatYmdHmsFromTs, type Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { readPointConfigId, readPointIdentity } from './points';
import { flattenObjects, inferSmartHomeRecordTone, type SmartHomeRecordTone } from './records';

type SensorHistoryRecord = {
  id: string;
  /** "YYYY-MM-DD", or empty. */
  date: string;
  /**
   * As the service wrote it, or else taken from the timestamp; records without one are dropped.
   */
  time: string;
  value: string;
  /**
   * The row's `valueStr`, empty if it has none; '1' means that the point was active.
   */
  valueCode: string;
  tone: SmartHomeRecordTone;
  /** Set while the point was active. */
  indicatorTone?: SmartHomeRecordTone;
};

type CurveValue = number | null;

export type DevicePointCurve = {
  /**
   * The values of each series match these by index.
   */
  times: string[];
  series: { key: string; name: string; unit: string; values: CurveValue[] }[];
  hasHistoryData: boolean;
};

export type TemperatureHumidityCurve = { times: string[]; temperature: CurveValue[]; humidity: CurveValue[]; hasHistoryData: boolean };

export type ConfigIdSet = { temperature: string[]; humidity: string[]; all: string[] };

/**
 * The same object goes to every caller whose rows hold no points, so it must not be changed.
 */
export const EMPTY_DEVICE_POINT_CURVE: DevicePointCurve = { times: [], series: [], hasHistoryData: false };

/**
 * Marks for the time axis when there is nothing to draw; the curve below needs one null for each.
 */
const emptyDay = ['00:00', '04:00', '08:00', '12:00', '16:00', '20:00', '23:59'];

export const EMPTY_TEMPERATURE_HUMIDITY_CURVE: TemperatureHumidityCurve = {
  times: emptyDay,
  temperature: emptyDay.map(() => null),
  humidity: emptyDay.map(() => null),
  hasHistoryData: false,
};

/**
 * Numbers below this are taken as seconds. A moment in 2026 is about 1.77 billion in seconds, far
 * below, and a thousand times that in milliseconds, above.
 */
const FIRST_MILLISECONDS = 1_000_000_000_000;
/**
 * The farthest that a JavaScript date reaches from 1970, in milliseconds.
 */
const LAST_INSTANT = 8_640_000_000_000_000;

/** An instant in seconds or milliseconds; nothing outside the calendar. */
function readInstant(value: unknown): number | undefined {
  const number = readNumber(toText(value));
  if (number === undefined) return undefined;
  const instant = number < FIRST_MILLISECONDS ? number * 1000 : number;
  return Math.abs(instant) < LAST_INSTANT ? instant : undefined;
}

/**
 * Splits at the first blank, so a text without one, such as '08:00', gives neither part.
 * '2026/3/7' becomes '2026-03-07', while a day in another form is kept as written.
 */
function splitDateTime(text: string): { date: string; time: string } {
  const [, day = '', time = ''] = /^(\S+)\s+(.+)$/s.exec(text) ?? [];
  const parts = /^(\d{4})\D+(\d{1,2})\D+(\d{1,2})$/.exec(day);
  return { date: parts ? `${parts[1]}-${parts[2]!.padStart(2, '0')}-${parts[3]!.padStart(2, '0')}` : day, time };
}

/** When something happened: the day of its timestamp in the zone, and the time as the service writes it. */
export function resolveRecordDateTime(text: unknown, timeStamp: unknown, zone: Zone): { date: string; time: string } {
  const written = splitDateTime(toText(text));
  const instant = readInstant(timeStamp);
  const measured = splitDateTime(instant === undefined ? '' : formatYmdHmsFromTs(instant, zone));
  // Each half falls back on the other source, so a row with only a text or only a timestamp can
  // still have both.
  return { date: measured.date || written.date, time: written.time || measured.time };
}

/** The rows of a history list, in the order of the answer. */
export function normalizeSensorHistoryRecords(rows: unknown, zone?: Zone): SensorHistoryRecord[] {
  if (!Array.isArray(rows)) return [];
  return rows
    .map((row: unknown, index): SensorHistoryRecord => {
      // What is no record becomes an empty one here and falls out in the filter below, having
      // neither time nor value.
      const { timeStamp, timeStampStr, pointId, configId, valueStr, valueShow, value: rawValue, unit } = isRecord(row) ? row : {};
      const { date, time } = resolveRecordDateTime(timeStampStr, timeStamp, zone);
      const valueCode = toText(valueStr);
      // The unit is added only to the bare value: a blank `valueShow`, no code, 21.5 and '℃' give
      // '21.5℃'.
      const value = toText(valueShow) || valueCode || toText(rawValue) + toText(unit);
      const tone = inferSmartHomeRecordTone(value);
      // Point, moment and value make the id. The index steps in only where moment or value is
      // empty, and those rows are dropped, so no id that is returned depends on the row's place.
      const keys = [toText(pointId ?? configId) || 'history', toText(timeStamp ?? timeStampStr) || time || index, valueCode || value || index];
      return { id: keys.join('-'), date, time, value, valueCode, tone, ...(valueCode === '1' && { indicatorTone: tone }) };
    })
    .filter(({ time, value }) => time && value);
}

/** Hour and minute as written, or those of a timestamp in the zone. */
function extractTime(value: unknown, zone: Zone): string {
  const text = toText(value);
  // The clock is what follows a 'T', or else the first piece with a colon. It is taken as written,
  // without a shift of zone even before a 'Z': '2026-03-03T9:05:00Z' gives '09:05'.
  const clock = text.includes('T') ? text.split('T')[1]! : (text.split(/\s+/).find((piece) => piece.includes(':')) ?? '');
  const written = /^(\d{1,2}):(\d{2})/.exec(clock);
  if (written) return `${written[1]!.padStart(2, '0')}:${written[2]}`;
  const instant = readInstant(text);
  return instant === undefined ? '' : formatPeriodKey('hour', instant, zone);
}

/** The first number in a text, also with a decimal comma and a unit behind it. */
function parseNumber(value: unknown): number | undefined {
  if (typeof value === 'number') return Number.isFinite(value) ? value : undefined;
  // Only the first comma becomes a point, so '1,5 kW' is read as 1.5; a text without digits, such
  // as '--', has no number.
  return readNumber(/-?\d+(\.\d+)?/.exec(toText(value).replace(',', '.'))?.[0]);
}

type CurvePoint = { time: string; number: number; key: string; row: Loose };

const readCurvePoints = (rows: unknown, zone: Zone): CurvePoint[] =>
  readRecords(rows).flatMap((row) => {
    // `??` passes over null and undefined only: an empty `timeStampStr` is not replaced by the
    // timestamp, and the row is dropped.
    const time = extractTime(row.timeStampStr ?? row.timeStamp, zone);
    const number = parseNumber(row.value ?? row.valueStr);
    const key = toText(row.configId ?? row.pointId);
    // Zero is a reading like any other, so the number is compared with undefined.
    return time && number !== undefined && key ? [{ time, number, key, row }] : [];
  });

/** One line for each point. Times stay in the order in which they are first met. */
export function normalizeDevicePointCurve(rows: unknown, zone?: Zone): DevicePointCurve {
  const points = readCurvePoints(rows, zone);
  if (points.length === 0) return EMPTY_DEVICE_POINT_CURVE;
  const times = [...new Set(points.map(({ time }) => time))];
  const lines = new Map<string, { name: string; unit: string; values: Map<string, number> }>();
  for (const { time, number, key, row } of points) {
    // The name comes from the point's first row, the unit from the first row that has one.
    const line = lines.get(key) ?? { name: toText(row.configIdName ?? row.pointName) || key, unit: '', values: new Map<string, number>() };
    line.unit ||= toText(row.unit);
    // A later value for the same point and minute replaces the earlier one.
    line.values.set(time, number);
    lines.set(key, line);
  }
  const series = [...lines].map(([key, { name, unit, values }]) => ({ key, name, unit, values: times.map((time) => values.get(time) ?? null) }));
  return { times, series, hasHistoryData: true };
}

/**
 * Places each reading by its point id or its unit. Times that end up with neither value are
 * removed, so a reading in 'lx' leaves no empty slot on the axis.
 */
export function normalizeTemperatureHumidityCurve(rows: unknown, configIds: ConfigIdSet, zone?: Zone): TemperatureHumidityCurve {
  const slots = new Map<string, { temperature?: number; humidity?: number }>();
  for (const { time, number, key, row } of readCurvePoints(rows, zone)) {
    const slot = slots.get(time) ?? {};
    const unit = toText(row.unit).toLowerCase();
    // Where both fit, the unit decides.
    const isShare = configIds.humidity.includes(key) && unit.includes('%');
    // An id in both lists lands here unless its unit has a '%'. An id known only as temperature
    // lands here whatever its unit.
    if (!isShare && (configIds.temperature.includes(key) || unit.includes('℃') || unit === 'c')) slot.temperature = number;
    else if (configIds.humidity.includes(key) || unit.includes('%')) slot.humidity = number;
    slots.set(time, slot);
  }
  const filled = [...slots].filter(([, { temperature, humidity }]) => temperature !== undefined || humidity !== undefined);
  if (filled.length === 0) return EMPTY_TEMPERATURE_HUMIDITY_CURVE;
  return {
    times: filled.map(([time]) => time),
    temperature: filled.map(([, slot]) => slot.temperature ?? null),
    humidity: filled.map(([, slot]) => slot.humidity ?? null),
    hasHistoryData: true,
  };
}

/** The order in which times follow each other: answers list one point after the other. */
export function sortSlots(times: readonly string[]) {
  // Comparing as text gives the order of the clock only because hours have two digits. The indexes
  // are kept so that the returned function can put any array parallel to `times` in the same
  // order: for ['09:05', '08:00'] it turns [1.5, 2] into [2, 1.5].
  const order = times.map((time, index) => ({ time, index })).sort((a, b) => (a.time < b.time ? -1 : a.time > b.time ? 1 : 0));
  return <T>(values: readonly T[]): T[] => order.map(({ index }) => values[index]!);
}

/** The ids of a sensor's points begin with its type, which speaks of both. */
const withoutType = (identity: string) => identity.toLowerCase().replaceAll('temperaturehumiditysensor', '');
/**
 * 'temperatureHumiditySensor' holds both 'temp' and 'hum', so with the type left in, every point
 * of such a sensor would pass both tests.
 */
export const isTemperature = (identity: string) => /temp|温度/.test(withoutType(identity));
export const isHumidity = (identity: string) => /hum|湿度/.test(withoutType(identity));

const unique = (texts: string[]) => [...new Set(texts.filter(Boolean))];

/** The ids of all points that the records hold. */
export const collectDevicePointConfigIds = (...sources: unknown[]) => unique(flattenObjects(sources).map(readPointConfigId));

export function collectTemperatureHumidityConfigIds(...sources: unknown[]): ConfigIdSet {
  const points = flattenObjects(sources);
  // A point whose names speak of both is put in both lists; its unit settles the matter when the
  // curve is built.
  const idsOf = (test: (identity: string) => boolean) => unique(points.filter((point) => test(readPointIdentity(point))).map(readPointConfigId));
  const temperature = idsOf(isTemperature);
  const humidity = idsOf(isHumidity);
  // `all` also keeps points of neither kind, after the temperature and humidity ids.
  return { temperature, humidity, all: unique([...temperature, ...humidity, ...points.map(readPointConfigId)]) };
}

/** Adds the ids that the service lists for the device. */
export function mergeTemperatureHumidityConfigIds({ temperature, humidity, all }: ConfigIdSet, listed: unknown): ConfigIdSet {
  // A listed id comes without any names, so its own text must tell the kind: 'Humidity_1' does,
  // and an id that does not is added to `all` alone.
  const ids = Array.isArray(listed) ? listed.map((id) => firstText(id)) : [];
  return {
    temperature: unique([...temperature, ...ids.filter(isTemperature)]),
    humidity: unique([...humidity, ...ids.filter(isHumidity)]),
    all: unique([...all, ...ids]),
  };
}
