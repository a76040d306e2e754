import { isRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getActionItems } from './actionItems';
import { getSmartHomeDeviceDetailKind } from './deviceRegistry';
import type { RoomChoice } from './deviceRooms';

/** What the service says of one device: what it shows, and where its values and commands are read. */
export type SmartHomeDeviceDetail = { deviceInfo: Loose; deviceAttrInfo: Loose };

const withRoom = (record: Loose, room: Loose): Loose => (toText(room.roomId) ? { ...record, roomId: room.roomId, roomName: room.roomName, room } : record);

/** The ledger under the control description, whose points stand in place of the ledger's when it has any. */
export function mergeDeviceControlDetail(deviceInfo: Loose, control: Loose): Loose {
  const items = getActionItems(control);
  const points = items.length > 0 ? items : null;
  const { actionItem, actionItemValue } = deviceInfo;
  return { ...deviceInfo, ...control, actionItem: points ?? actionItem, actionItemValue: points ?? actionItemValue };
}

const commanded = ['breaker', 'socket', 'light', 'curtain'];

/** Other kinds only show: there is nothing to tell them. */
export const shouldFetchDeviceControlTree = (typeId: unknown) => commanded.includes(getSmartHomeDeviceDetailKind(typeId));

/** The device as menus and dialogs know it; null without an id. */
export function buildActionDevice(deviceInfo: Loose, devId: string): (Loose & { deviceId: string; deviceName: string }) | null {
  const id = toText(deviceInfo.deviceId ?? devId);
  const name = toText(deviceInfo.deviceName ?? deviceInfo.name);
  return id ? { ...deviceInfo, id, deviceId: id, name, deviceName: name } : null;
}

export function resolveDeviceRoomId({ room, roomId, homeRoomId }: Loose): string {
  const own = isRecord(room) ? toText(room.roomId ?? room.id) : '';
  return own || toText(roomId ?? homeRoomId);
}

/** The detail after the device was given a room, until the service is asked again. */
export function withDeviceRoom({ deviceInfo, deviceAttrInfo }: SmartHomeDeviceDetail, { roomId, roomName }: RoomChoice): SmartHomeDeviceDetail {
  const room = { roomId, roomName };
  return { deviceInfo: withRoom(deviceInfo, room), deviceAttrInfo: withRoom(deviceAttrInfo, room) };
}
