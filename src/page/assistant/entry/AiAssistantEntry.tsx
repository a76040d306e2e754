/*
 * Floats a draggable button over the app that docks at a screen edge and slides half out of sight
 * when left alone. A phase kept in a ref decides what taps, drags, timers and animation ends may
 * do, while shared values carry the motion. A tap reveals or opens; a drag follows the finger,
 * springs to the nearest dock and then tells the parent the new position. Reveals and docks are
 * numbered, so the end of a superseded animation changes nothing. When the window, insets or dock
 * position change, `settle` puts the button right for its current phase.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { dropClicks } from '@/components/ui/dropClicks';
import { colors } from '@/lib/colors';
import {
  AI_ASSISTANT_DRAG_THRESHOLD,
  AI_ASSISTANT_ENTRY_RADIUS,
  AI_ASSISTANT_ENTRY_SIZE,
  clampAiAssistantPoint,
  getAiAssistantCollapsedOffset,
  getAiAssistantDockBounds,
  getAiAssistantDockPoint,
  getAiAssistantInteractionBuffer,
  getNearestAiAssistantDockPosition,
  type AiAssistantDockPosition,
  type Point,
} from './dock';
import { RobotPicture } from './RobotPicture';

const COLLAPSED_OPACITY = 0.58;
/**
 * Counted from the last entry into `expanded`, so a tap in full view starts it afresh.
 */
const AUTO_COLLAPSE_MS = 5000;
const REVEAL = { duration: 220 };
const DOCK = { stiffness: 512, damping: 35.3, mass: 1 };
const PRESS_IN = { stiffness: 682, damping: 41.9, mass: 1 };
const PRESS_OUT = { stiffness: 554.5, damping: 29.4, mass: 1 };

/** Half hidden at the edge, sliding out, in full view, sliding back, under the finger, on its way to the edge. */
type Phase = 'collapsed' | 'expanding' | 'expanded' | 'collapsing' | 'dragging' | 'docking';

type Props = {
  accessibilityLabel: string;
  dockPosition: AiAssistantDockPosition;
  onDockPositionChange: (position: AiAssistantDockPosition) => void;
  onPress: () => void;
};

