/*
 * Hands the stored filters of the statistics and device charts to a page, together with the
 * functions that change them. The hook holds no state of its own: it reads from useUser and writes
 * through the two setters there, each time with a function that merges the change into the filters
 * of that moment. What a chart asks for is derived from the same filters by getChart, so a choice
 * reaches the charts through the store. Ranges are computed in the site's time zone, not the
 * phone's.
 */
import { toStartEnd, type Period } from '@/lib/siteTime';
import type { PeriodChart } from '@/queries/statistics';
import { createDefaultRange, type ChartRange, type DeviceFilters, type StatsFilters } from '@/stores/chartFilters';
import { useSelectedSiteId } from '@/stores/site';
import { useUser } from '@/stores/useUser';
import { energyTabs, periods, type FullscreenCardParams } from '@/models/statistics/cardParams';

/** The statistics with a period of their own: energy, its flow, and revenue. */
export type PeriodFilter = 'energy' | 'ef' | 'rev';

/** The filters that the viewer shares with the pages below it: what is chosen here is chosen there. */
export function useChartFilters() {
  const siteId = useSelectedSiteId();
  const { statsFilters, setStatsFilters, deviceFilters, setDeviceFilters, siteTimezone } = useUser();
  // Merges one level deep: a range given here replaces the old one whole. Several calls in a row,
  // as in open, each build on the one before.
  const setStats = (change: Partial<StatsFilters>) => setStatsFilters((filters) => ({ ...filters, ...change }));

  /** What a chart of the selected site covers. */
  const getChart = (name: PeriodFilter): PeriodChart => {
    // The name picks its fields by their prefix: "ef" reads efParams and efPeriod.
    const { startTime, endTime, timeRangeType } = statsFilters[`${name}Params`];
    return { siteId, startTime, endTime, timeRangeType, period: statsFilters[`${name}Period`], timeZone: siteTimezone };
  };

  // Period and range change in one update, so no chart asks for a new period with the range of the
  // old one. A range the user had chosen gives way to the default.
  const choosePeriod = (name: PeriodFilter, period: Period) =>
    setStats({ [`${name}Period`]: period, [`${name}Params`]: createDefaultRange(period, siteTimezone) });
  const chooseRange = (name: PeriodFilter, range: ChartRange) => setStats({ [`${name}Params`]: range });

  // Merges two levels deep, so the other devices' filters and the remaining fields of this one
  // stay.
  const setDevice = <Name extends keyof DeviceFilters>(name: Name, change: Partial<DeviceFilters[Name]>) =>
    setDeviceFilters((filters) => ({ ...filters, [name]: { ...filters[name], ...change } }));
  const chooseDay = (name: 'meterPower' | 'batterySocPower', date: string) => {
    const { startTime, endTime } = toStartEnd('hour', date, null, siteTimezone);
    setDevice(name, { date, startTime, endTime });
  };

  /** Takes over what the opening page has chosen. */
  const open = ({ energyTab, efPeriod, meterPowerDate, batterySocPowerDate }: FullscreenCardParams) => {
    // The parameters come in as they are; only a value found in the list of known ones is taken,
    // and a missing or unknown one changes nothing.
    const tab = energyTabs.find((key) => key === energyTab);
    if (tab) setStats({ energyTab: tab });
    const period = periods.find((key) => key === efPeriod);
    // The same period is not chosen again, as that would put the default range in place of the one
    // already set.
    if (period && period !== statsFilters.efPeriod) choosePeriod('ef', period);
    if (meterPowerDate) chooseDay('meterPower', meterPowerDate);
    if (batterySocPowerDate) chooseDay('batterySocPower', batterySocPowerDate);
  };

  return { statsFilters, deviceFilters, siteTimezone, getChart, setStats, setDevice, choosePeriod, chooseRange, chooseDay, open };
}
