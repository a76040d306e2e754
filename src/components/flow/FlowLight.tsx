import { createContext, useContext, useEffect, type ReactNode } from 'react';
import Animated, { useAnimatedProps, useFrameCallback, useSharedValue, type SharedValue } from 'react-native-reanimated';
import { Path } from 'react-native-svg';
import { CAPSULE_STROKES, getDashOffsets, type FlowPath } from './flowPath';

const AnimatedPath = Animated.createAnimatedComponent(Path);

export type FlowLightProps = {
  path: FlowPath;
  color: string;
  width: number;
  /** How long the light is, in units of the drawing. */
  light: number;
  /** Milliseconds of one pass. */
  period: number;
  direction: 'forward' | 'reverse';
};

const Clock = createContext<SharedValue<number> | null>(null);

/** One clock moves all lights of a drawing; it stands still while nobody can see them. */
export function FlowClock({ running, children }: { running: boolean; children: ReactNode }) {
  const elapsed = useSharedValue(0);
  const callback = useFrameCallback(({ timeSincePreviousFrame }) => {
    elapsed.value += timeSincePreviousFrame ?? 0;
  }, false);
  useEffect(() => {
    callback.setActive(running);
    return () => callback.setActive(false);
  }, [callback, running]);
  return <Clock.Provider value={elapsed}>{children}</Clock.Provider>;
}

type StrokeProps = FlowLightProps & { share: number; opacity: number; origin: SharedValue<number> };

function Stroke({ path, color, width, light, period, direction, share, opacity, origin }: StrokeProps) {
  const elapsed = useContext(Clock);
  const length = light * share;
  const [from, to] = getDashOffsets(path.length, light, length, direction === 'forward');
  const animatedProps = useAnimatedProps(() => {
    const passed = Math.max(0, (elapsed?.value ?? 0) - origin.value);
    return { strokeDashoffset: from + ((to - from) * (passed % period)) / period };
  });
  return (
    <AnimatedPath
      d={path.d}
      fill="none"
      stroke={color}
      strokeOpacity={opacity}
      strokeWidth={width}
      strokeLinecap="round"
      strokeDasharray={[length, path.length + 2 * light]}
      animatedProps={animatedProps}
    />
  );
}

/** A light that runs along a line for as long as energy flows there. A new speed begins a new pass, so that it never jumps. */
export function FlowLight(props: FlowLightProps) {
  const elapsed = useContext(Clock);
  const origin = useSharedValue(0);
  useEffect(() => {
    origin.value = elapsed?.value ?? 0;
  }, [elapsed, origin, props.period]);
  return CAPSULE_STROKES.map((stroke) => <Stroke key={stroke.share} {...props} {...stroke} origin={origin} />);
}
