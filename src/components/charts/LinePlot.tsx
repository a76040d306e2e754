/*
 * Draws each series as a line with an optional area beneath it, against the left or the right
 * value range, and puts the touch readout on top. LinePlot computes the geometry once and hands it
 * to both layers, so the finger finds the points where they are painted. In the drawing, values
 * first become runs of points, with a test for which pieces the series may join, and the line and
 * area paths are built from those runs.
 */
import { memo, useMemo } from 'react';
import Svg, { G, Path } from 'react-native-svg';
import { ChartGrid } from './ChartGrid';
import { ChartReadout } from './ChartReadout';
import { getGrid, getPlot, type FixedTicks } from './grid';
import { pickLabels } from './labels';
import { toAreaPath, toLinePath, toRuns } from './paths';
import type { Readout } from './ReadoutBox';
import { getExtent, getShare, type Values } from './scale';

export type LineChartSeries = {
  name: string;
  color: string;
  /** One value for each label; what is no number is a gap. */
  data: Values;
  /** The values that shape the area below the line, when they differ from the line's own. */
  areaData?: Values;
  axis?: 'left' | 'right';
  /** 0: no area. */
  areaOpacity?: number;
};

/** A series with its place in the caller's list. */
export type ShownSeries = LineChartSeries & { index: number };

type DrawingProps = {
  width: number;
  height: number;
  times: readonly string[];
  series: readonly ShownSeries[];
  /** The series that draws the piece from each point to the next; null: each draws its own. */
  owners: readonly (number | null)[] | null;
  fixedLeft: FixedTicks;
  fixedRight: FixedTicks;
  unitLeft?: string;
  unitRight?: string;
};

/**
 * A missing axis means left, so each series falls on exactly one side.
 */
const isRight = ({ axis }: LineChartSeries) => axis === 'right';

function getGeometry({ width, height, times, series, fixedLeft, fixedRight }: DrawingProps) {
  const left = series.filter((entry) => !isRight(entry));
  const right = series.filter(isRight);
  // The range comes from `data` alone; areaData has no say in it.
  const extent = (side: readonly LineChartSeries[]) => getExtent(side.map(({ data }) => data));
  // Null, and not an empty extent, tells getGrid that no series uses the right side.
  const grid = getGrid(extent(left), right.length > 0 ? extent(right) : null, fixedLeft, fixedRight);
  const plot = getPlot(width, height, grid, 10, 28);
  // Points run from edge to edge, so 5 times in a plot 200 wide lie 50 apart. The maximum keeps a
  // single time from dividing by 0. `ordered` puts right-hand series last, so they are painted
  // over the left ones.
  return { grid, plot, step: plot.width / Math.max(1, times.length - 1), ordered: [...left, ...right] };
}

type Geometry = ReturnType<typeof getGeometry>;

const Drawing = memo(function Drawing({ geometry, width, height, times, owners, unitLeft, unitRight }: DrawingProps & { geometry: Geometry }) {
  const { grid, plot, step, ordered } = geometry;
  const getX = (index: number) => index * step;
  return (
    <Svg width={width} height={height}>
      <ChartGrid width={width} plot={plot} grid={grid} labels={pickLabels(times, getX)} unitLeft={unitLeft} unitRight={unitRight} />
      <G x={plot.left} y={plot.top}>
        {ordered.map((entry) => {
          // The default makes areaData the same object as `data`, which the comparison below uses
          // to reuse the line's runs for the area.
          const { index, color, data, areaData = data, areaOpacity = 0 } = entry;
          // A right-hand series falls back to the left range when the grid has no right one.
          const range = (isRight(entry) && grid.right) || grid.left;
          const project = { x: getX, y: (value: number) => plot.height * (1 - getShare(value, range)) };
          // `owners` holds positions in the caller's list, hence the comparison with `index` and
          // not with the place in `ordered`. If owners[2] is 1, only series 1 draws the piece from
          // point 2 to point 3.
          const isJoined = (point: number) => !owners || owners[point] === index;
          const runs = toRuns(data, project, isJoined);
          return (
            <G key={index}>
              {areaOpacity > 0 && (
                <Path d={toAreaPath(areaData === data ? runs : toRuns(areaData, project, isJoined), plot.height)} fill={color} fillOpacity={areaOpacity} />
              )}
              <Path d={toLinePath(runs)} stroke={color} strokeWidth={1.5} strokeLinejoin="round" fill="none" />
            </G>
          );
        })}
      </G>
    </Svg>
  );
});

/** The drawing, and above it the layer that reads it out. */
export function LinePlot({ describe, ...drawing }: DrawingProps & { describe: (index: number) => Readout }) {
  // Taken apart because the rest object `drawing` is new on every render and can't serve as a
  // dependency.
  const { width, height, times, series, owners, fixedLeft, fixedRight } = drawing;
  const geometry = useMemo(
    () => getGeometry({ width, height, times, series, owners, fixedLeft, fixedRight }),
    [width, height, times, series, owners, fixedLeft, fixedRight],
  );
  return (
    <>
      <Drawing {...drawing} geometry={geometry} />
      <ChartReadout plot={geometry.plot} count={times.length} first={0} step={geometry.step} describe={describe} />
    </>
  );
}
