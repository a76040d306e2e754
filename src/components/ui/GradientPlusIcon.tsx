import { useId } from 'react';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';

/** The add sign in the headers of the tabs. */
export function GradientPlusIcon({ size = 26, strokeWidth = 2 }: { size?: number; strokeWidth?: number }) {
  const id = useId();
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <Defs>
        <LinearGradient id={id} x1="0" y1="4" x2="0" y2="20" gradientUnits="userSpaceOnUse">
          <Stop offset="0" stopColor="#FEFDFD" />
          <Stop offset="1" stopColor="#B0D9FE" />
        </LinearGradient>
      </Defs>
      <Path d="M12 5 V19.01 M5 12 H19.01" stroke={`url(#${id})`} strokeWidth={strokeWidth} strokeLinecap="round" fill="none" />
    </Svg>
  );
}
