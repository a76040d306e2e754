/*
 * Reads the room's name from an answer; anything but a record gives empty text.
 */
import { isRecord } from '@/lib/read';
import { toText } from '@/lib/text';

export const normalizeDeviceRoomDisplayText = (data: unknown) => (isRecord(data) ? toText(data.roomName) : '');
