/*
 * Prepares line series for the plot, writes the readout's rows and adds a legend that switches
 * series off. A series is known by its position in the caller's list, even after others are
 * hidden; the legend, the tooltip callbacks and segmentOwner all use that number. The data and the
 * lists derived from them pass through useStable on their way to the plot, whose geometry is
 * memoized on their identity.
 */
import { View } from 'react-native';
import { ChartFrame } from './ChartFrame';
import { ChartLegend } from './ChartLegend';
import { LinePlot, type LineChartSeries, type ShownSeries } from './LinePlot';
import { formatTwoDecimals, isNumber } from './scale';
import { useHiddenSeries, useStable } from './useStable';

export type { LineChartSeries };

type Props = {
  height?: number;
  times: readonly string[];
  series: readonly LineChartSeries[];
  unitLeft?: string;
  unitRight?: string;
  legend?: boolean;
  forceLoading?: boolean;
  /** Reads values out without their sign. */
  tooltipAbs?: boolean;
  fixedLeftTickValues?: readonly number[];
  fixedLeftTickLabels?: readonly string[];
  fixedRightTickValues?: readonly number[];
  fixedRightTickLabels?: readonly string[];
  /**
   * Removes the units at the axes only; the readout still shows them.
   */
  showAxisUnits?: boolean;
  /** Leaves a series out of the readout at a point. */
  tooltipItemFilter?: (seriesIndex: number, pointIndex: number, value: number) => boolean;
  /** Names a series by its value, such as charging and discharging. */
  tooltipNameResolver?: (seriesIndex: number, pointIndex: number, value: number, series: LineChartSeries) => string;
  /** For series that share one curve: which of them draws the piece from a point to the next. */
  segmentOwner?: (pointIndex: number) => number | null;
};

/** Any number of lines over the same times, on a left and a right axis. */
export default function LineChart({
  height = 200,
  times,
  series,
  unitLeft,
  unitRight,
  legend = true,
  forceLoading = false,
  tooltipAbs = true,
  fixedLeftTickValues,
  fixedLeftTickLabels,
  fixedRightTickValues,
  fixedRightTickLabels,
  showAxisUnits = true,
  tooltipItemFilter,
  tooltipNameResolver,
  segmentOwner,
}: Props) {
  const data = useStable({ times, series });
  const [hidden, toggle] = useHiddenSeries(data);
  // Asks segmentOwner about every time up front, so the plot gets a list and not a function that
  // may be new on each render. A null list lets every series draw itself, while a null inside the
  // list leaves that piece to none.
  const owners = useStable(segmentOwner ? data.times.map((_, index) => segmentOwner(index)) : null);
  // Packing the two props makes a new object on each render, which would defeat the plot's memo if
  // it were passed on directly.
  const fixedLeft = useStable({ values: fixedLeftTickValues, labels: fixedLeftTickLabels });
  const fixedRight = useStable({ values: fixedRightTickValues, labels: fixedRightTickLabels });
  // The index is added before the filter: with series 0 hidden, the next one still carries index
  // 1, as the callbacks and `owners` expect.
  const shown: readonly ShownSeries[] = useStable(data.series.map((entry, index) => ({ ...entry, index })).filter(({ index }) => !hidden.includes(index)));

  const describe = (point: number) => ({
    title: data.times[point] ?? '',
    rows: shown.flatMap(({ index, ...entry }) => {
      const value = entry.data[point];
      // Only an explicit false drops the row. Without a filter the call gives undefined, and the
      // row stays.
      if (!isNumber(value) || tooltipItemFilter?.(index, point, value) === false) return [];
      // The resolver sees the signed value, before tooltipAbs takes the sign from the text, so -5
      // can be named differently from 5 although both read as 5.
      const name = tooltipNameResolver?.(index, point, value, entry) ?? entry.name;
      // A series without an axis counts as left, as it does in the plot.
      const unit = entry.axis === 'right' ? unitRight : unitLeft;
      return [{ color: entry.color, text: `${name}: ${formatTwoDecimals(tooltipAbs ? Math.abs(value) : value)}${unit ? ` ${unit}` : ''}` }];
    }),
  });

  return (
    <View>
      <ChartFrame
        height={height}
        label={data.series.map(({ name }) => name).join(', ')}
        source={times}
        isEmpty={data.times.length === 0}
        isLoading={forceLoading}
      >
        {(width) => (
          <LinePlot
            width={width}
            height={height}
            times={data.times}
            series={shown}
            owners={owners}
            fixedLeft={fixedLeft}
            fixedRight={fixedRight}
            unitLeft={showAxisUnits ? unitLeft : undefined}
            unitRight={showAxisUnits ? unitRight : undefined}
            describe={describe}
          />
        )}
      </ChartFrame>
      {legend && <ChartLegend entries={data.series} hidden={hidden} onToggle={toggle} />}
    </View>
  );
}
