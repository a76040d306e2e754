import { isRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import { getDevDetail, getDeviceRoomByDeviceId } from '@/services/api/smartHome';
import { getActionItems } from './actionItems';
import { getSmartHomeDeviceDetailKind } from './deviceRegistry';
import { isUnassignedRoom, type RoomChoice } from './deviceRooms';
import { normalizeSmartHomeActionDetail } from './records';

/** What the service says of one device: what it shows, and where its values and commands are read. */
export type SmartHomeDeviceDetail = { deviceInfo: Loose; deviceAttrInfo: Loose };

const withRoom = (record: Loose, room: Loose): Loose => (toText(room.roomId) ? { ...record, roomId: room.roomId, roomName: room.roomName, room } : record);

/** The ledger under the control description, whose points stand in place of the ledger's when it has any. */
export function mergeDeviceControlDetail(deviceInfo: Loose, control: Loose, room: Loose): Loose {
  const items = getActionItems(control);
  const points = items.length > 0 ? items : null;
  const { actionItem, actionItemValue } = deviceInfo;
  return withRoom({ ...deviceInfo, ...control, actionItem: points ?? actionItem, actionItemValue: points ?? actionItemValue }, room);
}

const commanded = ['breaker', 'socket', 'light', 'curtain'];

/** Other kinds only show: there is nothing to tell them. */
export const shouldFetchDeviceControlTree = (typeId: unknown) => commanded.includes(getSmartHomeDeviceDetailKind(typeId));

export type DeviceAddress = { homeId: string; deviceId: string; deviceTypeId: string };

export async function loadSmartHomeDevice({ homeId, deviceId, deviceTypeId }: DeviceAddress): Promise<SmartHomeDeviceDetail> {
  const describe = async (actionType: string, deviceType: string) =>
    normalizeSmartHomeActionDetail(requireSuccess(await getDevDetail({ actionType, containerId: homeId, deviceId, deviceType, level: 1 }))) as Loose;
  /** A device whose room can't be read shows all the same. */
  const readRoom = async (): Promise<Loose> => {
    const room = await getDeviceRoomByDeviceId({ homeId, deviceId }).then(requireSuccess, () => null);
    return isRecord(room) ? room : {};
  };

  const [ledger, room] = await Promise.all([describe('device_ledger', deviceTypeId), readRoom()]);
  const deviceInfo = withRoom(ledger, room);
  const typeId = toText(ledger.deviceTypeId ?? ledger.devTypeId ?? ledger.deviceType) || deviceTypeId;
  const control = shouldFetchDeviceControlTree(typeId) ? await describe('device_control', typeId) : null;
  return { deviceInfo, deviceAttrInfo: control ? mergeDeviceControlDetail(deviceInfo, control, room) : deviceInfo };
}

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

export const isInRoom = (deviceInfo: Loose) => !isUnassignedRoom(resolveDeviceRoomId(deviceInfo));

/** The detail after something was done to the device, until the service is asked again. */
export const withDeviceName = ({ deviceInfo, deviceAttrInfo }: SmartHomeDeviceDetail, name: string): SmartHomeDeviceDetail => ({
  deviceInfo: { ...deviceInfo, deviceName: name, name },
  deviceAttrInfo,
});

export function withDeviceRoom({ deviceInfo, deviceAttrInfo }: SmartHomeDeviceDetail, homeId: string, { roomId, roomName }: RoomChoice): SmartHomeDeviceDetail {
  const room = { homeId, roomId, roomName };
  return { deviceInfo: withRoom(deviceInfo, room), deviceAttrInfo: withRoom(deviceAttrInfo, room) };
}
