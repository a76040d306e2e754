import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import type { Account } from './accountRecord';
import { notFoundText, Refusal, type Call, type Routes, type Text } from './call';
import { deviceIds } from './deviceRecord';
import { getDevices } from './devices';
import { noise } from './random';
import type { Site } from './sampleSites';
import { getSite, getVisibleSites, markOf, type World } from './world';

export type SecurityCategory = 'video' | 'entrance' | 'fire' | 'electrical';

export type Alarm = {
  id: string;
  site: Site;
  deviceId: string;
  category: SecurityCategory | null;
  level: 10 | 20 | 30 | 40;
  text: Text;
  /** What the description carries besides its text, such as the picture of a camera. */
  media: string;
  start: number;
  end: number | null;
  /** Somebody of the plant has taken note; that alone ends nothing. */
  isAcknowledged: boolean;
};

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/** A year, and a little to page on. */
const HISTORY_DAYS = 400;
const alarms = new WeakMap<Site, Alarm[]>();

type Event = Pick<Alarm, 'deviceId' | 'category' | 'level' | 'text'> & { minutes: number; chance: number; hour: number; media?: string };

function createAlarms(site: Site): Alarm[] {
  const ids = deviceIds(site);
  const make = (
    id: string,
    start: number,
    end: number | null,
    { deviceId, category, level, text, media = '' }: Omit<Event, 'minutes' | 'chance' | 'hour'>,
  ): Alarm => ({
    id: `${site.id}-${id}`,
    site,
    deviceId,
    category,
    level,
    text,
    media,
    start,
    end,
    isAcknowledged: false,
  });
  if (site.status === 3) {
    return [
      make('fault', Date.now() - 5 * HOUR, null, { deviceId: ids.pcs, category: 'electrical', level: 40, text: ['Grid voltage out of range', '电网电压超限'] }),
    ];
  }
  if (!site.isFullHome) return [];
  const camera = {
    deviceId: `${site.id}-camera-2`,
    category: 'video',
    level: 10,
    text: ['Motion detected', '检测到移动'],
    media: ' image=/file-service/file/view?id=garage-motion',
  } as const;
  const visitor = {
    deviceId: `${site.id}-camera-1`,
    category: 'video',
    level: 10,
    text: ['Somebody at the front door', '有人在门前'],
    // Stored under the camera's code, as such pictures are.
    media: ` image=/file-service/file/view?id=visitor deviceid=${site.id}-camera-1`,
  } as const;
  const events: Event[] = [
    { ...camera, minutes: 1, chance: 0.5, hour: 3 },
    { deviceId: ids.pcs, category: 'electrical', level: 20, text: ['Grid voltage out of range', '电网电压超限'], minutes: 6, chance: 0.2, hour: 13 },
    { deviceId: `${site.id}-door-front`, category: 'entrance', level: 20, text: ['Door left open', '门未关'], minutes: 14, chance: 0.3, hour: 17 },
    { deviceId: `${site.id}-smoke-kitchen`, category: 'fire', level: 30, text: ['Smoke detected', '检测到烟雾'], minutes: 3, chance: 0.06, hour: 18 },
    { deviceId: ids.charger, category: 'electrical', level: 20, text: ['The connector lost contact', '充电枪连接中断'], minutes: 9, chance: 0.1, hour: 22 },
    { ...visitor, minutes: 1, chance: 0.8, hour: 8 },
    { ...visitor, minutes: 2, chance: 0.7, hour: 16 },
    { deviceId: ids.battery, category: 'electrical', level: 10, text: ['Cell temperature high', '电芯温度偏高'], minutes: 35, chance: 0.12, hour: 14 },
    { deviceId: ids.meter, category: null, level: 10, text: ['Meter did not answer', '电表通讯中断'], minutes: 4, chance: 0.08, hour: 2 },
    { deviceId: ids.smartPanel, category: 'electrical', level: 40, text: ['Grid power lost', '电网停电'], minutes: 48, chance: 0.02, hour: 17 },
  ];
  const today = Math.floor(Date.now() / DAY) * DAY;
  const past = Array.from({ length: HISTORY_DAYS }, (_, index) => today - (HISTORY_DAYS - index) * DAY).flatMap((day) =>
    events.flatMap((event, index) => {
      const luck = noise(`${site.id} ${day} event ${index}`);
      const start = day + (event.hour + luck - 10) * HOUR;
      return luck < event.chance ? [make(`${day / DAY}-${index}`, Math.floor(start), Math.floor(start + event.minutes * 60_000), event)] : [];
    }),
  );
  return [
    ...past.sort((a, b) => a.start - b.start),
    make('leak', Date.now() - 7 * HOUR, null, { deviceId: `${site.id}-leak-kitchen`, category: null, level: 10, text: ['Battery low', '电量低'] }),
    make('motion', Date.now() - 2 * HOUR, null, camera),
  ];
}

/** Oldest first. */
export function getAlarms(site: Site): Alarm[] {
  const known = alarms.get(site) ?? createAlarms(site);
  alarms.set(site, known);
  return known;
}

export const isRead = (world: World, account: Account, id: string) => world.read.has(markOf(account, id));

/** What is over or taken note of needs nobody's attention any more. */
const isSeen = (world: World, account: Account, { id, end, isAcknowledged }: Alarm) => end !== null || isAcknowledged || isRead(world, account, id);

