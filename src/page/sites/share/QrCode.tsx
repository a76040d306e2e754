import Svg, { Path } from 'react-native-svg';
import type { QrSquares } from '@/lib/qrCode';

/** Squares overlap by a hair, or light would shine through between them. */
const SQUARE = 'h1.03v1.03h-1.03z';

/** A QR code in black; it needs a white ground with a margin. */
export function QrCode({ squares, size }: { squares: QrSquares; size: number }) {
  const dark = squares.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}${SQUARE}` : '')));
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${squares.length} ${squares.length}`} aria-hidden>
      <Path d={dark.join('')} fill="#000" />
    </Svg>
  );
}
