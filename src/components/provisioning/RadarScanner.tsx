import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { cancelAnimation, Easing, useAnimatedStyle, useSharedValue, withRepeat, withTiming, type SharedValue } from 'react-native-reanimated';
import Svg, { Circle, Defs, Line, LinearGradient, Path, RadialGradient, Stop } from 'react-native-svg';
import { beamHitOpacity, BEAM_DEGREES, polarPoint, randomScanTargets, type ScanTarget } from './radar';

const SIZE = 230;
const CENTRE = SIZE / 2;
const RADIUS = 95;
const SLICES = 32;

const at = (degrees: number, distance: number) => {
  const { x, y } = polarPoint(degrees, distance);
  return `${x.toFixed(2)} ${y.toFixed(2)}`;
};
const wedge = (from: number, to: number) => `M ${CENTRE} ${CENTRE} L ${at(from, RADIUS)} A ${RADIUS} ${RADIUS} 0 0 1 ${at(to, RADIUS)} Z`;

const step = BEAM_DEGREES / SLICES;
/** The trail behind the edge, brightest at the edge. */
const slices = Array.from({ length: SLICES }, (_, index) => ({
  path: wedge(-(index + 1.35) * step, -index * step),
  opacity: 0.01 + 0.42 * (1 - index / SLICES) ** 2.7,
}));

/** A scope whose beam sweeps around while the app looks for devices. What lights up stands for nothing. */
export function RadarScanner({ rotationDurationMs = 4000 }: { rotationDurationMs?: number }) {
  const progress = useSharedValue(0);
  const [targets, setTargets] = useState(() => randomScanTargets());
  useEffect(() => {
    progress.value = 0;
    progress.value = withRepeat(withTiming(1, { duration: rotationDurationMs, easing: Easing.linear }), -1);
    const timer = setInterval(() => setTargets(randomScanTargets()), rotationDurationMs);
    return () => {
      clearInterval(timer);
      cancelAnimation(progress);
    };
  }, [progress, rotationDurationMs]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${progress.value * 360}deg` }] }));
  return (
    <View aria-hidden style={{ width: SIZE, height: SIZE }}>
      <Face />
      <Animated.View style={[StyleSheet.absoluteFill, turned]}>
        <Svg width={SIZE} height={SIZE}>
          {slices.map(({ path, opacity }) => (
            <Path key={path} d={path} fill="#3DF29B" fillOpacity={opacity} />
          ))}
          <Line x1={CENTRE} y1={CENTRE} x2={CENTRE} y2={CENTRE - RADIUS} stroke="#3DF29B" strokeOpacity={0.3} strokeWidth={6} />
          <Line x1={CENTRE} y1={CENTRE} x2={CENTRE} y2={CENTRE - RADIUS} stroke="#C9FFE2" strokeWidth={1.45} />
        </Svg>
      </Animated.View>
      {targets.map((target, place) => (
        <Blip key={place} target={target} place={place} count={targets.length} progress={progress} />
      ))}
    </View>
  );
}

function Face() {
  return (
    <Svg width={SIZE} height={SIZE} style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient id="radarBezel" x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#9AA3AE" />
          <Stop offset="1" stopColor="#000000" />
        </LinearGradient>
        <RadialGradient id="radarDisc">
          <Stop offset="0" stopColor="#0C3A26" />
          <Stop offset="1" stopColor="#020806" />
        </RadialGradient>
      </Defs>
      <Circle cx={CENTRE} cy={CENTRE} r={108} fill="url(#radarBezel)" />
      <Circle cx={CENTRE} cy={CENTRE} r={98} fill="#05080A" />
      <Circle cx={CENTRE} cy={CENTRE} r={RADIUS} fill="url(#radarDisc)" stroke="#3DF29B" strokeOpacity={0.25} strokeWidth={0.6} />
      {[24, 47, 70, 93].map((radius) => (
        <Circle key={radius} cx={CENTRE} cy={CENTRE} r={radius} fill="none" stroke="#3DF29B" strokeOpacity={0.22} strokeWidth={0.8} />
      ))}
      {[0, 45, 90, 135].map((degrees) => {
        const [from, to] = [polarPoint(degrees, RADIUS), polarPoint(degrees + 180, RADIUS)];
        return <Line key={degrees} x1={from.x} y1={from.y} x2={to.x} y2={to.y} stroke="#3DF29B" strokeOpacity={0.16} strokeWidth={0.8} />;
      })}
    </Svg>
  );
}

type BlipProps = { target: ScanTarget; place: number; count: number; progress: SharedValue<number> };

function Blip({ target: { cx, cy, coreR, polarDeg, maxOpacity }, place, count, progress }: BlipProps) {
  const lit = useAnimatedStyle(() => ({ opacity: beamHitOpacity(progress.value, polarDeg, maxOpacity, place, count) }));
  const halo = 3.4 * coreR;
  return (
    <Animated.View style={[{ position: 'absolute', left: cx - halo, top: cy - halo, width: 2 * halo, height: 2 * halo }, lit]}>
      <Svg width={2 * halo} height={2 * halo}>
        <Circle cx={halo} cy={halo} r={halo} fill="#3DF29B" fillOpacity={0.22} />
        <Circle cx={halo} cy={halo} r={1.9 * coreR} fill="#7CFFC0" fillOpacity={0.4} />
        <Circle cx={halo} cy={halo} r={coreR} fill="#E8FFF3" />
      </Svg>
    </Animated.View>
  );
}
