/*
 * Answers the calls about rooms, smart devices, their history and commands, and the door lock.
 * Rooms are kept per site in a WeakMap outside the world, while a device carries just a roomId;
 * getRoomOf joins the two for records, filters and the room list. Handlers get the site or device
 * first, then change it or turn it into a record in the caller's language. The door lock writes to
 * device.changes, the same list that listCommands reads.
 */
import { randomUUID } from 'node:crypto';
import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import { notFoundText, Refusal, type Call, type Routes, type Text } from './call';
import { toItem, toStatus, type Device } from './deviceRecord';
import { getDevice, getDevices } from './devices';
import type { Keys } from './keys';
import type { Site } from './sampleSites';
import { applyCommand, describeChange, getOnOffStatus, getPointItems, getState, listReadings } from './smartHomeDevices';
import { getSite, type World } from './world';

type Room = { id: string; name: Text; icon: string };

/**
 * The point under which the lock's state is written by the control call and read by the status
 * call.
 */
const LOCK = 'smartLock_status_yx';
/**
 * Never part of a site's stored list, so findRoom refuses its id and it can be neither renamed nor
 * removed. searchRooms compares it by identity, so hand out this very object, not a copy.
 */
const UNASSIGNED: Room = { id: 'unassigned', name: ['Unassigned', '未分配'], icon: 'home-off-outline' };
/**
 * Keyed by the site object, not its id: a copy of a site would begin with fresh rooms, and the
 * entry does not keep a deleted site in memory.
 */
const rooms = new WeakMap<Site, Room[]>();

/**
 * Builds the starting rooms on the first call and then returns the stored array itself, which
 * callers push to and sort in place. A site with two guest rooms that is no full home starts with
 * guest-1 and guest-2. A list emptied by removals is still found, so the starting rooms do not
 * come back.
 */
export function getRooms(site: Site): Room[] {
  const known = rooms.get(site) ?? [
    ...(site.isFullHome
      ? [
          { id: 'living', name: ['Living room', '客厅'] as const, icon: 'sofa-outline' },
          { id: 'kitchen', name: ['Kitchen', '厨房'] as const, icon: 'silverware-fork-knife' },
          { id: 'bedroom', name: ['Bedroom', '卧室'] as const, icon: 'bed-king-outline' },
          { id: 'hall', name: ['Hall', '门厅'] as const, icon: 'door' },
          { id: 'garage', name: ['Garage', '车库'] as const, icon: 'garage' },
        ]
      : []),
    ...Array.from({ length: site.guestRooms }, (_, index) => ({
      id: `guest-${index + 1}`,
      name: [`Room ${index + 1}`, `${index + 1}号房`] as const,
      icon: 'bed-king-outline',
    })),
  ];
  rooms.set(site, known);
  return known;
}

/**
 * A roomId of null and one whose room has been removed both end at UNASSIGNED.
 */
export const getRoomOf = (site: Site, device: Device): Room => getRooms(site).find(({ id }) => id === device.roomId) ?? UNASSIGNED;

