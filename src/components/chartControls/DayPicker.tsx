/*
 * Ties the date picker to one device filter: its stored day goes in, and the start of what is
 * picked goes back.
 */
import { useChartFilters } from '@/hooks/useChartFilters';
import { ChartDatePicker } from './ChartDatePicker';

/** The day of a device's curve. */
export function DayPicker({ filter }: { filter: 'meterPower' | 'batterySocPower' }) {
  const { deviceFilters, chooseDay } = useChartFilters();
  return <ChartDatePicker period="hour" value={{ start: deviceFilters[filter].date }} onChangeMs={({ start }) => chooseDay(filter, start)} />;
}
