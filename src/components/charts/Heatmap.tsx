/*
 * Draws a grid of coloured cells with a colour legend below, and reads out the cell under a
 * resting finger. Heatmap steadies the data and waits for a width. Body derives the cell layout
 * and the value range, which the drawing, the hit test and the selection share, so that positions
 * and colours agree. The selection lives in Body's state and is not passed to the memoized
 * Drawing, so a moving finger doesn't draw all cells again.
 */
import { memo, useEffect, useId, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Svg, { Defs, LinearGradient, Rect, Stop, Text } from 'react-native-svg';
import { holdScroll } from '@/components/ui/holdScroll';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { fontFamily } from '../ui/fontFamily';
import { ChartFrame } from './ChartFrame';
import {
  findCell,
  formatCell,
  formatInterval,
  getCellColor,
  getCells,
  getDomain,
  getLegendShare,
  getLegendStops,
  getZeroShare,
  type Cell,
  type Cells,
} from './heatmapCells';
import { ReadoutBox } from './ReadoutBox';
import type { Range, Values } from './scale';
import { useStable } from './useStable';

type Props = {
  /** Row labels, the top row first. */
  days: readonly string[];
  /** The columns' boundaries, one more than there are columns. */
  hours: readonly string[];
  /** One row for each day; null is an empty cell. */
  values: readonly Values[];
  /**
   * Written after the values in the readout and at the legend's ends, and part of the chart's
   * label.
   */
  unit: string;
  height?: number;
  forceLoading?: boolean;
};

/** Days against hours, the colour telling how much. */
export default function Heatmap({ days, hours, values, unit, height = 230, forceLoading = false }: Props) {
  // Body goes by the identity of `values`, both in its memos and to tell whether a selection is
  // still current, so it gets this result and not the raw props.
  const data = useStable({ days, hours, values });
  return (
    <ChartFrame
      height={height}
      label={`${days.at(-1) ?? ''} ~ ${days[0] ?? ''}, ${unit}`}
      source={values}
      isEmpty={days.length === 0 || hours.length === 0 || values.length === 0}
      isLoading={forceLoading}
    >
      {(width) => <Body key={width} {...data} unit={unit} width={width} height={height} />}
    </ChartFrame>
  );
}

type Data = Pick<Props, 'days' | 'hours' | 'values' | 'unit'> & { width: number; height: number };

/**
 * The parent gives it the width as its key, so a new width mounts it afresh, without a selection.
 */
function Body({ days, hours, values, unit, width, height }: Data) {
  // The first row sets the number of columns. Without one the boundaries do: 25 of them make 24
  // columns, and the maximum keeps an empty list from giving -1.
  const columns = values[0]?.length ?? Math.max(0, hours.length - 1);
  const cells = useMemo(() => getCells(width, height, days.length, columns), [width, height, days.length, columns]);
  const domain = useMemo(() => getDomain(values), [values]);
  // Keeps the values beside the cell they were picked from. When new values arrive the two no
  // longer match, and the old cell is ignored in that same render, with no effect needed to clear
  // it.
  const [selection, setSelection] = useState<{ values: readonly Values[]; cell: Cell } | null>(null);
  const cell = selection?.values === values ? selection.cell : null;

  const area = useRef<View>(null);
  // A ref and not state: the callback handed to holdScroll on mount must read the current value
  // later on, and a change needs no new render.
  const isHeld = useRef(false);
  // Runs once on mount, and what holdScroll returns becomes the effect's cleanup.
  useEffect(() => holdScroll(area.current, () => isHeld.current), []);
  // Where findCell finds nothing, the last cell stays selected until the gesture ends.
  const select = ({ x, y }: { x: number; y: number }) => {
    const found = findCell(x, y, cells);
    if (found) setSelection({ values, cell: found });
  };
  /** A finger that rests for a moment reads out cell after cell; one that moves at once scrolls the page. */
  const hold = Gesture.Pan()
    .runOnJS(true)
    .maxPointers(1)
    .activateAfterLongPress(260)
    .onBegin(select)
    .onStart(() => {
      // Set only once the finger has rested for 260 ms. The cell itself is already selected in
      // onBegin, before the gesture is sure to activate.
      isHeld.current = true;
    })
    .onUpdate(select)
    .onFinalize(() => {
      // onFinalize also runs when the gesture fails or is cancelled, so a finger that moves too
      // early still has its cell cleared here.
      isHeld.current = false;
      setSelection(null);
    });

  return (
    <GestureDetector gesture={hold} touchAction="pan-y">
      <View ref={area} style={StyleSheet.absoluteFill} collapsable={false}>
        <Drawing days={days} hours={hours} values={values} unit={unit} cells={cells} domain={domain} height={height} />
        {cell && (
          <Selection
            cell={cell}
            cells={cells}
            width={width}
            height={height}
            marker={cells.left + cells.width * getLegendShare(values[cell.row]?.[cell.column], domain)}
            title={`${days[cell.row] ?? ''} ${formatInterval(hours, cell.column)}`.trim()}
            text={formatCell(values[cell.row]?.[cell.column], unit, DEVICE_EMPTY_TEXT)}
            color={getCellColor(values[cell.row]?.[cell.column], domain)}
          />
        )}
      </View>
    </GestureDetector>
  );
}

const text = { fontFamily: fontFamily.regular, fontSize: 10, fill: '#999999' };
/** Room that an hour's label needs. */
const HOUR_WIDTH = 16;

type DrawingProps = Omit<Data, 'width'> & { cells: Cells; domain: Range };

const Drawing = memo(function Drawing({ days, hours, values, unit, cells, domain, height }: DrawingProps) {
  const id = useId();
  // cellWidth and cellHeight measure from one cell to the next. The rectangles are drawn 2
  // smaller, which leaves the gaps, and the maximum keeps tiny cells from a negative size.
  const { left, top, width, cellWidth, cellHeight } = cells;
  // Only a share of exactly 0.5 gets a 0 written under the middle of the legend.
  const zero = getZeroShare(domain);
  // Thins the labels until they fit: at a cell width of 6, 16 / 6 rounds up to 3 and every third
  // hour is written. From 16 on, each hour is.
  const hourStep = Math.max(1, Math.ceil(HOUR_WIDTH / cellWidth));
  return (
    <Svg width="100%" height={height}>
      <Defs>
        <LinearGradient id={id}>
          {getLegendStops(domain).map(({ offset, color }, index) => (
            <Stop key={index} offset={offset} stopColor={color} />
          ))}
        </LinearGradient>
      </Defs>
      {hours.map((hour, index) =>
        index % hourStep === 0 ? (
          <Text key={index} {...text} x={left + index * cellWidth} y={12} textAnchor="middle">
            {hour}
          </Text>
        ) : null,
      )}
      {values.map((row, rowIndex) =>
        row.map((value, column) => (
          <Rect
            key={`${rowIndex} ${column}`}
            x={left + column * cellWidth}
            y={top + rowIndex * cellHeight}
            width={Math.max(0, cellWidth - 2)}
            height={Math.max(0, cellHeight - 2)}
            rx={4}
            fill={getCellColor(value, domain)}
          />
        )),
      )}
      {days.map((day, index) => (
        <Text key={day} {...text} x={left + width + 5} y={top + (index + 0.5) * cellHeight + 3}>
          {day.length >= 10 ? day.slice(5) : day}
        </Text>
      ))}
      <Rect x={left} y={height - 23} width={width} height={8} rx={4} fill={`url(#${id})`} />
      <Text {...text} x={left} y={height - 2}>
        {formatCell(domain.min, unit, '')}
      </Text>
      {zero === 0.5 && (
        <Text {...text} x={left + width * zero} y={height - 2} textAnchor="middle">
          0
        </Text>
      )}
      <Text {...text} x={left + width} y={height - 2} textAnchor="end">
        {formatCell(domain.max, unit, '')}
      </Text>
    </Svg>
  );
});

/**
 * `marker` counts from the chart's left edge, not the legend's: with cells.left 10, a width of 300
 * and a share of 0.25 it is 85.
 */
type SelectionProps = { cell: Cell; cells: Cells; width: number; height: number; marker: number; title: string; text: string; color: string };

/** The outlined cell, its place on the legend, and what it holds. */
function Selection({ cell, cells, width, height, marker, title, text: value, color }: SelectionProps) {
  // Must match the arithmetic in Drawing, or the outline misses its rectangle: with left 10 and a
  // cell width of 12, column 3 starts at 46.
  const x = cells.left + cell.column * cells.cellWidth;
  const y = cells.top + cell.row * cells.cellHeight;
  const center = { x: x + cells.cellWidth / 2, y: y + cells.cellHeight / 2 };
  // Puts the box on the roomier side. In a chart 300 wide, a centre at 200 reverses the row, and a
  // spacer of 300 - 200 + 8 = 108 makes the box end at 192, 8 short of the centre.
  const isRight = center.x > width / 2;
  // In a chart 230 high, a centre at 150 gives a bottom of 88, so the box ends at 142, above the
  // finger's cell centre; in the upper half it hangs below instead.
  const isLow = center.y > height / 2;
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill}>
      <View
        style={{
          position: 'absolute',
          left: x,
          top: y,
          width: cells.cellWidth - 2,
          height: cells.cellHeight - 2,
          borderRadius: 4,
          borderWidth: 1.5,
          borderColor: '#FFFFFF',
        }}
      />
      <View style={{ position: 'absolute', left: marker - 1, top: height - 23, width: 2, height: 8, backgroundColor: '#FFFFFF' }} />
      {/* The empty view gives way where the box would leave the chart. */}
      <View
        style={[
          { position: 'absolute', left: 0, right: 0, flexDirection: isRight ? 'row-reverse' : 'row' },
          isLow ? { bottom: height - center.y + 8 } : { top: center.y + 8 },
        ]}
      >
        <View style={{ width: (isRight ? width - center.x : center.x) + 8, flexShrink: 1 }} />
        <ReadoutBox title={title} rows={[{ text: value, color }]} />
      </View>
    </View>
  );
}
