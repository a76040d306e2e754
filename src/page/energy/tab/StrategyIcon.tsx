/*
 * Draws a round blue badge with a light bolt, scaled from a 28-unit box to the wanted size and
 * hidden from screen readers.
 */
import { useId } from 'react';
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from 'react-native-svg';

/** The mark of whatever strategy runs. */
export function StrategyIcon({ size = 24 }: { size?: number }) {
  // Gradients are found by id, so two icons on one screen need different ids; the bolt's gradient
  // adds a suffix.
  const id = useId();
  return (
    <Svg width={size} height={size} viewBox="0 0 28 28" aria-hidden>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0.214" stopColor="#548DF4" />
          <Stop offset="1" stopColor="#C7F9FF" />
        </LinearGradient>
        <LinearGradient id={`${id}bolt`} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#FEFDFD" />
          <Stop offset="1" stopColor="#B0D9FE" />
        </LinearGradient>
      </Defs>
      <Circle cx={14} cy={14} r={12} fill={`url(#${id})`} stroke="#88BCF0" />
      <Path d="M15.5 6 L9 15.2 H13.2 L12 22 L19 12.4 H14.6 Z" fill={`url(#${id}bolt)`} />
    </Svg>
  );
}
