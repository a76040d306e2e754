/*
 * Draws what surrounds a plot: dashed horizontal lines with their tick texts at one or both sides,
 * category labels below and units in the top corners. The units are placed from the corner of the
 * whole drawing, while everything inside the group counts from the plot's top left corner. It
 * renders bare Svg elements, so it must sit inside an Svg.
 */
import { memo } from 'react';
import { G, Line, Text } from 'react-native-svg';
import type { Grid, Plot } from './grid';
import { estimateTextWidth, TICK_SIZE, type AxisLabel } from './labels';
import { fontFamily } from '../ui/fontFamily';

const INK = '#999999';
const font = { fontFamily: fontFamily.regular, fontSize: TICK_SIZE };

type Props = {
  width: number;
  plot: Plot;
  grid: Grid;
  labels: readonly AxisLabel[];
  unitLeft?: string;
  unitRight?: string;
};

/** Gridlines, axis texts and units of a chart. */
export const ChartGrid = memo(function ChartGrid({ width, plot, grid, labels, unitLeft, unitRight }: Props) {
  /** A label at the edge moves inwards rather than lose its end. */
  const keepInside = ({ text, x }: AxisLabel) => {
    // With a width of 300, plot.left of 40 and a text 30 wide, x stays between -25 and 245, which
    // is 15 to 285 in the whole drawing.
    const half = estimateTextWidth(text, TICK_SIZE) / 2;
    return Math.min(width - plot.left - half, Math.max(half - plot.left, x));
  };
  return (
    <>
      {unitLeft && (
        <Text {...font} x={2} y={12} fill={INK}>
          {unitLeft}
        </Text>
      )}
      {unitRight && (
        <Text {...font} x={width - 2} y={12} fill={INK} textAnchor="end">
          {unitRight}
        </Text>
      )}
      <G x={plot.left} y={plot.top}>
        {grid.lines.map(({ share, left, right }, index) => {
          // Share 0 is the bottom line and share 1 the top one, as for the values in the plots.
          const y = plot.height * (1 - share);
          return (
            <G key={index}>
              <Line x1={0} x2={plot.width} y1={y} y2={y} stroke="#444444" strokeDasharray={[4, 4]} />
              <Text {...font} x={-6} y={y + 4} fill={INK} textAnchor="end">
                {left}
              </Text>
              {right !== undefined && (
                <Text {...font} x={plot.width + 6} y={y + 4} fill={INK}>
                  {right}
                </Text>
              )}
            </G>
          );
        })}
        {labels.map((label) => (
          <Text key={label.index} {...font} x={keepInside(label)} y={plot.height + 18} fill={INK} textAnchor="middle">
            {label.text}
          </Text>
        ))}
      </G>
    </>
  );
});
