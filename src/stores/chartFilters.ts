import { formatNowKey, toStartEnd, type Period, type TimeRange, type Zone } from '@/lib/siteTime';

export type ChartRange = TimeRange & { start: string; end?: string };

/** The chosen periods and ranges of the energy statistics. */
export type StatsFilters = {
  energyTab: string;
  energyOverviewPeriod: Period;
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
  batterySocPower: DayFilter & { chartType: string };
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

export function createDefaultStatsFilters(zone?: Zone): StatsFilters {
  const start = formatNowKey('hour', zone);
  const today = { start, ...toStartEnd('hour', start, null, zone) };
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
