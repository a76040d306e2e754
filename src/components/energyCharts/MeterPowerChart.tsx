/*
 * Draws a meter's power as one curve on the left axis. The series has a neutral name, and the
 * tooltip replaces it by the sign of each value: 120 reads as feeding in, -120 as consuming and 0
 * as standby.
 */
import { useTranslation } from 'react-i18next';
import type { MeterPowerSeries } from '@/models/statistics/powerCurves';
import LineChart from '../charts/LineChart';
import { nameBySign } from './axes';

type Props = { data: MeterPowerSeries; height?: number; isLoading?: boolean };

/** A meter's day: above zero it feeds in, below it consumes. */
export function MeterPowerChart({ data: { times, values, unit }, height, isLoading }: Props) {
  const { t } = useTranslation();
  const own = (name: string) => t(`device-v2.analysis.${name}`);
  return (
    <LineChart
      height={height}
      times={times}
      series={[{ name: own('meterPower'), color: '#60a5fa', data: values, axis: 'left' }]}
      unitLeft={unit}
      tooltipNameResolver={(_series, _point, value) => nameBySign(value, own('meterFeedPower'), own('meterConsumptionPower'), own('standby'))}
      forceLoading={isLoading}
    />
  );
}
