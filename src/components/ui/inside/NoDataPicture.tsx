import Svg, { Ellipse, G, Path, Rect } from 'react-native-svg';

/** An open, empty box: there is nothing to show here. */
export function NoDataPicture({ size = 140 }: { size?: number }) {
  return (
    <Svg width={size} height={size} viewBox="0 0 180 180" aria-hidden>
      <Ellipse cx="90" cy="146" rx="58" ry="8" fill="#000000" opacity={0.25} />
      <G>
        <Path d="M42 84 L90 66 L138 84 L90 102 Z" fill="#3A4250" />
        <Path d="M42 84 L90 102 V146 L42 126 Z" fill="#2B323E" />
        <Path d="M138 84 L90 102 V146 L138 126 Z" fill="#343C4A" />
        <Path d="M42 84 L28 70 L76 53 L90 66 Z" fill="#465062" />
        <Path d="M138 84 L152 70 L104 53 L90 66 Z" fill="#4E596D" />
      </G>
      <Rect x="86" y="26" width="8" height="16" rx="4" fill="#5B6880" />
      <Rect x="58" y="34" width="7" height="12" rx="3.5" fill="#5B6880" opacity={0.6} />
      <Rect x="115" y="34" width="7" height="12" rx="3.5" fill="#5B6880" opacity={0.6} />
    </Svg>
  );
}
