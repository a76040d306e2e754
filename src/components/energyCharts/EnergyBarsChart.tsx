/*
 * Turns the statistics of one tab into bars with running totals as lines. The tab picks names and
 * colors, while the shape of the series decides whether one or two pairs of bars and lines are
 * drawn.
 */
import { useTranslation } from 'react-i18next';
import type { EnergyBars } from '@/models/statistics/energyBars';
import BarLineChart from '../charts/BarLineChart';

/**
 * The names must match the series: a tab whose data has a and b needs bar2 and line2 as well. For
 * storage, a is charging and b discharging.
 */
const looks = {
  grid: { bar: 'sold', bar2: 'purchased', line: 'totalSell', line2: 'totalPurchase', color: '#f59e0b' },
  storage: { bar: 'charging', bar2: 'discharging', line: 'totalCharging', line2: 'totalDischarging', color: '#f59e0b' },
  pv: { bar: 'generated', line: 'totalGenerated', color: '#3b82f6' },
  load: { bar: 'used', line: 'totalUsed', color: '#3b82f6' },
};

type Props = { data: EnergyBars; height?: number; isLoading?: boolean };

/** The energy of the grid, the loads, the panels or the battery, with running totals. */
export function EnergyBarsChart({ data: { tab, series }, height, isLoading }: Props) {
  const { t } = useTranslation();
  // The wider type lets bar2 and line2 be read for pv and load too, where they are undefined.
  const look: { bar: string; line: string; color: string; bar2?: string; line2?: string } = looks[tab];
  const getName = (key: string | undefined) => (key ? t(`stats.${key}`) : undefined);
  const data = 'a' in series ? { bars: series.a, bars2: series.b, line: series.dailyA, line2: series.dailyB } : { bars: series.energy, line: series.daily };
  return (
    <BarLineChart
      key={tab}
      height={height}
      times={series.times}
      {...data}
      unitLeft={series.unit}
      unitRight={series.unit}
      barName={getName(look.bar)}
      bar2Name={getName(look.bar2)}
      lineName={getName(look.line)}
      line2Name={getName(look.line2)}
      barColor={look.color}
      bar2Color="#3b82f6"
      lineColor="#ff7f50"
      line2Color="#22c55e"
      forceLoading={isLoading}
    />
  );
}
