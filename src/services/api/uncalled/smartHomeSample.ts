/*
 * Plays the smart-home service from memory, with the rooms and devices held in two module
 * variables. Reads filter them and build answers stamped with the asking site; writes change them,
 * so later reads see the result until the module is loaded again. Commands and renames alter the
 * stored device in place, while room changes replace the arrays. Each exported call wraps its
 * result in a success envelope, even when the device or room is unknown: such a request changes
 * nothing or yields empty data.
 */
import type { ApiEnvelope, PagedData } from '@/services/request';
import type { ActionTreeItem, ControlHistoryRecord, DeviceActionTree, PointHistoryRecord, SmartHomeRoom } from '@/services/api/smartHomeRecords';
import { createDevices, createRooms, DEFAULT_HOME_ID, UNASSIGNED, type SampleDevice, type SamplePoint } from './smartHomeSampleData';
import { getCommandHistory, getPointHistory, type HistoryRequest } from './smartHomeSampleHistory';

type Request = Record<string, unknown>;

let rooms = createRooms();
let devices = createDevices();

const answer = <T>(data: T): ApiEnvelope<T> => ({ code: '200', success: true, msg: 'mock success', data });
/**
 * Ids may arrive as numbers, blanks or nothing; as trimmed text, 7 matches '7' and null becomes
 * ''.
 */
const text = (value: unknown) => String(value ?? '').trim();
/**
 * `containerId` counts only when `homeId` is null or absent; a blank `homeId` leads straight to
 * the default site.
 */
const siteOf = (request: Request) => text(request.homeId ?? request.containerId) || DEFAULT_HOME_ID;
/**
 * The fields are lowercased but the words are not, so words must be passed in lower case. The '|'
 * between fields keeps a word from matching across two of them.
 */
const holds = (fields: unknown[], ...words: string[]) => {
  const joined = fields.filter(Boolean).join('|').toLowerCase();
  return words.some((word) => joined.includes(word));
};
/**
 * Returns the stored device itself, not a copy, which is what lets commands and renames take
 * effect.
 */
const findDevice = (id: unknown) => devices.find(({ deviceId }) => deviceId === text(id));

/**
 * Points are copied one by one because `applyCommand` assigns to them in place; sharing them would
 * change answers already given.
 */
const copy = (device: SampleDevice, homeId: string) => ({ ...device, homeId, actionItemValue: device.actionItemValue.map((point) => ({ ...point })) });

/**
 * The filters add up, and a blank one lets all devices pass, as does the room 'all'.
 */
function filterDevices(request: Request) {
  const deviceId = text(request.deviceId ?? request.devId);
  const roomId = text(request.roomId);
  const typeId = text(request.deviceTypeId ?? request.devTypeId);
  return devices
    .filter((device) => !deviceId || device.deviceId === deviceId)
    .filter((device) => !roomId || roomId === 'all' || device.roomId === roomId)
    .filter((device) => !typeId || device.deviceTypeId === typeId)
    .map((device) => copy(device, siteOf(request)));
}

export const mockSearchRooms = (request: Request) => answer(rooms.map((room) => ({ ...room, homeId: siteOf(request) })));

export const mockSearchRoomDevices = (request: Request) => answer(filterDevices(request));

export const mockSiteDeviceMonitorFlat = mockSearchRoomDevices;

/**
 * Makes one card for each device type, in the order the types first appear. The first device of
 * the group lends the card its other fields; a group is never empty, since the types are taken
 * from the devices themselves.
 */
export function mockListDeviceStatusStatistics(request: Request) {
  const typeIds = [...new Set(devices.map(({ deviceTypeId }) => deviceTypeId))];
  return answer(
    typeIds.map((typeId) => {
      const group = devices.filter(({ deviceTypeId }) => deviceTypeId === typeId);
      // Only a status of exactly 0 counts as offline; all other devices count as online.
      const offlineCount = group.filter(({ communicationStatus }) => communicationStatus === 0).length;
      return {
        ...copy(group[0]!, siteOf(request)),
        id: `type-${typeId}`,
        deviceId: `type-${typeId}`,
        name: group[0]!.deviceTypeName,
        deviceName: group[0]!.deviceTypeName,
        onlineCount: group.length - offlineCount,
        offlineCount,
        alarmCount: group.reduce((sum, { alarmCount }) => sum + Number(alarmCount ?? 0), 0),
      };
    }),
  );
}

