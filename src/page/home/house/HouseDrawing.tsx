import { memo, useId } from 'react';
import { Circle, Defs, Ellipse, G, LinearGradient, Path, RadialGradient, Rect, Stop } from 'react-native-svg';

const looks = {
  day: {
    wall: '#DDE4EC',
    wallShade: '#C3CDD9',
    roof: '#5C6B7E',
    roofEdge: '#7D8DA2',
    glass: '#9CC7E8',
    glassEdge: '#6E8AA3',
    door: '#8A6D55',
    ground: '#3E4A45',
    glow: 0,
  },
  night: {
    wall: '#3C4656',
    wallShade: '#323B49',
    roof: '#262E3A',
    roofEdge: '#3F4C5F',
    glass: '#FFD98A',
    glassEdge: '#A98A4E',
    door: '#2A2320',
    ground: '#1E2629',
    glow: 1,
  },
};

const PANEL_COLUMNS = 5;

/** A panel row on the slope of the roof. */
function Panels({ row, color, line }: { row: number; color: string; line: string }) {
  const y = 166 + row * 20;
  const shift = -row * 12;
  return Array.from({ length: PANEL_COLUMNS }, (_, column) => {
    const x = 104 + shift + column * 30;
    return <Path key={column} d={`M${x} ${y} h26 l-10 17 h-26 Z`} fill={color} stroke={line} strokeWidth={1} />;
  });
}

function Window({ x, y, width, height, fill, edge }: { x: number; y: number; width: number; height: number; fill: string; edge: string }) {
  return (
    <G>
      <Rect x={x} y={y} width={width} height={height} rx={2} fill={fill} stroke={edge} strokeWidth={2} />
      <Path d={`M${x + width / 2} ${y} v${height}`} stroke={edge} strokeWidth={1.5} />
    </G>
  );
}

/** The house by day or by night, with its panels. */
export const HouseDrawing = memo(function HouseDrawing({ isDaytime }: { isDaytime: boolean }) {
  const id = useId();
  const look = isDaytime ? looks.day : looks.night;
  return (
    <G>
      <Defs>
        <RadialGradient id={`${id}sky`} cx="0.5" cy="0.45" r="0.55">
          <Stop offset="0" stopColor={isDaytime ? '#6FA8D6' : '#2F4A73'} stopOpacity={isDaytime ? 0.42 : 0.5} />
          <Stop offset="1" stopColor="#6FA8D6" stopOpacity={0} />
        </RadialGradient>
        <LinearGradient id={`${id}wall`} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={look.wall} />
          <Stop offset="1" stopColor={look.wallShade} />
        </LinearGradient>
        <LinearGradient id={`${id}panel`} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor={isDaytime ? '#2C5F9E' : '#16273F'} />
          <Stop offset="1" stopColor={isDaytime ? '#12355F' : '#0E1A2B'} />
        </LinearGradient>
      </Defs>
      <Ellipse cx="188" cy="230" rx="210" ry="170" fill={`url(#${id}sky)`} />
      {isDaytime ? <Circle cx="46" cy="132" r="15" fill="#FFD56B" /> : <Path d="M52 118 a16 16 0 1 0 12 24 a13 13 0 0 1 -12 -24 Z" fill="#D9E4F7" />}
      <Ellipse cx="188" cy="342" rx="186" ry="14" fill={look.ground} />
      <Rect x="40" y="206" width="262" height="134" fill={`url(#${id}wall)`} />
      <Path d="M22 212 L74 152 H300 L318 212 Z" fill={look.roof} />
      <Path d="M22 212 H318 V218 H22 Z" fill={look.roofEdge} />
      <Panels row={0} color={`url(#${id}panel)`} line="#7FB2E5" />
      <Panels row={1} color={`url(#${id}panel)`} line="#7FB2E5" />
      <Window x={58} y={240} width={54} height={40} fill={look.glass} edge={look.glassEdge} />
      <Window x={126} y={240} width={30} height={40} fill={look.glass} edge={look.glassEdge} />
      <Rect x="163" y="268" width="32" height="72" rx="2" fill={look.door} />
      <Circle cx="189" cy="306" r="2" fill="#E8D7B0" />
      <Rect x="58" y="298" width="98" height="42" rx="2" fill={look.wallShade} />
      <Path d="M58 312 H156 M58 326 H156" stroke={look.wall} strokeWidth={1.5} />
      {look.glow ? <Ellipse cx="85" cy="292" rx="46" ry="10" fill="#FFD98A" opacity={0.16} /> : null}
    </G>
  );
});
