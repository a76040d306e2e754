/*
 * Draws a battery as an SVG with four stacked cells, as many of them lit from the bottom as the
 * level says. Lit cells share one colour, chosen by the level, and get a second rectangle of light
 * and shade on top.
 */
import { useId } from 'react';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

/** From empty to full. */
const fills = ['#7C899A', '#F87171', '#FBBF24', '#4ADE80', '#22C55E'];

/** A battery and how full it is, in four cells. */
export function BatteryLevelPicture({ level, size }: { level: number; size: number }) {
  // Gradient ids count for a whole web page, so each picture needs its own prefix.
  const id = useId();
  return (
    <Svg width={(size * 120) / 132} height={size} viewBox="0 0 120 132" aria-hidden>
      <Defs>
        <LinearGradient id={`${id}shell`} x1="0" y1="0" x2="0.4" y2="1">
          <Stop offset="0" stopColor="#F6F9FC" />
          <Stop offset="1" stopColor="#B7C3D1" />
        </LinearGradient>
        <LinearGradient id={`${id}cell`} x1="0" y1="0" x2="1" y2="0">
          <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0.25} />
          <Stop offset="0.4" stopColor="#FFFFFF" stopOpacity={0} />
          <Stop offset="1" stopColor="#000000" stopOpacity={0.2} />
        </LinearGradient>
      </Defs>
      <Rect x="46" y="2" width="28" height="12" rx="4" fill="#94A2B4" />
      <Rect x="26" y="10" width="68" height="118" rx="14" fill={`url(#${id}shell)`} />
      <Rect x="34" y="18" width="52" height="102" rx="8" fill="#16202C" />
      {[0, 1, 2, 3].map((cell) => {
        // Cell 0 is the lowest, at y 95, and cell 3 the highest, at 23; each is 20 high with 4
        // between. Level 3 lights cells 0 to 2 in fills[3].
        const place = { x: 39, y: 95 - 24 * cell, width: 42, height: 20, rx: 4 };
        return cell < level ? (
          [<Rect key={cell} {...place} fill={fills[level]} />, <Rect key={`${cell}light`} {...place} fill={`url(#${id}cell)`} />]
        ) : (
          <Rect key={cell} {...place} fill="#FFFFFF" opacity={0.07} />
        );
      })}
    </Svg>
  );
}