/**
 * Battery points stay out of the shown items; `mockGetDevDetail` reports the charge with the
 * device instead.
 */
const isBattery = ({ field, configId, pointType, pointName, pointTypeName }: SamplePoint) =>
  holds([field, configId, pointType, pointName, pointTypeName], 'battery', '电池', '电量');

/**
 * Numbers the items after the battery is filtered out, so `sortNo` runs from 1 without a gap. A
 * point with a `controlType` becomes a CONTROL item unless it names its own action.
 */
function getShownItems({ actionItemValue }: SampleDevice): ActionTreeItem[] {
  return actionItemValue
    .filter((point) => !isBattery(point))
    .map((point, index) => ({
      label: point.label ?? (point.pointName || point.pointTypeName || `项${index + 1}`),
      itemAction: point.itemAction ?? (point.controlType ? 'CONTROL' : 'ONLY_SHOW'),
      extInfo: '{}',
      labelI18nKey: point.configId,
      value: point.value,
      valueShow: point.valueShow,
      field: point.field ?? point.configId,
      unit: point.unit ?? null,
      configId: point.configId,
      sortNo: index + 1,
      originalValue: null,
      targetActionType: null,
      paramSetting: null,
      controlType: point.controlType,
    }));
}

/** A fixed value to send, or none when the user's own value travels. */
const command = (label: string, field: string, configId: string, sortNo: number, value?: string, labelI18nKey = configId): ActionTreeItem => ({
  label,
  field,
  configId,
  sortNo,
  labelI18nKey,
  itemAction: 'ONLY_SHOW',
  extInfo: JSON.stringify(value === undefined ? { passValue: 'true' } : { value, passValue: 'false' }),
  value: '',
});

/**
 * Lists what a device can be told; the first matching type wins. Lights, sockets and curtains get
 * fixed commands, while other types offer those of their shown items that can be controlled.
 */
function getCommandItems(device: SampleDevice): ActionTreeItem[] {
  const { deviceTypeId, deviceTypeName } = device;
  const isType = (...words: string[]) => holds([deviceTypeId, deviceTypeName], ...words);
  if (isType('lightsmartcontroller')) {
    // On and off share this id, so `field` and the value sent tell them apart.
    const configId = 'lightSmartController_switch_yk';
    return [
      command('开关', 'switchOn', configId, 1, '1'),
      command('开关', 'switchOff', configId, 2, '0'),
      command('亮度', 'brightness', 'lightSmartController_brightness_yk', 3),
    ];
  }
  if (isType('smartsocket', '插座')) {
    const configId = 'smartSocket_socketStatus_yk';
    // Both commands share one `configId`, so each brings its own label key instead of the default.
    return [command('开', 'socketStatusOn', configId, 1, '1', `${configId}_on`), command('关', 'socketStatusOff', configId, 2, '0', `${configId}_off`)];
  }
  if (isType('curtain', 'cover', '窗帘', '卷帘')) {
    // The ids carry the device's type: 'smartCurtain' gives 'smartCurtain_coverOpen_yk'.
    return [command('打开', 'coverOpen', `${deviceTypeId}_coverOpen_yk`, 0, '1'), command('关闭', 'coverClose', `${deviceTypeId}_coverClose_yk`, 1, '0')];
  }
  // The second test keeps a point that has a `controlType` though its own `itemAction` says
  // otherwise.
  return getShownItems(device).filter(({ itemAction, controlType }) => itemAction === 'CONTROL' || controlType);
}

export function mockGetDevDetail(request: Request): ApiEnvelope<DeviceActionTree> {
  const device = findDevice(request.deviceId);
  // An unknown device gives an empty tree, so readers must allow for a missing `actionItem`.
  if (!device) return answer({});
  const actionType = text(request.actionType) || 'device_ledger';
  // Any other action type, or none, gets the shown items rather than the commands.
  const isControl = actionType === 'device_control';
  const { actionItemValue, deviceId, deviceName, deviceTypeId, deviceTypeName, communicationStatus, communicationStatusName, onOffStatus } = device;
  // The battery percentage is the device's own if present, else the value of its battery point,
  // else null.
  return answer({
    actionType,
    actionName: isControl ? '设备控制' : '设备列表',
    deviceInfo: {
      deviceId,
      deviceName,
      containerId: siteOf(request),
      deviceTypeId,
      deviceTypeName,
      factory: 'mock_factory',
      deviceModel: deviceTypeName,
      alarmStatus: device.alarmStatus ?? null,
      alarmStatusName: device.alarmStatusName ?? (device.alarmStatus ? '告警' : '正常'),
      deviceStatus: onOffStatus ?? null,
      deviceStatusName: onOffStatus === 1 ? '开启' : onOffStatus === 0 ? '关闭' : null,
      communicationStatus,
      communicationStatusName,
      faultStatus: null,
      faultStatusName: null,
      runStatus: null,
      runStatusName: null,
      onOffStatus,
      batteryRemainPercent: device.batteryRemainPercent ?? actionItemValue.find(isBattery)?.value ?? null,
    },
    actionItem: isControl ? getCommandItems(device) : getShownItems(device),
    sortNo: 1,
  });
}

