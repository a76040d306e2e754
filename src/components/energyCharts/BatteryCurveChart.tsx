/*
 * Draws one of two curves over the same times: the charge on fixed ticks from 0% to 100%, or the
 * power, named in the tooltip by its sign.
 */
import { useTranslation } from 'react-i18next';
import type { StorageSocPowerSeries } from '@/models/statistics/powerCurves';
import LineChart from '../charts/LineChart';
import { nameBySign, percentAxis } from './axes';

type Props = { data: StorageSocPowerSeries; chartType: 'soc' | 'power'; height?: number; isLoading?: boolean };

/** A battery's day: its charge, or its power. */
export function BatteryCurveChart({ data, chartType, height, isLoading }: Props) {
  const { t } = useTranslation();
  const own = (name: string) => t(`device-v2.analysis.${name}`);
  const common = { height, times: data.times, forceLoading: isLoading };
  // Different keys make a change of chartType mount a new LineChart, so no state carries over.
  if (chartType === 'soc') {
    return (
      <LineChart
        key="soc"
        {...common}
        series={[{ name: t('devices.soc'), color: '#22c55e', data: data.soc, axis: 'left' }]}
        unitLeft={data.unitLeft}
        {...percentAxis}
      />
    );
  }
  // The unit of power is in unitRight, though its curve uses the left axis. A value of 5 reads as
  // discharging, -5 as charging.
  return (
    <LineChart
      key="power"
      {...common}
      series={[{ name: own('batteryPower'), color: '#60a5fa', data: data.power, axis: 'left' }]}
      unitLeft={data.unitRight}
      tooltipNameResolver={(_series, _point, value) => nameBySign(value, own('dischargingPower'), own('chargingPower'), own('standby'))}
    />
  );
}
