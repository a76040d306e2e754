/*
 * Draws an energy flow diagram: source bands on the left, sink bands on the right and ribbons
 * between them. Raw rows are read into flows and laid out for the given height, both memoized, and
 * the frame then supplies the width at which the layout is drawn. The vertical layout therefore
 * never depends on the width; only the ribbon span and the label arrangement do. A tap looks up
 * the ribbon under the finger, and that ribbon is the only state, shown as a small value box on
 * top.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Svg, { G, Path, Rect, Text } from 'react-native-svg';
import { useTheme } from '@tamagui/core';
import { ChartFrame } from './ChartFrame';
import { estimateTextWidth } from './labels';
import {
  distributeLabelYs,
  findRibbon,
  getSankeyLayout,
  readFlows,
  RIBBON_START,
  toRibbonPath,
  type Band,
  type Ribbon,
  type SankeyFlowRow,
} from './sankeyLayout';
import { formatTwoDecimals } from './scale';
import { useStable } from './useStable';
import { fontFamily } from '../ui/fontFamily';

export { toNumber, type SankeyFlowRow } from './sankeyLayout';

/**
 * Translation keys by flow type. A type that is missing here is shown by its raw key, so an
 * unexpected one still gets a label.
 */
const names: Record<string, string> = {
  0: 'stats.sankey.load',
  1: 'stats.sankey.pvGeneration',
  2: 'stats.sankey.storageCharge',
  3: 'stats.sankey.storageDischarge',
  4: 'stats.sankey.gridPurchase',
  5: 'stats.sankey.gridSell',
};
/**
 * Ribbons take the colour of their source, so the sink colours reach only the bands on the right.
 */
const sourceColors: Record<string, string> = { 1: '#f59e0b', 3: '#22c55e', 4: '#60a5fa' };
const sinkColors: Record<string, string> = { 0: '#f59e0b', 2: '#A855F7', 5: '#f59e0b' };
const OTHER_BAND = '#4b5563';
const OTHER_RIBBON = '#3b82f6';

const BAND_WIDTH = 10;
const LABEL_SIZE = 12;
const LABEL_LINE = 16;
/** Sets two-line labels apart from each other. */
const LABEL_AIR = 4;

/**
 * Shared by the labels, the width estimate and the value box, so that the estimate measures the
 * same text that is drawn.
 */
const formatEnergy = (value: number) => `${formatTwoDecimals(value)} kWh`;

type Props = { data: readonly SankeyFlowRow[]; height?: number; forceLoading?: boolean };

/** Where the energy came from, and where it went. */
export default function Sankey({ data, height = 220, forceLoading = false }: Props) {
  const { t } = useTranslation();
  const rows = useStable(data);
  // Both memos hang on the identity of `rows`: as long as it stays the same object, the ribbons
  // stay the same objects too, which the pressed ribbon relies on.
  const flows = useMemo(() => readFlows(rows), [rows]);
  const layout = useMemo(() => getSankeyLayout(flows, height), [flows, height]);
  const getName = (key: string) => (names[key] ? t(names[key]) : key);
  return (
    <ChartFrame
      height={height}
      label={[...layout.sources, ...layout.sinks].map(({ key, total }) => `${getName(key)} ${formatEnergy(total)}`).join(', ')}
      source={data}
      isEmpty={layout.ribbons.length === 0}
      isSurelyEmpty={flows.length > 0 && flows.every(({ value }) => value === 0)}
      isLoading={forceLoading}
    >
      {(width) => <Drawing key={width} width={width} height={height} {...layout} getName={getName} />}
    </ChartFrame>
  );
}

type DrawingProps = { width: number; height: number; sources: Band[]; sinks: Band[]; ribbons: Ribbon[]; getName: (key: string) => string };

