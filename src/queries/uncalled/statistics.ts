// The charts of statistics for pages that take a failure for an empty chart. No screen is one of them.
import { formatNowKey, normalizeData, type Period, type TimeRange, type Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { createEmptyWeek, getWeekRange, toChargingHeatmap, type ChargingHeatmapData } from '@/models/statistics/chargingHeatmap';
import { toEnergyDualSeries, toEnergySeries, toRevenueSeries, type EnergyStatsSeries } from '@/models/statistics/energyBars';
import { toMeterPowerSeries, toStorageSocPowerSeries, type MeterPowerSeries, type StorageSocPowerSeries } from '@/models/statistics/powerCurves';
import { requireRecord, requireRecords, requireSuccess } from '@/services/answers';
import type { Id } from '@/services/api/calls';
import {
  fetchEleStatistics,
  listElectricityFlow,
  listEnergyBar,
  listRevenueBar,
  listStorageEleTimeMap,
  listStorageSocPowerCurve,
  searchMeterPower,
  type ChartPoint,
  type ChartRequest,
  type EnergyBarKind,
  type SankeyFlowRow,
} from '@/services/api/statistics';
import type { ApiEnvelope } from '@/services/request';
import { readOr } from './readOr';

type RangeType = TimeRange['timeRangeType'];

/**
 * Month and day need two digits: '2024-01-04' passes, '2024-1-4' doesn't.
 */
const DAY_KEY = /^\d{4}-\d{2}-\d{2}$/;

/** The charts of a period are asked for in one way, and are empty when they can't be read. */
const periodChart =
  <Series>(name: string, list: (request: ChartRequest) => Promise<ApiEnvelope<ChartPoint[]>>, toSeries: ToSeries<Series>) =>
  (period: Period = 'day', startTime: number, endTime: number, timeRangeType: RangeType, siteId: Id, deviceId?: Id, timeZone?: Zone): Promise<Series> =>
    readOr(name, toSeries([], period), async () => {
      const rows = requireRecords(await list({ timeRangeType, startTime, endTime, homeId: siteId, deviceId }));
      // Stays inside the read, so rows that can't be turned into a series also end in the empty
      // chart.
      return toSeries(rows, period, timeZone);
    });

type ToSeries<Series> = (rows: ChartPoint[], period: Period, timeZone?: Zone) => Series;
/**
 * The arguments that such a chart takes, from the period to the zone. Functions that pass them on
 * stay in step with `periodChart` through this type.
 */
type ChartInput = Parameters<ReturnType<typeof periodChart>>;

/**
 * Binds the kind, so that `listEnergyBar` fits the one-argument `list` that `periodChart` expects.
 */
const energyChart = <Series>(name: string, kind: EnergyBarKind, toSeries: ToSeries<Series>) =>
  periodChart(name, (request) => listEnergyBar(kind, request), toSeries);

/** Grid and storage have two sides: see `getEnergyDualStats`. */
export async function getEnergyStats(kind: EnergyBarKind, ...chart: ChartInput): Promise<EnergyStatsSeries> {
  // Other kinds get an empty series without a request. This way bypasses `periodChart`, so its
  // default period has to be repeated here.
  if (kind !== 'load' && kind !== 'pv') return toEnergySeries([], chart[0] ?? 'day');
  // The kind is known only now, so the chart function is made anew for each call.
  return energyChart('getEnergyStats', kind, toEnergySeries)(...chart);
}

export const getEnergyDualStats = (kind: EnergyBarKind, ...chart: ChartInput) => energyChart('getEnergyDualStats', kind, toEnergyDualSeries)(...chart);

/**
 * Needs no kind, so one function is made when the module loads and serves every call.
 */
export const getRevenueStats = periodChart('getRevenueStats', listRevenueBar, toRevenueSeries);

/** As an answer of the service. */
export function getEnergyFlowSankey(
  _period: Period | undefined,
  startTime: number,
  endTime: number,
  timeRangeType: RangeType,
  siteId: Id,
  deviceId?: Id,
): Promise<ApiEnvelope<SankeyFlowRow[]>> {
  // The code is '500' for any failure; what really happened, such as a status of 502, is found
  // only in the text of `msg`.
  const refuse = (error: unknown) => ({ code: '500', success: false, msg: String(error), data: [] });
  return readOr<ApiEnvelope<SankeyFlowRow[]>>('getEnergyFlowSankey', refuse, async () => {
    // Rows that pass the check are put into a new envelope, so a caller sees the same shape after
    // success and failure and can go by `success`.
    const data = requireRecords(await listElectricityFlow({ timeRangeType, startTime, endTime, homeId: siteId, deviceId }));
    return { code: '200', success: true, data };
  });
}

/** The week that ends with `day`, or today when that is no day key; without any charge when it can't be read. */
export async function getChargingHeatmap(day: unknown, siteId: Id, hourMergeCount = 2, deviceId?: Id, timeZone?: Zone): Promise<ChargingHeatmapData> {
  // Only columns of one or two hours exist: 1 stays 1, while 3 or 24 becomes 2. The request, the
  // chart and the empty week must all use this number, or the columns wouldn't match the values.
  const hoursPerColumn = hourMergeCount === 1 ? 1 : 2;
  // Today depends on the zone: at 04:30 UTC on November 4 it is still '2024-11-03' in New York.
  // The day is settled once, so the request and the chart can't disagree when midnight passes
  // during the read.
  const lastDay = typeof day === 'string' && DAY_KEY.test(day) ? day : formatNowKey('day', timeZone);
  const request = { ...getWeekRange(lastDay, timeZone), homeId: siteId, deviceId, hourMergeCount: hoursPerColumn };
  const read = async () => toChargingHeatmap(requireRecords(await listStorageEleTimeMap(request)), lastDay, hoursPerColumn, timeZone);
  // The empty week keeps its days and columns, with null for each value, so a page can draw the
  // grid after a failure.
  return readOr('getChargingHeatmap', createEmptyWeek(lastDay, hoursPerColumn), read);
}

export function getStorageSocPowerStats(
  startTime: number,
  endTime: number,
  siteId: Id,
  deviceId?: Id,
  timeZone?: Zone,
  minuteInterval = 5,
): Promise<StorageSocPowerSeries> {
  const request = { startTime, endTime, homeId: siteId, deviceId, minuteInterval };
  // Charge and power come in one record, not in a list of rows, hence `requireRecord`.
  const read = async () => toStorageSocPowerSeries(requireRecord(await listStorageSocPowerCurve(request)), timeZone);
  // Null gives empty curves that still carry their units, '%' and 'kW'.
  return readOr('getStorageSocPowerStats', toStorageSocPowerSeries(null), read);
}

/** Without points that measure there is nothing to ask for. */
export async function getMeterPowerStats(
  period: Period = 'day',
  startTime: number,
  endTime: number,
  timeRangeType: RangeType | undefined,
  siteId: Id,
  deviceId?: Id,
  timeZone?: Zone,
  configIds: readonly unknown[] = [],
): Promise<MeterPowerSeries> {
  // Serves both ways out: no ids to ask for, and a read that fails.
  const empty = toMeterPowerSeries([], period);
  // Ids are trimmed and empty ones dropped, so `['', '  ', null]` leaves none and `[' p1 ', null]`
  // leaves 'p1'.
  const ids = configIds.map(toText).filter(Boolean);
  // Returns before `readOr`, so a site without meters causes no warning.
  if (ids.length === 0) return empty;
  const request = { timeRangeType, startTime, endTime, homeId: siteId, deviceId, configIds: ids };
  return readOr('getMeterPowerStats', empty, async () => toMeterPowerSeries(requireRecords(await searchMeterPower(request)), period, timeZone));
}

/**
 * There is no chart to leave empty here, so both a failure and an answer without data give null.
 */
export const getEleStatistics = (siteId: Id) =>
  readOr('getEleStatistics', null, async () => normalizeData(requireSuccess(await fetchEleStatistics(siteId))) ?? null);