/** The assistant's button above every screen. It rests half hidden; the first tap brings it out, the next one opens the assistant. */
export function AiAssistantEntry({ accessibilityLabel, dockPosition, onDockPositionChange, onPress }: Props) {
  const { width, height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const bounds = getAiAssistantDockBounds({ width, height, insets });
  const buffer = getAiAssistantInteractionBuffer(insets);
  const dock = getAiAssistantDockPoint(dockPosition, bounds);

  const x = useSharedValue(dock.x);
  const y = useSharedValue(dock.y);
  const offset = useSharedValue(getAiAssistantCollapsedOffset(dockPosition.side, insets));
  const opacity = useSharedValue(COLLAPSED_OPACITY);
  const scale = useSharedValue(1);
  const pulse = useSharedValue(1);

  const [isExpanded, setExpanded] = useState(false);
  // Held in a ref because gesture, timer and animation callbacks must see changes at once, without
  // waiting for a render. `point` is the last placed position, and `pending` is the dock that a
  // running spring heads for.
  const entry = useRef({
    phase: 'collapsed' as Phase,
    side: dockPosition.side,
    point: dock,
    dragOrigin: dock,
    isDragged: false,
    pending: null as AiAssistantDockPosition | null,
    /** Only the end of the latest animation counts. */
    reveals: 0,
    docks: 0,
    timer: undefined as ReturnType<typeof setTimeout> | undefined,
  }).current;
  // Timers and animation callbacks outlive the render that made them; through this they reach the
  // newest bounds and handlers.
  const latest = useRef({ bounds, insets, onDockPositionChange, onPress });
  useLayoutEffect(() => {
    latest.current = { bounds, insets, onDockPositionChange, onPress };
  });

  // Every change clears the timer, so the collapse can only come due in `expanded`. Passing
  // `expanded` again is useful: it restarts the five seconds.
  function changePhase(phase: Phase) {
    clearTimeout(entry.timer);
    entry.phase = phase;
    setExpanded(phase === 'expanded' || phase === 'dragging' || phase === 'docking');
    if (phase === 'expanded') entry.timer = setTimeout(collapse, AUTO_COLLAPSE_MS);
  }

  function endReveal(number: number, isFinished: boolean) {
    // If a tap starts reveal 4 while 3 is still sliding back, the end of 3 is dropped. Otherwise
    // it could end a phase it does not belong to.
    if (number !== entry.reveals || !isFinished) return;
    if (entry.phase === 'expanding') changePhase('expanded');
    if (entry.phase === 'collapsing') changePhase('collapsed');
  }
  function reveal(isRevealed: boolean) {
    const number = (entry.reveals += 1);
    // An offset of 0 is full view; the hidden offset depends on the side and the insets.
    const target = isRevealed ? 0 : getAiAssistantCollapsedOffset(entry.side, latest.current.insets);
    opacity.value = withTiming(isRevealed ? 1 : COLLAPSED_OPACITY, REVEAL);
    offset.value = withTiming(target, REVEAL, (isFinished) => {
      // The animation's callback runs on the UI thread, so the phase change is handed over to the
      // React Native thread.
      scheduleOnRN(endReveal, number, Boolean(isFinished));
    });
  }
  function collapse() {
    changePhase('collapsing');
    reveal(false);
  }

  function press() {
    // A tap while the button slides back brings it out again instead of opening the assistant.
    // During `expanding`, `dragging` and `docking` a tap does nothing.
    if (entry.phase === 'collapsed' || entry.phase === 'collapsing') {
      changePhase('expanding');
      reveal(true);
    } else if (entry.phase === 'expanded') {
      changePhase('expanded');
      latest.current.onPress();
    }
  }

  function endDock(number: number, isFinished: boolean) {
    const position = entry.pending;
    if (number !== entry.docks || !isFinished || entry.phase !== 'docking' || !position) return;
    entry.pending = null;
    // Placed anew from the current bounds, which also brings `entry.point` up to date; it kept the
    // release point during the spring. The parent hears of the position only after this.
    place(getAiAssistantDockPoint(position, latest.current.bounds));
    changePhase('expanded');
    latest.current.onDockPositionChange(position);
  }
  // Keeps the ref and the shared values together. Assigning a shared value also replaces an
  // animation running on it.
  function place(point: Point) {
    entry.point = point;
    x.value = point.x;
    y.value = point.y;
  }
  function goToDock(position: AiAssistantDockPosition) {
    const number = (entry.docks += 1);
    const target = getAiAssistantDockPoint(position, latest.current.bounds);
    entry.pending = position;
    entry.side = position.side;
    // Only the horizontal spring reports its end, so docking counts as finished when x has
    // arrived.
    x.value = withSpring(target.x, DOCK, (isFinished) => {
      scheduleOnRN(endDock, number, Boolean(isFinished));
    });
    y.value = withSpring(target.y, DOCK);
  }

  const layer = useRef<View>(null);
  // Passed as a function because the effect runs once, while `isDragged` changes with each drag.
  useEffect(() => dropClicks(layer.current, () => entry.isDragged), [entry]);

  const moveTo = ({ translationX, translationY }: { translationX: number; translationY: number }) => {
    if (entry.phase !== 'dragging') return;
    const { x: fromX, y: fromY } = entry.dragOrigin;
    // Adds the whole translation to the drag's origin, not to the last point. With an origin of
    // 300 and a limit of 320, moving 60 gives 320 and coming back to 10 gives 310, so the
    // overshoot leaves no drift.
    place(clampAiAssistantPoint({ x: fromX + translationX, y: fromY + translationY }, latest.current.bounds));
  };
  const reach: [number, number] = [-AI_ASSISTANT_DRAG_THRESHOLD, AI_ASSISTANT_DRAG_THRESHOLD];
  const drag = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX(reach)
    .activeOffsetY(reach)
    .onStart((event) => {
      // A button on its way to the edge cannot be caught; the other callbacks then pass over this
      // gesture too, as the phase never becomes `dragging`.
      if (entry.phase === 'docking') return;
      entry.isDragged = true;
      changePhase('dragging');
      // Must be set before `moveTo`, which measures from it.
      entry.dragOrigin = entry.point;
      reveal(true);
      moveTo(event);
    })
    .onUpdate(moveTo)
    .onFinalize(() => {
      // After the click with which a browser ends a drag.
      setTimeout(() => {
        entry.isDragged = false;
      });
      // This callback also runs for a touch that never became a drag, such as a tap, and that must
      // not dock anything.
      if (entry.phase !== 'dragging') return;
      changePhase('docking');
      goToDock(getNearestAiAssistantDockPosition(entry.point, latest.current.bounds));
    });

  // Another window, other insets or another place: the button keeps its side and its height there.
  const settle = useRef(() => {});
  // Renewed after each render, so the effect below can run for its few listed values and still use
  // the current closure.
  useLayoutEffect(() => {
    settle.current = () => {
      // The finger decides the place now; the release picks a dock from the latest bounds.
      if (entry.phase === 'dragging') return;
      // Aims the spring at the same dock in the new bounds. The new number makes the old spring's
      // end void.
      if (entry.phase === 'docking' && entry.pending) {
        goToDock(entry.pending);
        return;
      }
      entry.side = dockPosition.side;
      place(dock);
      // The hidden offset may have changed with the side or insets, so a slide under way is
      // restarted and a resting button is moved at once. In full view the offset is 0 and needs
      // nothing.
      if (entry.phase === 'collapsing') reveal(false);
      else if (entry.phase === 'collapsed') offset.value = getAiAssistantCollapsedOffset(entry.side, insets);
    };
  });
  useEffect(() => settle.current(), [dock.x, dock.y, dockPosition.side, insets.left, insets.right]);

  useEffect(
    () => () => {
      clearTimeout(entry.timer);
      // Counting up makes callbacks already on their way stale, so they set no state after
      // unmounting.
      entry.reveals += 1;
      entry.docks += 1;
      for (const value of [x, y, offset, opacity, scale, pulse]) cancelAnimation(value);
    },
    [entry, x, y, offset, opacity, scale, pulse],
  );

  // The frame is wider than the button by `buffer` on each side. With x at 300 and a buffer of 12
  // the frame starts at 288, and the button inside it at 300.
  const frame = useAnimatedStyle(() => ({ transform: [{ translateX: x.value - buffer }, { translateY: y.value }] }));
  const moved = useAnimatedStyle(() => ({ opacity: opacity.value, transform: [{ translateX: offset.value }] }));
  const pressed = useAnimatedStyle(() => ({ transform: [{ scale: scale.value }] }));
  // As `pulse` goes from 0 to 1, opacity falls from 0.42 to 0 and scale grows from 0.8 to 1.65. It
  // rests at 1, where the wave is invisible.
  const wave = useAnimatedStyle(() => ({ opacity: 0.42 * (1 - pulse.value), transform: [{ scale: 0.8 + 0.85 * pulse.value }] }));

  return (
    // Nothing beside the button is in anybody's way.
    <View ref={layer} pointerEvents="box-none" style={[StyleSheet.absoluteFill, styles.layer]}>
      <GestureDetector gesture={drag}>
        <Animated.View pointerEvents="box-none" style={[styles.frame, { width: AI_ASSISTANT_ENTRY_SIZE + 2 * buffer }, frame]}>
          <Animated.View style={[styles.button, { left: buffer }, moved]}>
            <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, styles.wave, wave]} />
            <Pressable
              role="button"
              aria-label={accessibilityLabel}
              aria-expanded={isExpanded}
              hitSlop={10}
              onPress={press}
              onPressIn={() => {
                // Back to 0 first, so a quick second press shows the wave from its beginning.
                pulse.value = 0;
                pulse.value = withTiming(1, { duration: 360 });
                scale.value = withSpring(0.9, PRESS_IN);
              }}
              onPressOut={() => {
                scale.value = withSpring(1, PRESS_OUT);
              }}
              style={styles.button}
            >
              <Animated.View style={pressed}>
                <RobotPicture size={AI_ASSISTANT_ENTRY_SIZE} />
              </Animated.View>
            </Pressable>
          </Animated.View>
        </Animated.View>
      </GestureDetector>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { zIndex: 500, overflow: 'hidden' },
  frame: { position: 'absolute', left: 0, top: 0, height: AI_ASSISTANT_ENTRY_SIZE },
  button: { position: 'absolute', width: AI_ASSISTANT_ENTRY_SIZE, height: AI_ASSISTANT_ENTRY_SIZE, borderRadius: AI_ASSISTANT_ENTRY_RADIUS },
  wave: { borderRadius: AI_ASSISTANT_ENTRY_RADIUS, backgroundColor: colors.accent },
});
