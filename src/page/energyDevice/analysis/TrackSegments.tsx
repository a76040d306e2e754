/*
 * Lets the user pick one of several equal segments by tapping it or by dragging a thumb along the
 * track. The gesture moves the thumb through shared values on the UI thread and calls into React
 * only when the highlighted segment changes or a drag starts or ends. Taps and released drags both
 * end in commit, which moves the thumb and reports a new choice. An effect puts the thumb in place
 * when the parent's choice or the measured width changes, but leaves it alone during a drag.
 */
import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { dropClicks } from '@/components/ui/dropClicks';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { clampOffset, getNearestIndex, getReleaseIndex } from './trackRules';

type SegmentTab<Key extends string = string> = { key: Key; label: string };

type Props<Key extends string> = {
  tabs: readonly SegmentTab<Key>[];
  active: Key;
  /** Hears of a choice when the finger has left the track. */
  onChange: (key: Key) => void;
  /**
   * Hears true when a drag starts and false when it ends, so that a parent can stop its scrolling
   * meanwhile.
   */
  onDragStateChange?: (isDragging: boolean) => void;
};

/**
 * The gap around the thumb inside its segment: a segment of 80 points holds a thumb 72 wide.
 */
const PADDING = 4;
/**
 * Damping of 42 lies just above the critical value for this stiffness and mass (2 × √420 ≈ 41), so
 * the thumb settles without swinging.
 */
const spring = { stiffness: 420, damping: 42, mass: 1, overshootClamping: true };

/** One of a few segments, under a thumb that is tapped or dragged there. */
export function TrackSegments<Key extends string>({ tabs, active, onChange, onDragStateChange }: Props<Key>) {
  const [trackWidth, setTrackWidth] = useState(0);
  // The width of one segment: 320 points for four tabs gives 80. It is 0 until the layout is
  // measured, and then neither thumb nor drag is there. The lower limit of 1 avoids a division by
  // zero without tabs.
  const track = { count: tabs.length, width: trackWidth / Math.max(1, tabs.length) };
  // A key that is not among the tabs gives -1, which is raised to 0, the first segment.
  const activeIndex = Math.max(
    0,
    tabs.findIndex(({ key }) => key === active),
  );
  // The segment whose label is coloured. It runs ahead of active during a drag, before anything is
  // reported.
  const [highlighted, setHighlighted] = useState(activeIndex);
  // A ref, as the effect and the click filter need its value at the moment they ask, and a change
  // needs no new render.
  const isDragging = useRef(false);

  const offset = useSharedValue(0);
  const start = useSharedValue(0);
  const shownIndex = useSharedValue(activeIndex);

  // A new width puts the thumb in its place at once; a new choice lets it glide there.
  const placedWidth = useRef(0);
  useEffect(() => {
    // A new width or choice that arrives in mid-drag must not pull the thumb from under the
    // finger.
    if (isDragging.current) return;
    const target = activeIndex * track.width;
    offset.value = placedWidth.current === track.width ? withSpring(target, spring) : target;
    placedWidth.current = track.width;
    setHighlighted(activeIndex);
  }, [activeIndex, track.width, offset]);

  // The thumb is moved here even when the choice is the old one: active stays the same then, so
  // the effect would not run to bring a dragged thumb back to its place.
  function commit(index: number) {
    setHighlighted(index);
    offset.value = withSpring(index * track.width, spring);
    const chosen = tabs[index];
    if (chosen && chosen.key !== active) onChange(chosen.key);
  }
  const startDrag = () => {
    isDragging.current = true;
    onDragStateChange?.(true);
  };
  // Gets the segment from getReleaseIndex. With segments of 80 points, a thumb let go at 30 with
  // 1000 points per second counts as 30 + 16 = 46, which is nearest to segment 1.
  const release = (index: number) => {
    // After the click with which a browser ends a drag.
    setTimeout(() => {
      isDragging.current = false;
    });
    onDragStateChange?.(false);
    commit(index);
  };
  const row = useRef<View>(null);
  // Attached once after mounting; the function reads the ref on each call, so it sees the present
  // state without being attached again.
  useEffect(() => dropClicks(row.current, () => isDragging.current), []);

  // A drag needs 4 points of sideways movement to begin, so a plain tap still reaches the segment.
  // The callbacks run on the UI thread and have to reach React state through scheduleOnRN.
  const drag = Gesture.Pan()
    .enabled(track.width > 0)
    .activeOffsetX([-4, 4])
    .onStart(() => {
      // The thumb may be caught while still gliding. The spring has to stop before its offset is
      // taken as the start, or it would go on moving the thumb.
      cancelAnimation(offset);
      start.value = offset.value;
      shownIndex.value = getNearestIndex(offset.value, track);
      scheduleOnRN(startDrag);
      scheduleOnRN(setHighlighted, shownIndex.value);
    })
    .onUpdate(({ translationX }) => {
      // The translation counts from where the gesture began, so it is added to the start and not
      // to the current offset.
      offset.value = clampOffset(start.value + translationX, track);
      const index = getNearestIndex(offset.value, track);
      // Without this check React state would be set on each movement. At 80 points per segment,
      // going from 39 to 40 changes the index from 0 to 1.
      if (index === shownIndex.value) return;
      shownIndex.value = index;
      scheduleOnRN(setHighlighted, index);
    })
    .onEnd(({ translationX, velocityX }, isReleased) => {
      // The gesture tells points per second.
      scheduleOnRN(release, getReleaseIndex(start.value + translationX, isReleased ? velocityX / 1000 : 0, track));
    });

  const thumb = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));
  return (
    <GestureDetector gesture={drag} touchAction="pan-y">
      <View
        ref={row}
        role="tablist"
        onLayout={({ nativeEvent }) => setTrackWidth(nativeEvent.layout.width)}
        style={{ flexDirection: 'row', borderRadius: 28, borderWidth: 1, borderColor: 'rgba(255,255,255,0.08)', backgroundColor: 'rgba(255,255,255,0.05)' }}
      >
        {track.width > 0 && (
          <Animated.View
            pointerEvents="none"
            style={[
              {
                position: 'absolute',
                top: PADDING,
                bottom: PADDING,
                left: PADDING,
                width: Math.max(0, track.width - 2 * PADDING),
                borderRadius: 24,
                borderWidth: 1,
                borderColor: colors.chosenLine,
                backgroundColor: colors.chosenGround,
              },
              thumb,
            ]}
          />
        )}
        {tabs.map(({ key, label }, index) => (
          <Touchable key={key} role="tab" aria-selected={key === active} label={label} onPress={() => commit(index)} style={{ flex: 1 }}>
            <Text kind="label" strong textAlign="center" paddingVertical={13} color={index === highlighted ? colors.chosen : colors.quiet}>
              {label}
            </Text>
          </Touchable>
        ))}
      </View>
    </GestureDetector>
  );
}
