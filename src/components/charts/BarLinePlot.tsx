/*
 * Paints bars and lines into one Svg and lays the touch readout over it. BarLinePlot computes one
 * geometry, made of the grid, the plot's rectangle and a slot for each category, and hands it to
 * both layers, so the finger meets the bars where they are drawn. Bars are painted before lines,
 * which therefore lie on top. `describe` is kept out of the memoized drawing, since a new function
 * on each render would make it draw again.
 */
import { memo, useId, useMemo } from 'react';
import Svg, { Defs, G, LinearGradient, Path, Stop } from 'react-native-svg';
import { getBars, getSlots, toBarPath, type BarPlace } from './bars';
import { ChartGrid } from './ChartGrid';
import { ChartReadout } from './ChartReadout';
import { getBarLineGrid, getPlot } from './grid';
import { pickLabels } from './labels';
import { toLinePath, toRuns } from './paths';
import type { Readout } from './ReadoutBox';
import { getShare, type Range, type Values } from './scale';

/**
 * `unit` is not drawn here; it serves whoever writes the readout's text.
 */
export type LineSeries = { name: string; color: string; values: Values; unit?: string };
export type BarSeries = LineSeries & { place: BarPlace };

type DrawingProps = {
  width: number;
  height: number;
  times: readonly string[];
  bars: readonly BarSeries[];
  lines: readonly LineSeries[];
  isDual: boolean;
  negativeColor?: string;
  unitLeft?: string;
  unitRight?: string;
};

/**
 * The order is forced: getPlot needs the finished grid, and getSlots needs the width that the plot
 * ends up with.
 */
function getGeometry({ width, height, times, bars, lines, isDual }: DrawingProps) {
  const grid = getBarLineGrid(
    bars.map(({ values }) => values),
    lines.map(({ values }) => values),
    isDual,
  );
  const plot = getPlot(width, height, grid, 6, 24);
  return { grid, plot, slots: getSlots(times.length, plot.width) };
}

type Geometry = ReturnType<typeof getGeometry>;

const Drawing = memo(function Drawing(props: DrawingProps & { geometry: Geometry }) {
  const { width, height, times, bars, lines, negativeColor, unitLeft, unitRight } = props;
  const { grid, plot, slots } = props.geometry;
  const id = useId();
  // Svg counts y downwards, so the share is turned round: in a plot 160 high, a share of 0.25 lies
  // at y 120 and a share of 1 at y 0.
  const project = (range: Range) => (value: number) => plot.height * (1 - getShare(value, range));
  // The set gives series of equal colour one gradient, and keeps the colours usable as React keys.
  const colors = [...new Set([...bars.map(({ color }) => color), ...(negativeColor ? [negativeColor] : [])])];
  // The position in `colors` links a fill to its gradient's id, so each colour passed in must be
  // in that list. The prefix from useId keeps the gradients of several charts apart.
  const getFill = (color: string) => `url(#${id}-${colors.indexOf(color)})`;
  return (
    <Svg width={width} height={height}>
      <Defs>
        {colors.map((color, index) => (
          <LinearGradient key={color} id={`${id}-${index}`} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor={color} stopOpacity={0.95} />
            <Stop offset="1" stopColor={color} stopOpacity={0.35} />
          </LinearGradient>
        ))}
      </Defs>
      <ChartGrid
        width={width}
        plot={plot}
        grid={grid}
        labels={pickLabels(times, slots.center)}
        unitLeft={unitLeft}
        unitRight={grid.right ? unitRight : undefined}
      />
      <G x={plot.left} y={plot.top}>
        {bars.map(({ values, color, place }) =>
          getBars(values, slots, project(grid.left), place).map((bar) => (
            <Path key={`${place} ${bar.x}`} d={toBarPath(bar)} fill={getFill(bar.value < 0 && negativeColor ? negativeColor : color)} opacity={0.9} />
          )),
        )}
        {lines.map(({ values, color }, index) => (
          <Path
            key={index}
            d={toLinePath(toRuns(values, { x: slots.center, y: project(grid.right ?? grid.left) }))}
            stroke={color}
            strokeWidth={2}
            strokeLinejoin="round"
            fill="none"
          />
        ))}
      </G>
    </Svg>
  );
});

/** The drawing, and above it the layer that reads it out. */
export function BarLinePlot({ describe, ...drawing }: DrawingProps & { describe: (index: number) => Readout }) {
  const { width, height, times, bars, lines, isDual } = drawing;
  // The inputs are listed one by one because the rest object `drawing` is new on every render and
  // would never match as a dependency.
  const geometry = useMemo(() => getGeometry({ width, height, times, bars, lines, isDual }), [width, height, times, bars, lines, isDual]);
  const { plot, slots } = geometry;
  return (
    <>
      <Drawing {...drawing} geometry={geometry} />
      <ChartReadout plot={plot} count={times.length} first={slots.center(0)} step={slots.width} describe={describe} />
    </>
  );
}
