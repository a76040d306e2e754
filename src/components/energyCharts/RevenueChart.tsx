/*
 * Shows revenue as bars and its cumulative sum as a line, with the currency as the unit of both
 * axes. Bars have a second color for negative values, since revenue can fall below zero; callers
 * may change only the line's color.
 */
import { useTranslation } from 'react-i18next';
import type { RevenueStatsSeries } from '@/models/statistics/energyBars';
import BarLineChart from '../charts/BarLineChart';

type Props = { data: RevenueStatsSeries; height?: number; isLoading?: boolean; lineColor?: string };

/** What the site earned, and its running total. */
export function RevenueChart({ data: { times, revenue, cumulative, currency }, height, isLoading, lineColor = '#ff7f50' }: Props) {
  const { t } = useTranslation();
  return (
    <BarLineChart
      height={height}
      times={times}
      bars={revenue}
      line={cumulative}
      unitLeft={currency}
      unitRight={currency}
      barName={t('stats.hourRevenue')}
      lineName={t('stats.total')}
      barColor="#3b82f6"
      barNegativeColor="#ef4444"
      lineColor={lineColor}
      tooltipAbs={false}
      forceLoading={isLoading}
    />
  );
}
