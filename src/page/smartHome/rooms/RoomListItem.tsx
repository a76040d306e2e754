/*
 * Places one room's row by its slot and lets it be dragged after a long press. The shared values
 * in drag belong to the whole list: the dragged row writes the preview order and the positions,
 * and the other rows read them and spring aside, without a React render for each move. React hears
 * of a drag twice, when it starts and when the row has come to rest with the final order. The
 * active room's id acts as a lock, so one row at a time can be dragged.
 */
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { interpolateColor, useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { CARD_RADIUS } from '@/components/ui/CardSvg';
import { colors } from '@/lib/colors';
import type { Room } from '@/queries/rooms';
import { getDragPlace, moveId, ROOM_ROW_HEIGHT, ROOM_ROW_STEP, toPositions } from './roomOrder';
import { RoomCardContent } from './RoomCardContent';
import type { RoomDrag } from './useRoomDrag';

const ROOM_SHIFT_SPRING = { damping: 24, stiffness: 260, mass: 0.75 };
const HOLD_MS = 280;
const REST = colors.card;
const LIFTED = 'rgba(0,133,255,0.16)';

type Props = {
  room: Room;
  index: number;
  roomIds: string[];
  dragging: boolean;
  /**
   * The page turns this off while an order is being saved.
   */
  dragEnabled: boolean;
  drag: RoomDrag;
  onDragStart: (roomId: string) => void;
  /** The row rests again, in the order that it left. */
  onDragEnd: (roomIds: string[]) => void;
  /** Moves the room by keyboard or screen reader. */
  onStep: (steps: number) => void;
  onEdit: (room: Room) => void;
  onDelete: (room: Room) => void;
};

/** A room in its place; held for a moment, it follows the finger. */
export function RoomListItem({ room, index, roomIds, dragging, dragEnabled, drag, onDragStart, onDragEnd, onStep, onEdit, onDelete }: Props) {
  const { positionByRoomId, previewOrder, activeRoomId, dragPosition, dragCurrentIndex } = drag;
  const { roomId } = room;
  // Runs from 0 at rest to 1 when lifted, and drives opacity, colour, scale and outline together.
  const dragStateProgress = useSharedValue(0);
  useEffect(() => {
    dragStateProgress.set(withTiming(dragging ? 1 : 0, { duration: 140 }));
  }, [dragging, dragStateProgress]);

  const pan = Gesture.Pan()
    .enabled(dragEnabled)
    .activateAfterLongPress(HOLD_MS)
    .onStart(() => {
      // Another row is being dragged or still settling, and its positions must not be overwritten.
      if (activeRoomId.get()) return;
      // Positions, order, slot and offset are filled in before the id is set, because setting the
      // id makes the rows start reading them.
      positionByRoomId.set(toPositions(roomIds));
      previewOrder.set([...roomIds]);
      dragCurrentIndex.set(index);
      dragPosition.set(index * ROOM_ROW_STEP);
      activeRoomId.set(roomId);
      // Gesture callbacks run on the UI thread, so React state has to be set by way of this call.
      scheduleOnRN(onDragStart, roomId);
    })
    .onUpdate(({ translationY }) => {
      if (activeRoomId.get() !== roomId) return;
      // Reckoned from the index where the drag began plus the whole translation, not from the
      // current slot. This holds because React's order, and so the index, doesn't change until the
      // drag has ended.
      const { position, slot } = getDragPlace(index, translationY, roomIds.length);
      dragPosition.set(position);
      // Within one slot only the dragged row moves; the order is rebuilt just when a border is
      // crossed.
      if (slot === dragCurrentIndex.get()) return;
      // Moves on from the last preview, so the current slot must still be the old one here and is
      // updated last. From a, b, c with a going from slot 0 to 1, the order becomes b, a, c.
      const order = moveId(previewOrder.get(), dragCurrentIndex.get(), slot);
      previewOrder.set(order);
      positionByRoomId.set(toPositions(order));
      dragCurrentIndex.set(slot);
    })
    .onEnd((_event, isReleased) => {
      if (activeRoomId.get() !== roomId) return;
      // Taken away by the system, the row goes back.
      const order = isReleased ? [...previewOrder.get()] : [...roomIds];
      if (!isReleased) {
        previewOrder.set(order);
        positionByRoomId.set(toPositions(order));
      }
      dragPosition.set(
        withSpring(order.indexOf(roomId) * ROOM_ROW_STEP, ROOM_SHIFT_SPRING, (isAtRest) => {
          // A spring that is cut short reports false here; the drag counts as over only when the
          // row has reached its slot.
          if (!isAtRest) return;
          // Clearing the id frees the lock. The positions already hold the final order, so the row
          // stays where the spring left it.
          activeRoomId.set('');
          scheduleOnRN(onDragEnd, order);
        }),
      );
    });

  // The dragged row follows the offset directly, the others spring to their slots during a drag,
  // and with no drag each is put in its place at once.
  const place = useAnimatedStyle(() => {
    const isActive = activeRoomId.get() === roomId;
    // A room that is missing from the positions, such as one just added, falls back to its index.
    const y = (positionByRoomId.get()[roomId] ?? index) * ROOM_ROW_STEP;
    const lift = dragStateProgress.get();
    return {
      zIndex: isActive ? 20 : 1,
      opacity: 1 - 0.04 * lift,
      backgroundColor: interpolateColor(lift, [0, 1], [REST, LIFTED]),
      transform: [{ translateY: isActive ? dragPosition.get() : activeRoomId.get() ? withSpring(y, ROOM_SHIFT_SPRING) : y }, { scale: 1 + 0.012 * lift }],
    };
  });
  const outline = useAnimatedStyle(() => ({ opacity: dragStateProgress.get() }));

  return (
    <GestureDetector gesture={pan} touchAction="pan-y" userSelect="none">
      <Animated.View style={[styles.row, place]}>
        <RoomCardContent room={room} dragging={dragging} index={index} count={roomIds.length} onStep={onStep} onEdit={onEdit} onDelete={onDelete} />
        <Animated.View pointerEvents="none" style={[styles.outline, outline]} />
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  row: { position: 'absolute', top: 0, left: 0, right: 0, height: ROOM_ROW_HEIGHT, borderRadius: CARD_RADIUS },
  outline: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, borderRadius: CARD_RADIUS, borderWidth: 1.5, borderColor: colors.selected },
});
