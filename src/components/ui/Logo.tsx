import { useId } from 'react';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';

/** The shield with its spark. */
export function Logo({ size = 56 }: { size?: number }) {
  const id = useId();
  return (
    <Svg width={size} height={size} viewBox="0 0 56 56" aria-hidden>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#5AC8FA" />
          <Stop offset="1" stopColor="#0A64E0" />
        </LinearGradient>
      </Defs>
      <Path d="M28 3 L49 10 V27 C49 40 40 49 28 53 C16 49 7 40 7 27 V10 Z" fill={`url(#${id})`} />
      <Path d="M31 12 L18 31 H26 L24 44 L38 24 H29.5 Z" fill="#FFFFFF" />
    </Svg>
  );
}
