/*
 * Turns up to four value lists into named, coloured series, draws them in a frame that supplies
 * the width, and adds a legend that switches them off one by one. The lists first pass through
 * useStable, and both the memoized series and the hidden state hang on its result. Bars come
 * before lines in one combined list; a position in it is what the legend toggles and what `hidden`
 * holds. A hidden series leaves the plot and the readout, but keeps its legend entry.
 */
import { useMemo } from 'react';
import { View } from 'react-native';
import { BarLinePlot, type BarSeries, type LineSeries } from './BarLinePlot';
import { ChartFrame } from './ChartFrame';
import { ChartLegend } from './ChartLegend';
import { formatTwoDecimals, isNumber, type Values } from './scale';
import { useHiddenSeries, useStable } from './useStable';

type Props = {
  height?: number;
  /** One label for each category. */
  times?: readonly string[];
  bars?: Values;
  bars2?: Values;
  line?: Values;
  line2?: Values;
  unitLeft?: string;
  /** Gives the lines an axis of their own. */
  unitRight?: string;
  /**
   * Left out, it follows unitRight: a non-empty unit turns it on.
   */
  dualAxis?: boolean;
  barColor?: string;
  bar2Color?: string;
  barNegativeColor?: string;
  lineColor?: string;
  line2Color?: string;
  barName?: string;
  bar2Name?: string;
  lineName?: string;
  line2Name?: string;
  legend?: boolean;
  forceLoading?: boolean;
  /** Reads values out without their sign. */
  tooltipAbs?: boolean;
};

/**
 * One shared array, so that an omitted list is the same object on every render and not a fresh one
 * each time.
 */
const NONE: never[] = [];

/** Up to two series of bars and two lines over the same categories. */
export default function BarLineChart({
  height = 200,
  times = NONE,
  bars = NONE,
  bars2,
  line = NONE,
  line2 = NONE,
  unitLeft,
  unitRight,
  dualAxis = Boolean(unitRight),
  barColor = '#3b82f6',
  bar2Color = '#f59e0b',
  barNegativeColor,
  lineColor = '#ff7f50',
  line2Color = '#22c55e',
  barName = '柱状',
  bar2Name = '柱状2',
  lineName = '折线',
  line2Name = '折线2',
  legend = true,
  forceLoading = false,
  tooltipAbs = true,
}: Props) {
  const data = useStable({ times, bars, bars2, line, line2 });
  const [hidden, toggle] = useHiddenSeries(data);

  const { barSeries, lineSeries } = useMemo(() => {
    // Bars have no gaps: [3, null, 5] becomes [3, 0, 5], and the readout shows 0 there. Lines keep
    // their gaps and get no row at such a point.
    const fill = (values: Values) => values.map((value) => (isNumber(value) ? value : 0));
    // Bars pair up only at equal lengths: 24 and 24 stand side by side, while 24 and 12 leave the
    // first series centred. Without bars2 the left side is undefined, which equals no length.
    const isPair = data.bars2?.length === data.bars.length;
    const barSeries: BarSeries[] = [{ name: barName, color: barColor, values: fill(data.bars), unit: unitLeft, place: isPair ? 'left' : 'center' }];
    // Without a partner for every bar the second series is only read out.
    if (data.bars2) barSeries.push({ name: bar2Name, color: bar2Color, values: fill(data.bars2), unit: unitLeft, place: isPair ? 'right' : 'none' });
    const lineSeries: LineSeries[] = [];
    // An empty line gets no entry, so later positions move up: without bars2 and line, line2 sits
    // at index 1. The first bars have an entry even when they are empty.
    if (data.line.length > 0) lineSeries.push({ name: lineName, color: lineColor, values: data.line, unit: unitRight });
    if (data.line2.length > 0) lineSeries.push({ name: line2Name, color: line2Color, values: data.line2, unit: unitRight });
    return { barSeries, lineSeries };
  }, [data, barName, barColor, bar2Name, bar2Color, lineName, lineColor, line2Name, line2Color, unitLeft, unitRight]);

  const entries = [...barSeries, ...lineSeries];
  // Finds the series by identity, so it must get the very objects held in `entries`. A copy would
  // give -1, which the legend never toggles, and would stay visible.
  const isShown = (series: LineSeries) => !hidden.includes(entries.indexOf(series));
  const shownBars = useStable(barSeries.filter(isShown));
  const shownLines = useStable(lineSeries.filter(isShown));

  const describe = (index: number) => {
    const describeRow = ({ name, color, values, unit }: LineSeries) => {
      const value = values[index];
      if (!isNumber(value)) return [];
      return [{ color, text: `${name}: ${formatTwoDecimals(tooltipAbs ? Math.abs(value) : value)}${unit ? ` ${unit}` : ''}` }];
    };
    // Runs before describeRow, while the sign is still there: tooltipAbs turns -5 into 5 in the
    // text, and the row's colour then tells that the bar is negative.
    const colorBar = (series: BarSeries) => (barNegativeColor && (series.values[index] ?? 0) < 0 ? { ...series, color: barNegativeColor } : series);
    return { title: data.times[index] ?? '', rows: [...shownBars.map(colorBar), ...shownLines].flatMap(describeRow) };
  };

  return (
    <View>
      <ChartFrame height={height} label={entries.map(({ name }) => name).join(', ')} source={times} isEmpty={data.times.length === 0} isLoading={forceLoading}>
        {(width) => (
          <BarLinePlot
            width={width}
            height={height}
            times={data.times}
            bars={shownBars}
            lines={shownLines}
            isDual={dualAxis}
            negativeColor={barNegativeColor}
            unitLeft={unitLeft}
            unitRight={unitRight}
            describe={describe}
          />
        )}
      </ChartFrame>
      {legend && (
        <ChartLegend
          entries={entries.map(({ name, color }, index) => ({ name, color, negativeColor: index === 0 ? barNegativeColor : undefined }))}
          hidden={hidden}
          onToggle={toggle}
        />
      )}
    </View>
  );
}
