/*
 * Shows the stored date of one device filter in the date picker and hands the picked start to
 * `chooseDay` for that same filter.
 */
import { useFilters } from './useFilters';
import { ViewerDatePicker } from './ViewerDatePicker';

/** The day of a device's curve. */
export function DayPicker({ filter }: { filter: 'meterPower' | 'batterySocPower' }) {
  const { deviceFilters, chooseDay } = useFilters();
  return <ViewerDatePicker period="hour" value={{ start: deviceFilters[filter].date }} onChangeMs={({ start }) => chooseDay(filter, start)} />;
}