export function mockListActionTypeConfigs(request: Request): ApiEnvelope<string[]> {
  const device = findDevice(request.deviceId);
  // The set drops ids that several points share.
  return answer(device ? [...new Set(getShownItems(device).map(({ configId }) => configId!))] : []);
}

export const mockListDevicePointHisCurve = (request: HistoryRequest): ApiEnvelope<PointHistoryRecord[]> =>
  answer(getPointHistory(findDevice(request.deviceId), request));

export const mockListDevicePointHisRecord = mockListDevicePointHisCurve;

/**
 * Cuts one page out of the records and pulls a page number out of range back to the nearest page.
 * With 16 records at 5 a page, asking for page 9 gives page 4, records 15 to 19 counted from 0, so
 * `size` is 1.
 */
function paginate<T>(records: T[], request: Request): PagedData<T> & { list: T[]; size: number } {
  // A missing, zero or unreadable size becomes 10, and a negative one becomes 1.
  const pageSize = Math.max(1, Number(request.pageSize) || 10);
  // At least one page, so an empty history still answers as page 1 with an empty list.
  const pages = Math.max(1, Math.ceil(records.length / pageSize));
  const pageNum = Math.min(pages, Math.max(1, Number(request.pageNum) || 1));
  const list = records.slice((pageNum - 1) * pageSize, pageNum * pageSize);
  return { total: records.length, list, pageNum, pageSize, pages, size: list.length };
}

export const mockPageDevicePointHisRecord = (request: Request & HistoryRequest) => answer(paginate(mockListDevicePointHisCurve(request).data!, request));

export const mockListDeviceControlHistory = (request: HistoryRequest): ApiEnvelope<ControlHistoryRecord[]> =>
  answer(getCommandHistory(findDevice(request.deviceId), request));

/**
 * Answers with the bare list, where the point history above answers with the whole page; callers'
 * types allow both.
 */
export const mockPageDeviceControlHistory = (request: Request & HistoryRequest) => answer(paginate(mockListDeviceControlHistory(request).data!, request).list);

/**
 * Breakers have their own words for on and off: 0 reads '分闸' on a breaker and '关闭' elsewhere. The
 * 2 is settled first because it reads the same for both.
 */
function describeSwitch({ deviceTypeId }: SampleDevice, { configId, pointName, pointTypeName }: SamplePoint, value: number) {
  if (value === 2) return '暂停';
  const isBreaker = holds([deviceTypeId, configId, pointName, pointTypeName], 'breaker', '断路器', '合分');
  return value === 1 ? (isBreaker ? '合闸' : '开启') : isBreaker ? '分闸' : '关闭';
}

/**
 * Carries a command through to the places that show it: the device's state, its matching points
 * and, for lights and curtains, `realData`.
 */
