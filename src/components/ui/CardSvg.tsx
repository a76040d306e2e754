import { useId, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

export const CARD_RADIUS = 16;

type Side = number | '100%';
type Props = { width?: Side; height?: Side; rx?: number; fillColor?: string; fillOpacity?: number };

/** The glass ground of a card, with a highlight along its upper edge. */
export function CardSvg({ width = '100%', height = '100%', rx = CARD_RADIUS, fillColor = '#FFFFFF', fillOpacity = 0.04 }: Props) {
  const id = useId();
  const [size, setSize] = useState({ width: 0, height: 0 });
  const isMeasured = size.width > 1 && size.height > 1;
  return (
    <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill} onLayout={({ nativeEvent: { layout } }) => setSize(layout)}>
      <Svg width={width === '100%' && isMeasured ? size.width : width} height={height === '100%' && isMeasured ? size.height : height}>
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0.168} />
            <Stop offset="1" stopColor="#000000" stopOpacity={0} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" rx={rx} fill={fillColor} fillOpacity={fillOpacity} />
        {isMeasured && (
          <Rect
            x={0.5}
            y={0.5}
            width={size.width - 1}
            height={size.height - 1}
            rx={Math.max(0, rx - 0.5)}
            fill="none"
            stroke={`url(#${id})`}
            strokeWidth={1}
            strokeLinejoin="round"
          />
        )}
      </Svg>
    </View>
  );
}