export function createSmartHome(world: World, keys: Keys): Routes {
  const toRoom = (site: Site, { id, name, icon }: Room, call: Call) => ({ homeId: site.id, roomId: id, roomName: call.say(name), icon });

  // toStatus is spread after the fields above it and so overrides those of the same name. A point
  // with a show text displays that; otherwise the value is joined to its unit, so 21 and °C become
  // 21°C.
  const toRecord = (site: Site, device: Device, call: Call) => {
    const items = getPointItems(device, call);
    const room = getRoomOf(site, device);
    return {
      id: device.id,
      deviceId: device.id,
      name: call.say(device.name),
      deviceName: call.say(device.name),
      deviceTypeId: device.typeId,
      devTypeId: device.typeId,
      deviceTypeName: call.say(device.typeName),
      deviceModel: device.model,
      deviceFactory: device.factoryId,
      iotGatewaySn: device.serial,
      homeId: site.id,
      roomId: room.id,
      roomName: call.say(room.name),
      online: device.isOnline,
      onOffStatus: getOnOffStatus(device),
      batteryRemainPercent: device.battery,
      fileId: device.settings.fileId,
      ...toStatus(device, call),
      realData: items.map(({ id, label, value, show, unit }, index) => ({
        field: id,
        displayName: call.say(label),
        dataValue: show ? call.say(show) : String(value),
        unit: unit ?? '',
        displayValue: show ? call.say(show) : `${value}${unit ?? ''}`,
        sortNo: index + 1,
      })),
      actionItemValue: items.map((item, index) => toItem(item, index, call)),
    };
  };

  // Room lists, counts and assignments see only these devices. Handlers that use getDevice do not
  // pass through this filter.
  const getSmartDevices = (site: Site) => getDevices(site).filter(({ domain }) => domain === 2);

  const listRoomDevices = (call: Call) => {
    const site = getSite(world, call);
    const [roomId, typeId] = [call.text('roomId'), call.text('deviceTypeId')];
    // An empty roomId or the word "all" lifts the room filter, and an empty type the other one;
    // given both, a device must match both. The id "unassigned" works too, since getRoomOf returns
    // a room in every case.
    return getSmartDevices(site)
      .filter((device) => !roomId || roomId === 'all' || getRoomOf(site, device).id === roomId)
      .filter((device) => !typeId || device.typeId === typeId)
      .map((device) => toRecord(site, device, call));
  };

  const findRoom = (site: Site, id: string): Room => {
    const room = getRooms(site).find((one) => one.id === id);
    if (!room) throw new Refusal('404', notFoundText);
    return room;
  };

  const readRoomName = (site: Site, call: Call): string => {
    const name = call.text('roomName');
    if (!name) throw new Refusal('400', ['Enter a name', '请输入房间名称']);
    // The room being renamed is left out, so it may keep its name. Names are compared as the
    // caller reads them, in his or her language.
    if (getRooms(site).some((room) => room.id !== call.text('roomId') && call.say(room.name) === name)) {
      throw new Refusal('409', ['There is a room of this name already', '房间名称已存在']);
    }
    return name;
  };

  // The interval is in milliseconds. The curve call asks in minutes and gets at least 5, so 1
  // becomes 300,000 and 15 becomes 900,000; both record calls use one hour.
  const listHistory = (call: Call, interval: number) => {
    const { site, device } = getDevice(world, call);
    const range = { configIds: call.list('configIds').map(String), from: call.number('startTime'), to: call.number('endTime'), interval };
    return listReadings(device, range, call).map(({ time, point, item }) => ({
      timeStamp: time,
      timeStampStr: formatYmdHmsFromTs(time, site.zone),
      value: Number(item.value),
      valueStr: String(item.value),
      valueShow: item.show ? call.say(item.show) : `${item.value}${item.unit ?? ''}`,
      unit: item.unit ?? '',
      configId: point.id,
      pointId: point.id,
      configIdName: call.say(point.label),
      pointName: call.say(point.label),
    }));
  };
  // Sorts in place, which suits the fresh array that listHistory returns. The paged call sorts
  // before it cuts, so the first page holds the newest readings.
  const newestFirst = <T extends { timeStamp: number }>(readings: T[]) => readings.sort((a, b) => b.timeStamp - a.timeStamp);

  const listCommands = (call: Call) => {
    const { site, device } = getDevice(world, call);
    // Filtering makes a copy, so reverse leaves device.changes in its own order. A change can be
    // dated ahead, so the range ends now at the latest, even if the caller gives no end or a later
    // one.
    return device.changes
      .filter(({ time, isCommand }) => isCommand && time >= call.number('startTime') && time <= Math.min(Date.now(), call.number('endTime', Infinity)))
      .reverse()
      .map((change) => ({
        controlTime: change.time,
        controlTimeStr: formatYmdHmsFromTs(change.time, site.zone),
        controlValue: change.value,
        controlMeaning: call.say(describeChange(device, change)),
        bizType: 'device_control',
      }));
  };

  return {
    'POST /quon/v1/homeRoom/searchRooms': (call) => {
      const site = getSite(world, call);
      // The extra room is listed only while some smart device belongs to no known room.
      const hasLoose = getSmartDevices(site).some((device) => getRoomOf(site, device) === UNASSIGNED);
      return [...getRooms(site), ...(hasLoose ? [UNASSIGNED] : [])].map((room) => toRoom(site, room, call));
    },
    'POST /quon/v1/homeRoom/searchRoomDevices': listRoomDevices,
    'POST /quon/v1/device/siteDeviceMonitorFlat': listRoomDevices,

    'POST /quon/v1/homeRoom/listDeviceStatusStatistics': (call) => {
      const devices = getSmartDevices(getSite(world, call));
      // One row per type, in order of first appearance: lamp, lock, lamp gives two rows. ofType
      // therefore has at least one device to take the name from. A device with an alarm is also
      // counted as online or offline.
      return [...new Set(devices.map(({ typeId }) => typeId))].map((typeId) => {
        const ofType = devices.filter((device) => device.typeId === typeId);
        return {
          deviceId: `type-${typeId}`,
          deviceTypeId: typeId,
          devTypeId: typeId,
          deviceTypeName: call.say(ofType[0]!.typeName),
          onlineCount: ofType.filter(({ isOnline }) => isOnline).length,
          offlineCount: ofType.filter(({ isOnline }) => !isOnline).length,
          alarmCount: ofType.filter(({ alarm }) => alarm).length,
        };
      });
    },

    'POST /quon/v1/device/control': (call) => {
      const { device } = getDevice(world, call);
      // Refused before the command is applied, so an offline device keeps its state.
      if (!device.isOnline) throw new Refusal('409', ['The device is offline', '设备已离线']);
      if (!applyCommand(device, call.text('actionItemField'), call.number('value'))) {
        throw new Refusal('400', ['The device does not know this command', '设备不支持该操作']);
      }
      return call.number('value');
    },

    'POST /quon/v1/device/devicePoint/listHisCurve': (call) => listHistory(call, Math.max(5, call.number('minuteInterval', 5)) * 60_000),
    'POST /quon/v1/device/devicePoint/listHisRecord': (call) => newestFirst(listHistory(call, 3_600_000)),
    'POST /quon/v1/device/devicePoint/pageHisRecord': (call) => call.page(newestFirst(listHistory(call, 3_600_000))),
    'GET /quon/v1/device/control/listHis': listCommands,
    'GET /quon/v1/device/control/pageHis': (call) => call.page(listCommands(call)),

    'GET /quon/v1/device/room/getByDeviceId': (call) => {
      const { site, device } = getDevice(world, call);
      return toRoom(site, getRoomOf(site, device), call);
    },

    'POST /quon/v1/homeRoom/saveRoom': (call) => {
      const site = getSite(world, call);
      const room: Room = { id: randomUUID(), name: readRoomName(site, call), icon: 'home-outline' };
      // readRoomName has thrown by now if the name is bad. The push changes the stored array
      // itself, so no rooms.set is needed.
      getRooms(site).push(room);
      return toRoom(site, room, call);
    },
    'POST /quon/v1/homeRoom/updateRoom': (call) => {
      const site = getSite(world, call);
      // The room is looked up first, so an unknown id gives 404 even when the name is bad too. The
      // new name is a single string, shown in both languages.
      findRoom(site, call.text('roomId')).name = readRoomName(site, call);
      return true;
    },
    'POST /quon/v1/homeRoom/removeRoom': (call) => {
      const site = getSite(world, call);
      const room = findRoom(site, call.text('roomId'));
      // The devices keep the old roomId; as it is no longer found, getRoomOf puts them under
      // UNASSIGNED.
      rooms.set(
        site,
        getRooms(site).filter((other) => other !== room),
      );
      return true;
    },
    'POST /quon/v1/homeRoom/batchSortRooms': (call) => {
      const site = getSite(world, call);
      const order = call.list('roomIds').map(String);
      // Rooms that the caller left out share the place after the last listed one, and the stable
      // sort keeps their order: living, kitchen, bedroom, hall with the ids bedroom, living become
      // bedroom, living, kitchen, hall.
      const place = ({ id }: Room) => (order.includes(id) ? order.indexOf(id) : order.length);
      getRooms(site).sort((a, b) => place(a) - place(b));
      return true;
    },
    'POST /quon/v1/homeRoom/saveRoomDevice': (call) => {
      const site = getSite(world, call);
      const ids = call.list('deviceIds').map(String);
      // Settled before the loop, so an unknown room is refused with no device moved. Ids that
      // match no smart device of the site are ignored.
      const roomId = call.text('roomId') === UNASSIGNED.id ? null : findRoom(site, call.text('roomId')).id;
      for (const device of getSmartDevices(site)) if (ids.includes(device.id)) device.roomId = roomId;
      return true;
    },
    'POST /quon/v1/homeRoom/removeRoomDevice': (call) => {
      getSite(world, call);
      getDevice(world, call).device.roomId = null;
      return true;
    },

    'POST /quon/v1/device/doorLock/status': (call) => getState(getDevice(world, call).device, LOCK),
    'POST /quon/v1/device/doorLock/control': (call) => {
      const { device } = getDevice(world, call);
      if (call.account.kind === 'installer') throw new Refusal('403', ['Only people of the home can unlock the door', '仅家庭成员可开锁']);
      // Both changes are written at once and no timer runs: opened at 50,000, the lock gets a
      // second entry dated 60,000. That one is not marked as a command, so listCommands leaves it
      // out.
      const now = Date.now();
      // The door locks itself again after ten seconds.
      device.changes.push({ time: now, configId: LOCK, value: 1, isCommand: true }, { time: now + 10_000, configId: LOCK, value: 0, isCommand: false });
      return true;
    },

    'POST /quon/v1/container/isContainerControlPasswordSet': (call) => getSite(world, call).controlPassword !== null,
    'POST /quon/v1/container/checkContainerControlPassword': (call) =>
      keys.decryptSecret(call.text('password'), call.text('publicKey')) === getSite(world, call).controlPassword,
  };
}
