import Svg, { Path } from 'react-native-svg';
import { colors } from '@/lib/colors';
import paths from './iconPaths.json';

export type IconName = keyof typeof paths;

/** The pictogram that the service names, as far as the app has it. */
export const toIconName = (name: unknown, otherwise: IconName): IconName => (Object.hasOwn(paths, String(name)) ? (name as IconName) : otherwise);

/** One of the app's pictograms, drawn on a 24-unit square. */
export function Icon({ name, size = 24, color = colors.text }: { name: IconName; size?: number; color?: string }) {
  return (
    // Browsers would paint a drawn ground over a pictogram that has no position of its own.
    <Svg width={size} height={size} viewBox="0 0 24 24" style={{ position: 'relative', flexShrink: 0 }} aria-hidden>
      <Path d={paths[name]} fill={color} />
    </Svg>
  );
}
