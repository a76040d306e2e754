/*
 * Draws a round button of three nested rings with two waves behind them. A press sets one progress
 * value from 0 to 1 for each ring and wave, and the animated styles turn these into colour,
 * opacity and scale. The delays are derived from shared constants so that the rings go dark at the
 * moment the second wave has run out. The animation does not hold up the press handler, which is
 * called at once.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Touchable } from '@/components/ui/Touchable';

const SIZE = 118;
/** From the outside in. */
const rings = [
  { size: SIZE, dark: '#0c1018', lit: '#073c75' },
  { size: 100, dark: '#222b3a', lit: '#075faf' },
  { size: 82, dark: '#3d354d', lit: '#0085ff' },
] as const;

const RING_MS = 220;
const RING_STEP_MS = 60;
/** All rings are lit, and the waves begin. */
const LIT_MS = 2 * RING_STEP_MS + RING_MS;
const WAVE_MS = 860;
const WAVE_STEP_MS = 115;
const FADE_MS = 180;

/**
 * A jump to 0 without duration opens each sequence, so that a press during a running animation
 * starts again from dark instead of from the value reached.
 */
const start = () => withTiming(0, { duration: 0 });
const rise = (duration: number) => withTiming(1, { duration, easing: Easing.out(Easing.cubic) });

type Props = { icon?: IconName; /** Its name for the accessibility services. */ label?: string; onPress?: () => void };

/** A round button whose rings light up from the middle when it is pressed, and send two waves out. */
export function PowerButton({ icon = 'power', label, onPress }: Props) {
  const { t } = useTranslation('smartHome');
  const lights = [useSharedValue(0), useSharedValue(0), useSharedValue(0)] as const;
  const waves = [useSharedValue(0), useSharedValue(0)] as const;

  function press() {
    lights.forEach((light, index) => {
      // The rings are stored from the outside in but light up from the middle: the delays are 120,
      // 60 and 0 ms.
      const delay = (lights.length - 1 - index) * RING_STEP_MS;
      // Fills the time up to a common end. The outer ring waits 120, rises for 220 and rests 975;
      // the inner one waits 0, rises for 220 and rests 1095. Both begin to fade at 1315 ms, when
      // the second wave ends: 340 + 115 + 860.
      const rest = LIT_MS - delay - RING_MS + WAVE_STEP_MS + WAVE_MS;
      const fade = withTiming(0, { duration: FADE_MS, easing: Easing.out(Easing.quad) });
      light.value = withSequence(start(), withDelay(delay, rise(RING_MS)), withDelay(rest, fade));
    });
    waves.forEach((wave, index) => {
      wave.value = withSequence(start(), withDelay(LIT_MS + index * WAVE_STEP_MS, rise(WAVE_MS)));
    });
    onPress?.();
  }

  return (
    <Touchable label={label ?? t('开关')} onPress={press} style={{ width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' }}>
      <Wave progress={waves[0]} scale={2.38} />
      <Wave progress={waves[1]} scale={2.6} />
      {rings.map((ring, index) => (
        <Ring key={ring.size} {...ring} light={lights[index]!} />
      ))}
      <Icon name={icon} size={36} />
    </Touchable>
  );
}

function Ring({ size, dark, lit, light }: (typeof rings)[number] & { light: SharedValue<number> }) {
  const colour = useAnimatedStyle(() => {
    const now = interpolateColor(light.value, [0, 1], [dark, lit]);
    return { backgroundColor: now, borderColor: now };
  });
  // Centres the ring in the button: 0, 9 and 18 for the sizes 118, 100 and 82.
  const edge = (SIZE - size) / 2;
  return <Animated.View style={[{ position: 'absolute', left: edge, top: edge, width: size, height: size, borderRadius: size / 2, borderWidth: 1 }, colour]} />;
}

function Wave({ progress, scale }: { progress: SharedValue<number>; scale: number }) {
  // The opacity is 0 at both ends, so a wave is invisible before the first press and also
  // afterwards, when its progress stays at 1.
  const spread = useAnimatedStyle(() => ({
    opacity: interpolate(progress.value, [0, 0.16, 0.58, 1], [0, 0.42, 0.14, 0]),
    transform: [{ scale: interpolate(progress.value, [0, 1], [1, scale]) }],
  }));
  // The waves grow beyond the button, so they must not catch touches.
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill}>
      <Animated.View style={[styles.wave, spread]} />
    </View>
  );
}

const styles = StyleSheet.create({
  wave: { width: SIZE, height: SIZE, borderRadius: SIZE / 2, backgroundColor: 'rgba(0, 133, 255, 0.34)', boxShadow: '0 0 32px rgba(0, 133, 255, 0.34)' },
});