function applyCommand(device: SampleDevice, field: string, value: number) {
  const isType = (...words: string[]) => holds([device.deviceTypeId, device.deviceTypeName], ...words);
  if (isType('lightsmartcontroller') && ['brightness', 'lightSmartController_brightness_yk'].includes(field)) {
    device.realData.brightness = `${value}%`;
    for (const point of device.actionItemValue) {
      if (point.field === 'brightnessStatus' || point.pointType === 'brightness') Object.assign(point, { value: String(value), valueShow: String(value) });
    }
    // Leaves before the switch part, or a brightness of 35 would land in `onOffStatus`.
    return;
  }
  device.onOffStatus = value;
  const isSocketField = ['socketStatusOn', 'socketStatusOff', 'smartSocket_socketStatus_yk'].includes(field);
  for (const point of device.actionItemValue) {
    // Points of type 'switch' follow whatever the field is called, so 'switchOn' and 'switchOff'
    // both reach them.
    const isNamed = [point.field, point.configId, point.controlType].includes(field) || point.pointType === 'switch';
    // A socket is commanded under a `_yk` id but shows its state under a `_yx` id, so the names
    // alone would not meet.
    if (isNamed || (isSocketField && point.configId === 'smartSocket_socketStatus_yx')) {
      Object.assign(point, { value, valueShow: describeSwitch(device, point, value) });
    }
  }
  if (isType('curtain', 'cover', 'shutter', '窗帘', '卷帘')) {
    // Opening with 1 puts the position at '100', closing with 0 at '0'.
    const position = value === 1 ? '100' : '0';
    Object.assign(device.realData, { state: value === 1 ? '开启' : '关闭', position: `${position}%` });
    for (const point of device.actionItemValue) if (point.configId === 'position') point.value = position;
  }
}

export function mockControlSmartHomeDevice({ deviceId, actionItemField, value }: Request): ApiEnvelope<number> {
  const device = findDevice(deviceId);
  const number = Number(value ?? 0);
  // A missing or non-numeric value is not applied, although the call still answers.
  if (device && value !== undefined && value !== null && Number.isFinite(number)) applyCommand(device, text(actionItemField), number);
  return answer(number);
}

export function mockGetDeviceRoomByDeviceId(request: Request) {
  const device = findDevice(request.deviceId);
  return answer({ homeId: siteOf(request), roomId: device?.roomId ?? undefined, roomName: device?.roomName ?? undefined });
}

export function mockEditDeviceName({ deviceId, deviceName, name }: Request): ApiEnvelope<null> {
  const device = findDevice(deviceId);
  // `name` is used only when `deviceName` is null or absent; a blank result leaves the old name.
  const next = text(deviceName ?? name);
  if (device && next) Object.assign(device, { name: next, deviceName: next });
  return answer(null);
}

/**
 * Gives devices a new room by replacing their objects. The room's name is stored on each device as
 * well, so both fields must move together.
 */
const moveDevices = (ids: unknown[], { roomId, roomName }: Pick<SmartHomeRoom, 'roomId' | 'roomName'>) => {
  const moved = new Set(ids.map(text));
  devices = devices.map((device) => (moved.has(device.deviceId) ? { ...device, roomId, roomName } : device));
};

export function mockSaveRoomDevice({ roomId, deviceIds }: Request): ApiEnvelope<null> {
  const room = rooms.find((entry) => entry.roomId === text(roomId));
  // With an unknown room the devices stay where they are.
  if (room) moveDevices((deviceIds as unknown[] | undefined) ?? [], room);
  return answer(null);
}

export function mockRemoveRoomDevice({ deviceId, deviceIds }: Request): ApiEnvelope<null> {
  // Takes a single id, a list or both; an absent id turns into '' in `moveDevices`. The devices go
  // to the unassigned room whatever room they were in.
  moveDevices([deviceId, ...((deviceIds as unknown[] | undefined) ?? [])], UNASSIGNED);
  return answer(null);
}

export function mockSaveRoom(request: Request): ApiEnvelope<SmartHomeRoom> {
  // With five rooms, a blank name becomes '房间6'.
  const roomName = text(request.roomName) || `房间${rooms.length + 1}`;
  const room = { homeId: siteOf(request), roomId: `mock-room-${Date.now()}`, roomName, icon: 'home-outline' };
  rooms = [...rooms, room];
  return answer(room);
}

export function mockUpdateRoom(request: Request): ApiEnvelope<null> {
  const [roomId, roomName] = [text(request.roomId), text(request.roomName)];
  if (roomName) {
    rooms = rooms.map((room) => (room.roomId === roomId ? { ...room, roomName } : room));
    // Devices keep their own copy of the room name, so it is renamed here too.
    devices = devices.map((device) => (device.roomId === roomId ? { ...device, roomName } : device));
  }
  return answer(null);
}

export function mockRemoveRoom(request: Request): ApiEnvelope<null> {
  const roomId = text(request.roomId);
  rooms = rooms.filter((room) => room.roomId !== roomId);
  // The room's devices outlive it: their ids are collected first, then they move to the unassigned
  // room.
  moveDevices(
    devices.filter((device) => device.roomId === roomId).map(({ deviceId }) => deviceId),
    UNASSIGNED,
  );
  return answer(null);
}
