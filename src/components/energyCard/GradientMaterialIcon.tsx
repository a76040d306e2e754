/*
 * Draws one path from a 24 by 24 grid, looked up by name, with a vertical gradient from near white
 * down to light blue.
 */
import { useId } from 'react';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import type { IconName } from '@/components/ui/Icon';
import paths from '@/components/ui/iconPaths.json';

/** A pictogram in the pale blue of the energy cards. */
export function GradientMaterialIcon({ name, size = 20 }: { name: IconName; size?: number }) {
  // Ids count for the whole page on the web, so each icon needs its own to find its gradient.
  const id = useId();
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" style={{ flexShrink: 0 }} aria-hidden>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#FEFDFD" />
          <Stop offset="1" stopColor="#B0D9FE" />
        </LinearGradient>
      </Defs>
      <Path d={paths[name]} fill={`url(#${id})`} />
    </Svg>
  );
}
