/*
 * Draws a fixed vector picture that takes no props, so memo keeps it from rendering again with its
 * parent.
 */
import { memo } from 'react';
import Svg, { Path, Rect } from 'react-native-svg';

/** A small house with panels on its roof; the same for every site. */
export const SitePicture = memo(function HousePicture() {
  // Later shapes cover earlier ones, so the order matters. The view box equals the size, which
  // makes one drawing unit one layout unit.
  return (
    <Svg width={56} height={48} viewBox="0 0 56 48" aria-hidden>
      <Rect x={2} y={43} width={52} height={3} rx={1.5} fill="#1E2629" />
      <Rect x={8} y={22} width={40} height={22} fill="#DDE4EC" />
      <Rect x={8} y={22} width={40} height={3} fill="#B4C0CE" />
      <Path d="M3 22 L13 6 H43 L53 22 Z" fill="#5C6B7E" />
      <Path d="M13 9 h7 l-4 10 h-9 Z M22 9 h7 l-1 10 h-9 Z M31 9 h7 l2 10 h-9 Z" fill="#1C4B82" stroke="#7FB2E5" strokeWidth={0.7} />
      <Rect x={13} y={29} width={9} height={8} rx={1} fill="#FFD98A" />
      <Rect x={35} y={29} width={8} height={8} rx={1} fill="#FFD98A" />
      <Rect x={25} y={29} width={7} height={15} rx={1} fill="#8A6D55" />
    </Svg>
  );
});
