/*
 * A slide switch that arms or disarms after a deliberate gesture. Drag, held Enter key and
 * accessibility action all end in `start`, which moves the knob to the other end and then calls
 * `run` on the React Native thread. `run` awaits the caller's promise, while `held` keeps the knob
 * at its new end until `armed` changes or the action fails. The shared value `offset` is the
 * knob's distance from the left, and `rest` is where it returns when nothing moves it.
 */
import { useEffect, useId, useRef, useState, type ReactElement } from 'react';
import { View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import Svg, { Circle, Defs, LinearGradient, Stop } from 'react-native-svg';
import { scheduleOnRN } from 'react-native-worklets';
import { colors } from '@/lib/colors';
import { protectionColors } from '@/models/security/alarmColors';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { getDragOffset, getRestOffset, getTravel, isCommitted, KNOB_INSET, KNOB_SIZE, type ArmAction } from './armSlide';

type Props = {
  armed: boolean;
  /** An action is running. */
  busy?: boolean;
  disabled?: boolean;
  armTitle: string;
  armHint: string;
  armedTitle: string;
  armedHint: string;
  /** Resolve to whether the action took effect; the knob then waits at its end until `armed` tells the new state. */
  onArm: () => Promise<boolean>;
  onDisarm: () => Promise<boolean>;
  /** Lets the page hold still under a moving finger. */
  onSlidingChange?: (isSliding: boolean) => void;
  leadingIcon?: ReactElement;
  knobIcon?: ReactElement;
  /** Replaces title and hint. */
  content?: ReactElement;
};

/**
 * The spring brings the knob back to rest; the short timing below takes it to the end once a slide
 * counts.
 */
const spring = { damping: 18, stiffness: 180, mass: 0.7 };
const commit = { duration: 160 };
/** A key must be held this long: a page is scrolled with single presses. */
const KEY_HOLD_MS = 900;

const knobPlace = {
  position: 'absolute',
  // The outline takes one point of the inset.
  left: KNOB_INSET - 1,
  top: 4,
  width: KNOB_SIZE,
  height: KNOB_SIZE,
  borderRadius: KNOB_SIZE / 2,
  alignItems: 'center',
  justifyContent: 'center',
} as const;

function KnobGradient() {
  // A gradient is referenced by id, so each control needs its own when several are on one page.
  const id = useId();
  return (
    <Svg width={KNOB_SIZE} height={KNOB_SIZE} style={{ position: 'absolute' }} aria-hidden>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor={protectionColors.safe} />
          <Stop offset="1" stopColor="#0A84D8" />
        </LinearGradient>
      </Defs>
      <Circle cx={KNOB_SIZE / 2} cy={KNOB_SIZE / 2} r={KNOB_SIZE / 2} fill={`url(#${id})`} />
    </Svg>
  );
}

/** Acts only when its knob is slid almost to the other end, so that nobody arms or opens a home by accident. */
export function SecurityArmControl({
  armed,
  busy = false,
  disabled = false,
  armTitle,
  armHint,
  armedTitle,
  armedHint,
  onArm,
  onDisarm,
  onSlidingChange,
  leadingIcon = <Icon name="shield-check" size={27} color={protectionColors.safe} />,
  knobIcon = <Icon name={armed ? 'check' : 'chevron-double-right'} size={30} color={armed ? colors.text : protectionColors.safe} />,
  content,
}: Props) {
  // The width is 0 until the first layout; `travel` and `rest` are derived again once it is known.
  const [trackWidth, setTrackWidth] = useState(0);
  const [isRunning, setRunning] = useState(false);
  /** The action whose end the knob has reached. */
  const [held, setHeld] = useState<ArmAction | null>(null);
  const offset = useSharedValue(0);
  const travel = getTravel(trackWidth);
  const rest = getRestOffset(armed, held, travel);
  // Somebody else may have brought that about while the knob was on its way.
  const hasFollowed = !held || armed === (held === 'arm');
  // All three ways to act check this one value, so a new condition belongs here. On success `held`
  // blocks further slides until `armed` agrees with it.
  const canSlide = !busy && !disabled && !isRunning && hasFollowed;
  // The words for disarmed appear as soon as a disarm is held, but those for armed wait until
  // `armed` is really true.
  const isShownArmed = armed && held !== 'disarm';
  const title = isShownArmed ? armedTitle : armTitle;
  const hint = isShownArmed ? armedHint : armHint;

  // Runs when the resting place changes: after layout, after a failed action, or when `armed`
  // changes from outside.
  useEffect(() => {
    offset.value = withSpring(rest, spring);
  }, [offset, rest]);

  // A ref and not state, because sliding changes nothing that is drawn here, and the cleanup on
  // unmount must see the current value and the latest callback.
  const sliding = useRef({ isSliding: false, tell: onSlidingChange });
  useEffect(() => {
    sliding.current.tell = onSlidingChange;
  }, [onSlidingChange]);
  const setSliding = (isSliding: boolean) => {
    // The caller hears of changes only, not of a repeated `false`.
    if (sliding.current.isSliding === isSliding) return;
    sliding.current.isSliding = isSliding;
    sliding.current.tell?.(isSliding);
  };
  // If the control unmounts in the middle of a slide, the page would otherwise stay locked.
  useEffect(() => {
    const state = sliding.current;
    return () => {
      if (state.isSliding) state.tell?.(false);
    };
  }, []);

  // Once the new state has arrived, whoever caused it, there is nothing left to wait for.
  useEffect(() => setHeld(null), [armed]);

  async function run(action: ArmAction) {
    setRunning(true);
    setHeld(action);
    // A rejected promise counts as an action without effect, so the knob goes back instead of
    // staying held.
    const hasTakenEffect = await (action === 'arm' ? onArm() : onDisarm()).catch(() => false);
    setRunning(false);
    // On success `held` stays on purpose: dropping it before `armed` follows would send the knob
    // back to the old end for a moment.
    if (!hasTakenEffect) setHeld(null);
  }

  /** The knob arrives before the action starts; a touch that stops it on its way takes the action back. */
  const start = (action: ArmAction) => {
    'worklet';
    // The callback receives `false` when the animation is cancelled, which the pan's `onBegin`
    // does on touch. `run` then isn't scheduled, and the action hasn't begun.
    offset.value = withTiming(action === 'arm' ? travel : 0, commit, (hasArrived) => {
      if (hasArrived) scheduleOnRN(run, action);
    });
  };

  const other = armed ? 'disarm' : 'arm';
  const pan = Gesture.Pan()
    .enabled(canSlide)
    .minDistance(0)
    .onBegin(() => {
      // With a minimum distance of 0 a mere touch gets here, so a finger can catch the knob while
      // it moves.
      cancelAnimation(offset);
      scheduleOnRN(setSliding, true);
    })
    .onUpdate(({ translationX }) => {
      offset.value = getDragOffset(armed, translationX, travel);
    })
    .onFinalize(({ translationX }, isReleased) => {
      // `onFinalize` also runs for a cancelled gesture, so the page is released in that case too.
      scheduleOnRN(setSliding, false);
      // A gesture that was cancelled sends the knob back even if it had come far enough.
      if (isReleased && isCommitted(armed, translationX, travel)) start(other);
      else offset.value = withSpring(rest, spring);
    });

  const keyTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const letGo = () => {
    // Once the timer has fired it is cleared, so letting go of the key late doesn't pull back a
    // knob that is already on its way.
    if (!keyTimer.current) return;
    clearTimeout(keyTimer.current);
    keyTimer.current = undefined;
    offset.value = withSpring(rest, spring);
  };
  // Without this a key held during unmount would still start the action.
  useEffect(() => () => clearTimeout(keyTimer.current), []);
  const keys = {
    onKeyDown: ({ key }: { key: string }) => {
      // A held key repeats its down event; the check for a running timer keeps repeats from
      // restarting the wait.
      if (key !== 'Enter' || !canSlide || keyTimer.current) return;
      // The knob creeps to the middle during the 900 ms to show progress, and `start` takes it the
      // rest of the way.
      offset.value = withTiming(travel / 2, { duration: KEY_HOLD_MS });
      keyTimer.current = setTimeout(() => {
        keyTimer.current = undefined;
        start(other);
      }, KEY_HOLD_MS);
    },
    onKeyUp: letGo,
    onBlur: letGo,
  };

  const knob = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));

  return (
    <View
      accessible
      accessibilityRole="adjustable"
      aria-label={[title, hint].filter(Boolean).join(', ')}
      aria-valuemin={0}
      aria-valuemax={1}
      aria-valuenow={isShownArmed ? 1 : 0}
      aria-valuetext={title || hint}
      aria-disabled={!canSlide}
      aria-busy={busy || isRunning}
      accessibilityActions={[{ name: 'activate', label: hint }]}
      onAccessibilityAction={() => canSlide && start(other)}
      tabIndex={0}
      {...keys}
      onLayout={({ nativeEvent }) => setTrackWidth(nativeEvent.layout.width)}
      style={{
        width: '91%',
        maxWidth: 360,
        height: 72,
        alignSelf: 'center',
        borderRadius: 36,
        borderWidth: 1,
        borderColor: 'rgba(25,215,161,0.42)',
        backgroundColor: 'rgba(8,47,41,0.88)',
        overflow: 'hidden',
        opacity: disabled ? 0.55 : 1,
      }}
    >
      {isShownArmed && <View style={[knobPlace, { backgroundColor: 'rgba(25,215,161,0.14)' }]}>{leadingIcon}</View>}
      <View
        pointerEvents="none"
        style={{
          position: 'absolute',
          top: 0,
          bottom: 0,
          left: KNOB_SIZE + 2 * KNOB_INSET + 4,
          right: isShownArmed ? KNOB_SIZE + 2 * KNOB_INSET + 4 : 20,
          justifyContent: 'center',
        }}
      >
        {content ?? (
          <>
            {title !== '' && (
              <Text strong numberOfLines={1}>
                {title}
              </Text>
            )}
            <Text kind="caption" color="#A6B4B1" numberOfLines={2}>
              {hint}
            </Text>
          </>
        )}
      </View>
      <GestureDetector gesture={pan} touchAction="none">
        <Animated.View style={[knobPlace, { backgroundColor: '#FFFFFF' }, knob]}>
          {armed && <KnobGradient />}
          {/* In its own box the icon stands above the gradient, also in browsers. */}
          <View>{busy ? <CupertinoActivityIndicator size={28} color={armed ? colors.text : protectionColors.safe} /> : knobIcon}</View>
        </Animated.View>
      </GestureDetector>
    </View>
  );
}
