import { useEffect, useState } from 'react';
import { useSharedValue, type SharedValue } from 'react-native-reanimated';
import { toPositions } from './roomOrder';

/** What the rows share while one of them is dragged, without a render. */
export type RoomDrag = {
  positionByRoomId: SharedValue<Record<string, number>>;
  previewOrder: SharedValue<string[]>;
  activeRoomId: SharedValue<string>;
  dragPosition: SharedValue<number>;
  dragCurrentIndex: SharedValue<number>;
};

export function useRoomDrag(roomIds: string[]) {
  const [draggedId, setDraggedId] = useState('');
  const positionByRoomId = useSharedValue<Record<string, number>>({});
  const previewOrder = useSharedValue<string[]>([]);
  const activeRoomId = useSharedValue('');
  const dragPosition = useSharedValue(0);
  const dragCurrentIndex = useSharedValue(0);

  const order = roomIds.join('|');
  useEffect(() => {
    if (draggedId) return;
    positionByRoomId.set(toPositions(roomIds));
    previewOrder.set(roomIds);
    // eslint-disable-next-line react-hooks/exhaustive-deps -- the ids are new at each render, their order is not
  }, [order, draggedId]);

  const drag: RoomDrag = { positionByRoomId, previewOrder, activeRoomId, dragPosition, dragCurrentIndex };
  return { drag, draggedId, setDraggedId };
}
