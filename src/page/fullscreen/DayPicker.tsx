/*
 * Ties the date picker to one curve's filter: it shows the date that `useFilters` holds under that
 * name and hands a new start to `chooseDay`.
 */
import { CrossPlatformDatePicker } from '@/components/period/CrossPlatformDatePicker';
import { useFilters } from './useFilters';

/** The day of a device's curve. */
export function DayPicker({ filter }: { filter: 'meterPower' | 'batterySocPower' }) {
  const { deviceFilters, chooseDay } = useFilters();
  return (
    <CrossPlatformDatePicker placement="right" period="hour" value={{ start: deviceFilters[filter].date }} onChangeMs={({ start }) => chooseDay(filter, start)} />
  );
}
