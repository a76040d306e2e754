/*
 * Draws a switch as a small SVG: one unbroken bar between two dots when closed, or a short stub
 * above a lever leaning left from the lower dot when open.
 */
import Svg, { Circle, Path } from 'react-native-svg';
import type { ContactState } from '@/models/panel/panel';

/**
 * Exported so that a legend's text can match its symbol.
 */
export const symbolColors = { open: '#F82424', closed: '#24F83D' } as const;

/** A switch in an upright line, in the signs of a circuit diagram. */
export function ContactSymbol({ state, width, height }: { state: Exclude<ContactState, 'unknown'>; width: number; height: number }) {
  const color = symbolColors[state];
  return (
    <Svg width={width} height={height} viewBox="0 0 30 32.5" aria-hidden>
      <Path d={state === 'closed' ? 'M15 5 V27.5' : 'M15 5 V9 M15 27.5 L5 10'} stroke={color} strokeWidth={2.5} strokeLinecap="round" />
      <Circle cx={15} cy={6} r={3} fill={color} />
      <Circle cx={15} cy={26.5} r={3} fill={color} />
    </Svg>
  );
}
