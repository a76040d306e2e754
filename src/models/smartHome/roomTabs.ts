import { toText } from '@/lib/text';
import type { SmartHomeRoom } from '@/services/api/smartHome';

/** Stands before the rooms of the service, which doesn't know it. */
export const WHOLE_HOME = 'all';
export const UNASSIGNED = 'unassigned';

const MAX_LABEL = 20;

/** Long names end in an ellipsis; an emoji counts as one character. */
export function truncateRoomTabLabel(label: string): string {
  const characters = [...label];
  return characters.length > MAX_LABEL ? `${characters.slice(0, MAX_LABEL - 1).join('')}…` : label;
}

/** A room's name as the user knows it; two of them have names of the app's own. */
export function getRoomLabel({ roomId, roomName }: SmartHomeRoom, t: (key: string) => string): string {
  if (roomId === WHOLE_HOME) return t('全屋');
  return toText(roomId) === UNASSIGNED ? t('未分配') : toText(roomName);
}

/** Cards stand two to a row. */
export const toPairs = <T>(items: readonly T[]): T[][] => Array.from({ length: Math.ceil(items.length / 2) }, (_, row) => items.slice(2 * row, 2 * row + 2));
