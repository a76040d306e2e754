import { useId } from 'react';
import Svg, { Defs, Ellipse, LinearGradient, Path, RadialGradient, Stop } from 'react-native-svg';

const OUTLINE = 'M164.5 62C196 88 238 101 284 103V226C284 301 232 350 164.5 382C97 350 45 301 45 226V103C91 101 133 88 164.5 62Z';
const INNER = 'M164.5 88C194 109 228 121 262 124V226C262 287 220 328 164.5 356C109 328 67 287 67 226V124C101 121 135 109 164.5 88Z';
const RIGHT_HALF = 'M164.5 88C194 109 228 121 262 124V226C262 287 220 328 164.5 356Z';
const CHECK = 'M118 222L151 255L214 188';
const WARNING = 'M164.5 168V234M164.5 266V267';
const DASH = 'M128 222H201';

const looks = {
  normal: { light: '#5CF2CB', main: '#11B98C', deep: '#07352F', mark: CHECK },
  alarm: { light: '#FFE0A0', main: '#D9952A', deep: '#3F2A0B', mark: WARNING },
  unknown: { light: '#C7CFD8', main: '#77828E', deep: '#262D35', mark: DASH },
};

/** The shield over the home: whole, calling for attention, or grey while nobody knows. */
export function ShieldPicture({ look, width, height }: { look: keyof typeof looks; width: number; height: number }) {
  const id = useId();
  const { light, main, deep, mark } = looks[look];
  return (
    <Svg width={width} height={height} viewBox="-27 -36 383 511" aria-hidden>
      <Defs>
        <RadialGradient id={`${id}glow`} cx="0.5" cy="0.5" r="0.5">
          <Stop offset="0" stopColor={main} stopOpacity={0.4} />
          <Stop offset="1" stopColor={main} stopOpacity={0} />
        </RadialGradient>
        <LinearGradient id={`${id}rim`} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor={light} />
          <Stop offset="0.55" stopColor={main} />
          <Stop offset="1" stopColor={deep} />
        </LinearGradient>
        <LinearGradient id={`${id}face`} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={main} stopOpacity={0.9} />
          <Stop offset="1" stopColor={deep} />
        </LinearGradient>
      </Defs>
      <Ellipse cx={164.5} cy={222} rx={190} ry={230} fill={`url(#${id}glow)`} />
      <Path d={OUTLINE} fill={deep} fillOpacity={0.85} stroke={`url(#${id}rim)`} strokeWidth={3} strokeLinejoin="round" />
      <Path d={INNER} fill={`url(#${id}face)`} />
      <Path d={RIGHT_HALF} fill="#000000" fillOpacity={0.14} />
      <Path d={mark} stroke="#FFFFFF" strokeWidth={17} strokeLinecap="round" strokeLinejoin="round" fill="none" />
    </Svg>
  );
}