function Drawing({ width, height, sources, sinks, ribbons, getName }: DrawingProps) {
  const theme = useTheme();
  const [pressed, setPressed] = useState<Ribbon | null>(null);
  // The ribbon is compared by identity. After a new layout the old object is no longer in the
  // list, so its outdated value disappears without an effect that resets the state.
  const shown = pressed && ribbons.includes(pressed) ? pressed : null;
  // What remains after an equal margin on both sides; a width below both margins gives 0 instead
  // of a negative span.
  const span = Math.max(0, width - 2 * RIBBON_START);
  // The callback must run on the JS thread, since it calls ordinary functions and sets React
  // state.
  const press = Gesture.Tap()
    .runOnJS(true)
    .onBegin((touch) => {
      // A touch that hits no ribbon leaves the last value showing.
      const ribbon = findRibbon(ribbons, touch, span);
      if (ribbon) setPressed(ribbon);
    });

  const longest = (bands: readonly Band[]) =>
    Math.max(...bands.map(({ key, total }) => estimateTextWidth(`${getName(key)} ${formatEnergy(total)}`, LABEL_SIZE)));
  /** Side by side the labels would run into each other: the values go below the names. */
  const isNarrow = longest(sources) + longest(sinks) > span - 16;
  // Label positions come from the band middles and are then spread, so that small neighbouring
  // bands do not stack their texts. `ys` keeps the order of `bands`, which lets the lines below
  // look it up by index.
  const drawLabels = (bands: readonly Band[], x: number, textAnchor: 'start' | 'end') => {
    const lineCount = isNarrow ? 2 : 1;
    // With two lines the first baseline moves up by 8, half a line, so that the pair stays centred
    // on its band.
    const middles = bands.map((band) => band.top + band.height / 2 - (lineCount - 1) * (LABEL_LINE / 2));
    // The lower limit leaves room for the second line. At a height of 220, single lines lie
    // between 32 and 198 at least 16 apart, and double lines between 32 and 182 at least 36 apart.
    const ys = distributeLabelYs(middles, 32, height - 22 - (lineCount - 1) * LABEL_LINE, LABEL_LINE * lineCount + (lineCount - 1) * LABEL_AIR);
    const common = { x, textAnchor, fontFamily: fontFamily.regular, fontSize: LABEL_SIZE };
    return bands.flatMap(({ key, total }, index) => {
      const lines = isNarrow ? [getName(key), formatEnergy(total)] : [`${getName(key)} ${formatEnergy(total)}`];
      return lines.map((line, row) => (
        <G key={`${key} ${row}`}>
          {/* A halo keeps the text readable where ribbons cross below it. */}
          <Text
            {...common}
            y={ys[index]! + row * LABEL_LINE}
            stroke={theme.systemBackground.get()}
            strokeWidth={3}
            strokeLinejoin="round"
            opacity={0.45}
            aria-hidden
          >
            {line}
          </Text>
          <Text {...common} y={ys[index]! + row * LABEL_LINE} fill={theme.label.get()}>
            {line}
          </Text>
        </G>
      ));
    });
  };

  return (
    <GestureDetector gesture={press} touchAction="pan-y">
      <View style={StyleSheet.absoluteFill} collapsable={false}>
        <Svg width={width} height={height}>
          {ribbons.map((ribbon, index) => (
            <Path key={index} d={toRibbonPath(ribbon, span)} fill={sourceColors[ribbon.source] ?? OTHER_RIBBON} opacity={0.75} />
          ))}
          {sources.map(({ key, top, height: size }) => (
            <Rect key={key} x={RIBBON_START - BAND_WIDTH} y={top} width={BAND_WIDTH} height={Math.max(1, size)} fill={sourceColors[key] ?? OTHER_BAND} />
          ))}
          {sinks.map(({ key, top, height: size }) => (
            <Rect key={key} x={RIBBON_START + span} y={top} width={BAND_WIDTH} height={size} fill={sinkColors[key] ?? OTHER_BAND} />
          ))}
          {drawLabels(sources, RIBBON_START + 4, 'start')}
          {drawLabels(sinks, RIBBON_START + span - 4, 'end')}
          {shown && <Value ribbon={shown} x={RIBBON_START + 0.45 * span} />}
        </Svg>
      </View>
    </GestureDetector>
  );
}

function Value({ ribbon, x }: { ribbon: Ribbon; x: number }) {
  // Centres on the thinner end of the ribbon, measured from its top at the source: ends of 34.2
  // and 37.2 starting at 122.6 give 139.7. The minimum of 2 keeps a hairline ribbon from pulling
  // the text to its very edge.
  const y = ribbon.sourceTop + Math.max(2, Math.min(ribbon.sourceHeight, ribbon.sinkHeight)) / 2;
  return (
    <G>
      <Rect x={x - 42} y={y - 15} width={84} height={22} rx={6} fill="#000000" fillOpacity={0.6} />
      <Text x={x} y={y} fontFamily={fontFamily.regular} fontSize={LABEL_SIZE} fill="#FFFFFF" textAnchor="middle">
        {formatEnergy(ribbon.value)}
      </Text>
    </G>
  );
}
