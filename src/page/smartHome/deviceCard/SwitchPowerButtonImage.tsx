import Svg, { Circle, Path } from 'react-native-svg';

const looks = {
  on: { ground: '#0A84FF', rim: '#6DBBFF', sign: '#FFFFFF' },
  off: { ground: '#3A4350', rim: '#5D6979', sign: '#D5DDE7' },
  offline: { ground: '#262C35', rim: '#3B434F', sign: '#6B7685' },
} as const;

type Props = { state: keyof typeof looks; size: number; opacity?: number };

export function SwitchPowerButtonImage({ state, size, opacity = 1 }: Props) {
  const { ground, rim, sign } = looks[state];
  return (
    <Svg width={size} height={size} viewBox="0 0 28 28" opacity={opacity} pointerEvents="none" aria-hidden>
      {state === 'on' && <Circle cx={14} cy={14} r={14} fill={ground} opacity={0.35} />}
      <Circle cx={14} cy={14} r={12} fill={ground} stroke={rim} strokeWidth={1} />
      <Path d="M14 7.5 V13.5 M10.2 9.8 A6 6 0 1 0 17.8 9.8" fill="none" stroke={sign} strokeWidth={2} strokeLinecap="round" />
      {state === 'offline' && <Path d="M8 20 L20 8" stroke={sign} strokeWidth={2} strokeLinecap="round" />}
    </Svg>
  );
}
