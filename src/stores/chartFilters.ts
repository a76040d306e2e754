/*
 * Builds the ranges that charts start with and moves them on when a new day begins.
 * createDefaultRange is the base: the statistics defaults use it directly, and followToday calls
 * it for the old day and for the present one to tell an untouched range from a chosen one. The
 * functions return filters and store nothing, so the caller has to keep the result.
 */
import { formatNowKey, formatPeriodKey, shiftDayKey, toStartEnd, type Period, type TimeRange, type Zone } from '@/lib/siteTime';
import type { EnergyOverviewPeriod } from '@/models/statistics/generation';

/**
 * A range by hour covers the single day in start and has no end key; the other defaults carry
 * both.
 */
export type ChartRange = TimeRange & { start: string; end?: string };

type EnergyTab = 'grid' | 'load' | 'pv' | 'storage';

/** The chosen periods and ranges of the energy statistics. */
export type StatsFilters = {
  energyTab: EnergyTab;
  energyOverviewPeriod: EnergyOverviewPeriod;
  /**
   * A period and its params belong together: followToday works out the old default from the
   * period, so a range of another kind would not be recognised and would stay behind.
   */
  energyPeriod: Period;
  energyParams: ChartRange;
  efPeriod: Period;
  efParams: ChartRange;
  revPeriod: Period;
  revParams: ChartRange;
};

type DayFilter = { date: string; startTime: number; endTime: number };

/** The chosen day and view of each device chart. */
export type DeviceFilters = {
  storage: DayFilter & { flow: boolean };
  batterySocPower: DayFilter & { chartType: 'soc' | 'power' };
  meterPower: DayFilter;
  pv: DayFilter & { flow: boolean };
  load: DayFilter & { flow: boolean };
  grid: DayFilter & { flow: boolean };
  inverter: DayFilter & { side: string; flow: boolean };
  env: DayFilter & { sensorId: string | null };
  th: DayFilter & { sensorId: string | null };
  breaker: DayFilter & { chartCard: string };
  smartSocket: DayFilter & { chartCard: string; deviceId: string | null };
};

/** What a chart covers when its kind of period has just been chosen: a day, a week, this year's months or three years. */
export function createDefaultRange(period: Period, zone?: Zone, today = formatNowKey('day', zone)): ChartRange {
  // A range by hour is named by its day, so it takes a day key like a range by day.
  const now = formatPeriodKey(period === 'hour' ? 'day' : period, today);
  const year = now.slice(0, 4);
  // For 2026-03-09 the starts are 2026-03-09, 2026-03-03, 2026-01 and 2024. Today counts as one of
  // the seven days and this year as one of the three, hence -6 and -2.
  const starts: Record<Period, string> = { hour: now, day: shiftDayKey(now, -6), month: `${year}-01`, year: String(Number(year) - 2) };
  const start = starts[period];
  return { start, ...(period !== 'hour' && { end: now }), ...toStartEnd(period, start, now, zone) };
}

export function createDefaultStatsFilters(zone?: Zone): StatsFilters {
  // The three charts share this one object, so a change has to replace a range, not write into it.
  const today = createDefaultRange('hour', zone);
  return {
    energyTab: 'grid',
    energyOverviewPeriod: 'day',
    energyPeriod: 'hour',
    energyParams: today,
    efPeriod: 'hour',
    efParams: today,
    revPeriod: 'hour',
    revParams: today,
  };
}

export function createDefaultDeviceFilters(zone?: Zone): DeviceFilters {
  const date = formatNowKey('hour', zone);
  const { startTime, endTime } = toStartEnd('hour', date, null, zone);
  const today = { date, startTime, endTime };
  return {
    storage: { ...today, flow: false },
    batterySocPower: { ...today, chartType: 'soc' },
    meterPower: today,
    pv: { ...today, flow: false },
    load: { ...today, flow: true },
    grid: { ...today, flow: false },
    inverter: { ...today, side: 'storage', flow: false },
    env: { ...today, sensorId: null },
    th: { ...today, sensorId: null },
    breaker: { ...today, chartCard: 'power' },
    smartSocket: { ...today, chartCard: 'power', deviceId: null },
  };
}

/** Once the next day has begun: what showed the present shows it still, and what was chosen stays. */
export function followToday(stats: StatsFilters, devices: DeviceFilters, lastDay: string, zone?: Zone) {
  // Rebuilds the default as it was on lastDay and compares the times. A week of 3 to 9 March moves
  // to 4 to 10 March, while a chosen 8 March stays. A choice that equals the old default moves on
  // as well.
  const follow = (period: Period, range: ChartRange) => {
    const { startTime, endTime } = createDefaultRange(period, zone, lastDay);
    return range.startTime === startTime && range.endTime === endTime ? createDefaultRange(period, zone) : range;
  };
  const { start: date, startTime, endTime } = createDefaultRange('hour', zone);
  // Device charts cover one day, so comparing the date is enough. Spreading the filter first keeps
  // its view, such as flow or sensorId, while the day is replaced.
  const followed = Object.entries(devices).map(([name, filter]) => [name, filter.date === lastDay ? { ...filter, date, startTime, endTime } : filter]);
  return {
    statsFilters: {
      ...stats,
      energyParams: follow(stats.energyPeriod, stats.energyParams),
      efParams: follow(stats.efPeriod, stats.efParams),
      revParams: follow(stats.revPeriod, stats.revParams),
    },
    deviceFilters: Object.fromEntries(followed) as DeviceFilters,
  };
}
