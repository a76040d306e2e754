export const ROOM_ROW_HEIGHT = 68;
/** From the top of one row to that of the next. */
export const ROOM_ROW_STEP = 80;

type Room = { roomId: string };

export const getOrderKey = (rooms: readonly Room[]) => rooms.map(({ roomId }) => roomId).join('|');

/** The rooms as the user has put them; those that came since then follow in the service's order. */
export function arrangeRooms<T extends Room>(rooms: readonly T[], order: readonly string[] | null): T[] {
  if (!order) return [...rooms];
  const placed = order.flatMap((id) => rooms.find(({ roomId }) => roomId === id) ?? []);
  return [...placed, ...rooms.filter((room) => !placed.includes(room))];
}

export function moveId(order: readonly string[], from: number, to: number): string[] {
  'worklet';
  const moved = [...order];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}

/** Where a dragged row is, and the place that it would drop into. */
export function getDragPlace(index: number, distance: number, count: number): { position: number; slot: number } {
  'worklet';
  const position = Math.min(Math.max(0, index * ROOM_ROW_STEP + distance), Math.max(0, (count - 1) * ROOM_ROW_STEP));
  return { position, slot: Math.round(position / ROOM_ROW_STEP) };
}

export function toPositions(order: readonly string[]): Record<string, number> {
  'worklet';
  const positions: Record<string, number> = {};
  order.forEach((id, index) => {
    positions[id] = index;
  });
  return positions;
}
