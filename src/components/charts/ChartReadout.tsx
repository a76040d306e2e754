import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Svg, { Line } from 'react-native-svg';
import { getNearestIndex } from './drag';
import type { Plot } from './grid';
import { ReadoutBox, type Readout } from './ReadoutBox';
import { useChartDrag } from './useChartDrag';

type Props = {
  plot: Plot;
  count: number;
  /** Where the first category lies in the plot, and how far apart they are. */
  first: number;
  step: number;
  describe: (index: number) => Readout;
};

/** Lies over a chart and reads it out under the finger. Only this layer is drawn anew while the finger moves. */
export function ChartReadout({ plot, count, first, step, describe }: Props) {
  const [touched, setIndex] = useState<number | null>(null);
  const gesture = useChartDrag((x) => setIndex(x === null ? null : getNearestIndex(x - plot.left, first, step, count)));
  const index = touched !== null && touched < count ? touched : null;
  const anchor = first + (index ?? 0) * step;
  const isRight = anchor > plot.width / 2;
  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <View style={StyleSheet.absoluteFill} collapsable={false}>
        {index !== null && (
          <View pointerEvents="none" style={{ position: 'absolute', left: plot.left, top: plot.top, width: plot.width, height: plot.height }}>
            <Svg width={2} height={plot.height} style={{ position: 'absolute', left: anchor - 1 }}>
              <Line x1={1} x2={1} y1={0} y2={plot.height} stroke="#AAAAAA" strokeDasharray={[3, 3]} />
            </Svg>
            {/* The empty view gives way where the box would leave the plot. */}
            <View style={{ flexDirection: isRight ? 'row-reverse' : 'row', paddingTop: 4 }}>
              <View style={{ width: (isRight ? plot.width - anchor : anchor) + 8, flexShrink: 1 }} />
              <ReadoutBox {...describe(index)} />
            </View>
          </View>
        )}
      </View>
    </GestureDetector>
  );
}
