/*
 * Draws a red triangle with a white exclamation mark in 24 by 24 units; the corners are curves in
 * the path itself, so the shape needs no stroke to look round.
 */
import Svg, { Circle, Path, Rect } from 'react-native-svg';

/** The mark of a device with an active alarm. */
export function RoundedAlertTriangle({ size = 24 }: { size?: number }) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" pointerEvents="none" aria-hidden>
      <Path
        d="M10.22 3.92 C11 2.58 13 2.58 13.78 3.92 L21.1 16.54 C21.88 17.88 20.9 19.55 19.34 19.55 H4.66 C3.1 19.55 2.12 17.88 2.9 16.54 Z"
        fill="#ff3434"
      />
      <Rect x={11.35} y={8} width={1.3} height={6.8} rx={0.65} fill="#FFFFFF" />
      <Circle cx={12} cy={16.8} r={0.85} fill="#FFFFFF" />
    </Svg>
  );
}