export const listUnreadAlarms = (world: World, account: Account) =>
  getVisibleSites(world, account).flatMap((site) => getAlarms(site).filter((alarm) => !isSeen(world, account, alarm)));

const levelNames: Record<Alarm['level'], Text> = {
  40: ['Critical', '紧急'],
  30: ['Major', '重要'],
  20: ['Minor', '次要'],
  10: ['Warning', '提示'],
};

export function createAlarmRoutes(world: World): Routes {
  const toRecord = (alarm: Alarm, call: Call) => {
    const { id, site, deviceId, level, text, media, start, end } = alarm;
    const device = getDevices(site).find((one) => one.id === deviceId);
    const startTimeStr = formatYmdHmsFromTs(start, site.zone);
    return {
      alarmId: id,
      homeId: site.id,
      homeName: call.say(site.name),
      deviceId,
      deviceName: device && call.say(device.name),
      deviceTypeId: device?.typeId,
      deviceTypeName: device && call.say(device.typeName),
      deviceSn: device?.serial,
      pointName: call.say(text),
      alarmType: call.say(text),
      alarmDesc: call.say(text) + media,
      alarmLevel: level,
      alarmLevelName: call.say(levelNames[level]),
      alarmStatus: end === null ? 1 : 0,
      readStatus: isSeen(world, call.account, alarm) ? 1 : 0,
      startTime: start,
      startTimeStr,
      lastAlarmTimeStr: startTimeStr,
      lastRegressTime: end,
      lastRegressTimeStr: end === null ? '' : formatYmdHmsFromTs(end, site.zone),
    };
  };

  /** Newest first. */
  const findAlarms = (call: Call): Alarm[] => {
    const sites = call.text('homeId') ? [getSite(world, call)] : getVisibleSites(world, call.account);
    const [deviceId, typeId] = [call.text('deviceId'), call.text('deviceTypeId')];
    return sites
      .flatMap(getAlarms)
      .filter((alarm) => !deviceId || alarm.deviceId === deviceId)
      .filter(({ site, deviceId: id }) => !typeId || getDevices(site).find((one) => one.id === id)?.typeId === typeId)
      .filter(({ level }) => !call.text('alarmLevel') || level === call.number('alarmLevel'))
      .filter(({ end }) => !call.text('alarmStatus') || (end === null ? 1 : 0) === call.number('alarmStatus'))
      .filter(({ start }) => start >= call.number('startTime') && start <= call.number('endTime', Infinity))
      .sort((a, b) => b.start - a.start);
  };

  const acknowledge = (noted: Alarm[]) => {
    for (const alarm of noted) alarm.isAcknowledged = true;
    return true;
  };

  const toSecurityEvent = ({ id, site, deviceId, category, level, text, media, start }: Alarm, call: Call) => {
    const device = getDevices(site).find((one) => one.id === deviceId);
    return {
      alarmId: id,
      containerId: site.id,
      categoryCode: category,
      alarmType: id.split('-').at(-1),
      strAlarmTypeName: call.say(text),
      alarmLevel: level,
      alarmDesc: call.say(text) + media,
      deviceId,
      deviceName: device && call.say(device.name),
      deviceTypeId: device?.typeId,
      deviceTypeName: device && call.say(device.typeName),
      startTime: start,
      startTimeShow: formatYmdHmsFromTs(start, site.zone),
    };
  };

  return {
    'POST /quon/v1/msg/listAlarmMsg': (call) => call.page(findAlarms(call)).list.map((alarm) => toRecord(alarm, call)),

    'POST /quon/v1/msg/getAlarmMsg': (call) => {
      const alarm = getVisibleSites(world, call.account)
        .flatMap(getAlarms)
        .find(({ id }) => id === call.text('alarmId'));
      if (!alarm) throw new Refusal('404', notFoundText);
      return toRecord(alarm, call);
    },

    'POST /quon/v1/msg/getLatestAlarm': (call) => {
      const alarm = getAlarms(getSite(world, call)).findLast(({ deviceId, end }) => deviceId === call.text('deviceId') && end === null);
      return alarm ? toRecord(alarm, call) : null;
    },

    'POST /quon/v1/msg/listAlarmLevelDropDown': (call) =>
      Object.entries(levelNames)
        .reverse()
        .map(([alarmLevel, name]) => ({ alarmLevel: Number(alarmLevel), alarmLevelName: call.say(name) })),

    'POST /quon/v1/msg/confirmAlarm': (call) => {
      const ids = call.list('alarmIds').map(String);
      return acknowledge(getAlarms(getSite(world, call)).filter(({ id }) => ids.includes(id)));
    },
    'POST /quon/v1/msg/confirmAllAlarm': (call) => acknowledge(getAlarms(getSite(world, call))),

    'GET /quon/v2/alarm/count': (call) => ({ count: getAlarms(getSite(world, call)).filter(({ end }) => end === null).length, degraded: false }),

    'POST /quon/v2/alarm/page': (call) => {
      const [category, statuses] = [call.text('categoryCode'), call.list('alarmStatusArr').map(Number)];
      const found = findAlarms(call)
        .filter((alarm) => alarm.category !== null && (!category || alarm.category === category))
        .filter(({ end }) => statuses.length === 0 || statuses.includes(end === null ? 1 : 0));
      const page = call.page(found);
      return { ...page, list: page.list.map((alarm) => toSecurityEvent(alarm, call)) };
    },
  };
}
