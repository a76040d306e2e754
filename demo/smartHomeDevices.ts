/*
 * Simulates the smart home devices of a sample site: what they report, which commands they take
 * and how a command changes them. A table looked up by typeId describes the points and commands,
 * and the functions that read or control a device work from it. A device stores timed changes
 * instead of a current state; getState finds the latest one that is due, so a change dated ahead
 * takes effect by itself. That list must stay in ascending time order. Measured values are
 * computed for the time asked and are not stored.
 */
import type { Call, Text } from './call';
import { inUserUnit, toItem, type Change, type Device, type Item } from './deviceRecord';
import { noise, round } from './random';
import type { Site } from './sampleSites';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

type Point = {
  id: string;
  field?: string;
  label: Text;
  unit?: string;
  /** The words for 0, 1 and 2 of a point that follows the device's changes. */
  words?: readonly Text[];
  /** A measured value; without it the point follows the device's changes. */
  read?: (device: Device, time: number) => number;
};
/**
 * Two commands may share an id, and then field or value tells them apart. The point is the id of
 * the point whose state the command sets. Where value is missing, as for brightness, the caller
 * must supply it.
 */
type Command = { id: string; field: string; label: Text; key?: string; point: string; value?: number };
/**
 * The order of points matters: makeChanges writes history for the first one, and getOnOffStatus
 * reads the first one. In a kind with a switch, that switch has to lead.
 */
type Kind = {
  name: Text;
  points: Point[];
  commands: Command[];
  /**
   * An even number leaves the device at 0 when a day ends, because the made changes alternate
   * between 1 and 0.
   */
  changesPerDay?: number;
  /** How long a commanded change takes; meanwhile the device can be stopped. */
  travelMs?: number;
};

const offOn: readonly Text[] = [
  ['Off', '关闭'],
  ['On', '开启'],
];
const closedOpen: readonly Text[] = [
  ['Closed', '关闭'],
  ['Open', '打开'],
];
/** The state of a cover that moves or was stopped. */
const HALFWAY = 2;
const normalAlarm: readonly Text[] = [
  ['Normal', '正常'],
  ['Alarm', '告警'],
];

/**
 * Searches from the end, so the list must run from oldest to newest; of two changes with the same
 * time, the one added last wins. Later changes are skipped, which hides a cover's arrival until it
 * is due. A point without changes reads 0.
 */
export const getState = (device: Device, id: string, time = Date.now()) =>
  device.changes.findLast((change) => change.configId === id && change.time <= time)?.value ?? 0;

/** A value that swings around its middle, highest at three in the afternoon UTC+10. */
const swing = (middle: number, range: number) => (device: Device, time: number) =>
  round(middle + range * Math.cos(((time / HOUR - 5) * Math.PI) / 12) + noise(`${device.id} ${Math.floor(time / (HOUR / 4))}`) * range * 0.3, 1);

/**
 * Looks up the switch at the same moment as the reading, so past power matches past switching. The
 * noise text changes every 300,000 ms, which holds a value steady for five minutes. With value 185
 * and a noise of 0.5 the result is 185 times (0.95 + 0.05), or 185.
 */
const whileOn = (point: string, value: number) => (device: Device, time: number) =>
  getState(device, point, time) === 0 ? 0 : round(value * (0.95 + 0.1 * noise(`${device.id} ${Math.floor(time / 300_000)}`)), 1);

/**
 * Both commands carry the same id. A caller that sends the id has to send 0 or 1 with it, since
 * applyCommand otherwise takes the first of the two, which switches on.
 */
const switchOnOff = (id: string, point: string, on: string, off: string): Command[] => [
  { id, field: on, label: ['On', '开'], key: `${id}_on`, point, value: 1 },
  { id, field: off, label: ['Off', '关'], key: `${id}_off`, point, value: 0 },
];
const openClose = (typeId: string): Command[] => [
  { id: `${typeId}_coverOpen_yk`, field: 'coverOpen', label: ['Open', '打开'], point: `${typeId}_switch_yx`, value: 1 },
  { id: `${typeId}_coverStop_yk`, field: 'coverStop', label: ['Stop', '停止'], point: `${typeId}_switch_yx`, value: HALFWAY },
  { id: `${typeId}_coverClose_yk`, field: 'coverClose', label: ['Close', '关闭'], point: `${typeId}_switch_yx`, value: 0 },
];
const cover = (typeId: string, name: Text): Kind => ({
  name,
  points: [{ id: `${typeId}_switch_yx`, field: 'coverStatus', label: ['Position', '开合状态'], words: [...closedOpen, ['Partly open', '部分打开']] }],
  commands: openClose(typeId),
  changesPerDay: 2,
  travelMs: 5000,
});
/**
 * Takes the field from the id, so smokeDetector_smokeStatus_yx gives smokeStatus. With
 * changesPerDay left at 0 there is no history, and the sensor shows its first word.
 */
const sensor = (name: Text, id: string, label: Text, words: readonly Text[], changesPerDay = 0): Kind => ({
  name,
  points: [{ id, field: id.split('_')[1], label, words }],
  commands: [],
  changesPerDay,
});

/**
 * The point named in whileOn must equal the id of the switch, or the reading stays at 0. A
 * negative range turns swing upside down: swing(54, -6) puts humidity at its lowest around the
 * time the temperature peaks. The breaker's words run opposite to a door's, as its 0 means open
 * and no current.
 */
const kinds: Record<string, Kind> = {
  smartSocket: {
    name: ['Smart socket', '智能插座'],
    points: [
      { id: 'smartSocket_socketStatus_yx', field: 'socketStatus', label: ['Switch', '开关状态'], words: offOn },
      { id: 'smartSocket_power_yc', label: ['Power', '功率'], unit: 'W', read: whileOn('smartSocket_socketStatus_yx', 185) },
    ],
    commands: switchOnOff('smartSocket_socketStatus_yk', 'smartSocket_socketStatus_yx', 'socketStatusOn', 'socketStatusOff'),
    changesPerDay: 2,
  },
  smartCircuitBreaker: {
    name: ['Smart breaker', '智能断路器'],
    points: [
      {
        id: 'smartCircuitBreaker_switchStatus_yx',
        field: 'switchStatus',
        label: ['Breaker', '分合状态'],
        words: [
          ['Open', '分闸'],
          ['Closed', '合闸'],
        ],
      },
      { id: 'smartCircuitBreaker_current_yc', label: ['Current', '电流'], unit: 'A', read: whileOn('smartCircuitBreaker_switchStatus_yx', 3.2) },
      { id: 'smartCircuitBreaker_voltage_yc', label: ['Voltage', '电压'], unit: 'V', read: swing(231, 2) },
    ],
    commands: switchOnOff('smartCircuitBreaker_switch_yk', 'smartCircuitBreaker_switchStatus_yx', 'switchOn', 'switchOff'),
  },
  lightSmartController: {
    name: ['Smart light', '智能灯控'],
    points: [
      { id: 'lightSmartController_switch_yx', field: 'switchStatus', label: ['Switch', '开关状态'], words: offOn },
      { id: 'lightSmartController_brightness_yc', field: 'brightnessStatus', label: ['Brightness', '亮度'], unit: '%' },
    ],
    commands: [
      ...switchOnOff('lightSmartController_switch_yk', 'lightSmartController_switch_yx', 'switchOn', 'switchOff'),
      { id: 'lightSmartController_brightness_yk', field: 'brightness', label: ['Brightness', '亮度'], point: 'lightSmartController_brightness_yc' },
    ],
    changesPerDay: 4,
  },
  smartLightSwitch: {
    name: ['Light switch', '灯光开关'],
    points: [{ id: 'lightSwitchController_switch_yx', field: 'lightSwitchStatus', label: ['Switch', '开关状态'], words: offOn }],
    commands: switchOnOff('lightSwitchController_switch_yk', 'lightSwitchController_switch_yx', 'lightSwitchOn', 'lightSwitchOff'),
    changesPerDay: 4,
  },
  smartWindowCurtain: cover('smartWindowCurtain', ['Curtain', '智能窗帘']),
  smartCurtain: cover('smartCurtain', ['Roller shutter', '智能卷帘']),
  temperatureHumiditySensor: {
    name: ['Climate sensor', '温湿度传感器'],
    points: [
      { id: 'temperatureHumiditySensor_temperature_yc', field: 'temperature', label: ['Temperature', '温度'], unit: '℃', read: swing(22.5, 2.5) },
      { id: 'temperatureHumiditySensor_humidity_yc', field: 'humidity', label: ['Humidity', '湿度'], unit: '%', read: swing(54, -6) },
    ],
    commands: [],
  },
  smokeDetector: sensor(['Smoke detector', '烟雾传感器'], 'smokeDetector_smokeStatus_yx', ['Smoke', '烟雾状态'], normalAlarm),
  cobj: {
    name: ['Gas sensor', '气体传感器'],
    points: [{ id: 'cobj_concentration_yc', label: ['CO', '一氧化碳浓度'], unit: 'ppm', read: swing(3, 1) }],
    commands: [],
  },
  waterImmersionSensor: sensor(['Water leak sensor', '水浸传感器'], 'waterImmersionSensor_waterLeak_yx', ['Water', '水浸状态'], normalAlarm),
  magneticDoorSensor: sensor(['Door sensor', '门磁传感器'], 'magneticDoorSensor_openStatus_yx', ['Door', '门状态'], closedOpen, 6),
  doorWindowSensor: sensor(['Window sensor', '门窗传感器'], 'doorWindowSensor_openStatus_yx', ['Window', '窗状态'], closedOpen, 2),
  humanBodyInductionSensor: sensor(
    ['Motion sensor', '人体传感器'],
    'humanBodyInductionSensor_motion_yx',
    ['Motion', '人体状态'],
    [
      ['Nobody', '无人'],
      ['Motion detected', '有人'],
    ],
    10,
  ),
  smartSiren: sensor(['Siren', '智能警笛'], 'smartSiren_alarm_yx', ['Siren', '警笛状态'], normalAlarm),
  smartLock: sensor(
    ['Smart lock', '智能门锁'],
    'smartLock_status_yx',
    ['Lock', '门锁状态'],
    [
      ['Locked', '已上锁'],
      ['Unlocked', '已开锁'],
    ],
  ),
  roru: { name: ['Gateway', '多模网关'], points: [], commands: [] },
  yscamera: { name: ['Camera', '摄像头'], points: [], commands: [] },
};

export const getKindName = (typeId: string): Text => kinds[typeId]?.name ?? typeId;

/** A history of use; pairs of on and off, never in the future. */
function makeChanges(id: string, { points, commands, changesPerDay = 0 }: Kind, days: number): Change[] {
  // Kinds without points, like the gateway, and kinds that start with a measured point, like the
  // climate sensor, have no words here and get no history.
  const [point] = points;
  if (!point?.words) return [];
  const today = Math.floor(Date.now() / DAY) * DAY;
  const changes: Change[] = [];
  for (let day = today - days * DAY; day <= today; day += DAY) {
    for (let index = 0; index < changesPerDay; index++) {
      // Splits the day into equal slots with one change in each, which keeps the list in time
      // order while noise lies between 0 and 1. With 4 changes a day, index 1 and noise 0.5 give
      // 1.5 / 4 of a day, or 09:00 UTC.
      const time = day + ((index + noise(`${id} ${day} ${index}`)) / changesPerDay) * DAY;
      changes.push({ time: Math.floor(time), configId: point.id, value: (index + 1) % 2, isCommand: commands.length > 0 });
    }
  }
  // Today's later slots are still ahead. Left in, they would make applyCommand take a resting
  // cover for a moving one.
  return changes.filter(({ time }) => time < Date.now());
}

/**
 * Fields in more are laid over the built device last, so changes given there replace the made
 * history altogether. The site id goes in front of the device id, so two sites can use the same
 * short id. An unknown typeId still gives a device, one without points or commands.
 */
export function makeSmartHomeDevice(
  site: Site,
  id: string,
  typeId: string,
  name: Text,
  model: string,
  roomId: string | null,
  more: Partial<Device> = {},
): Device {
  const kind = kinds[typeId] ?? { name: typeId, points: [], commands: [] };
  return {
    id: `${site.id}-${id}`,
    domain: 2,
    typeId,
    typeName: kind.name,
    name,
    model,
    modelName: model,
    factoryId: 'device_factory_0011',
    factory: 'Sample Home',
    serial: `SH${String(Math.floor(noise(`${site.id} ${id}`) * 1e8)).padStart(8, '0')}`,
    roomId,
    isOnline: true,
    alarm: null,
    battery: null,
    changes: makeChanges(id, kind, site.isFullHome ? 365 : 10),
    settings: {},
    ...more,
  };
}

const guestRoomDevices = [
  { id: 'light', typeId: 'smartLightSwitch', name: ['light', '灯'], model: 'shellyls' },
  { id: 'socket', typeId: 'smartSocket', name: ['socket', '插座'], model: 'smartsocket' },
  { id: 'curtain', typeId: 'smartWindowCurtain', name: ['curtain', '窗帘'], model: 'shellycover' },
  { id: 'climate', typeId: 'temperatureHumiditySensor', name: ['climate', '温湿度'], model: 'shellyh&t' },
  { id: 'door', typeId: 'magneticDoorSensor', name: ['door', '房门'], model: 'mc' },
] as const;

/**
 * A site with 2 guest rooms gets 10 devices: light-1 to door-1 in guest-1, then light-2 to door-2
 * in guest-2.
 */
const createGuestRoomDevices = (site: Site) =>
  Array.from({ length: site.guestRooms }, (_, index) => index + 1).flatMap((room) =>
    guestRoomDevices.map(({ id, typeId, name, model }) =>
      makeSmartHomeDevice(site, `${id}-${room}`, typeId, [`Room ${room} ${name[0]}`, `${room}号房${name[1]}`], model, `guest-${room}`, {
        isOnline: noise(`${site.id} ${id} ${room}`) > 0.03,
      }),
    ),
  );

export function createSmartHomeDevices(site: Site): Device[] {
  if (!site.isFullHome) return createGuestRoomDevices(site);
  const device = (...details: [id: string, typeId: string, name: Text, model: string, roomId: string | null, more?: Partial<Device>]) =>
    makeSmartHomeDevice(site, ...details);
  // The breaker's kind makes no history, so without this one change it would read as open and its
  // current as 0.
  const isOn = (configId: string, value = 1): Partial<Device> => ({ changes: [{ time: Date.now() - 3 * HOUR, configId, value, isCommand: true }] });
  return [
    device('lamp-living', 'lightSmartController', ['Living room lamp', '客厅灯'], 'shellysmartls', 'living', {
      changes: [
        { time: Date.now() - 2 * DAY, configId: 'lightSmartController_brightness_yc', value: 70, isCommand: true },
        { time: Date.now() - 2 * HOUR, configId: 'lightSmartController_switch_yx', value: 1, isCommand: true },
      ],
    }),
    device('curtain-living', 'smartWindowCurtain', ['Living room curtain', '客厅窗帘'], 'shellycover', 'living'),
    device('socket-tv', 'smartSocket', ['TV socket', '电视插座'], 'smartsocket', 'living'),
    device('socket-garden', 'smartSocket', ['Garden socket', '花园插座'], 'smartsocket', null, { isOnline: false }),
    device('climate-living', 'temperatureHumiditySensor', ['Living room climate', '客厅温湿度'], 'shellyh&t', 'living', { battery: 82 }),
    device(
      'breaker-kitchen',
      'smartCircuitBreaker',
      ['Kitchen breaker', '厨房断路器'],
      'device_model_0001',
      'kitchen',
      isOn('smartCircuitBreaker_switchStatus_yx'),
    ),
    device('smoke-kitchen', 'smokeDetector', ['Kitchen smoke detector', '厨房烟感'], 'shellysd', 'kitchen', { battery: 91 }),
    device('gas-kitchen', 'cobj', ['Kitchen gas sensor', '厨房气体传感器'], 'c1-w', 'kitchen'),
    device('leak-kitchen', 'waterImmersionSensor', ['Sink leak sensor', '水槽水浸'], 'shellywl', 'kitchen', { battery: 12, alarm: ['Battery low', '电量低'] }),
    device('light-bedroom', 'smartLightSwitch', ['Bedroom light', '卧室灯'], 'shellyls', 'bedroom'),
    device('climate-bedroom', 'temperatureHumiditySensor', ['Bedroom climate', '卧室温湿度'], 'shellyh&t', 'bedroom', { battery: 76 }),
    device('window-bedroom', 'doorWindowSensor', ['Bedroom window', '卧室窗户'], 'device_model_0006', 'bedroom', { battery: 64 }),
    device('lock-front', 'smartLock', ['Front door lock', '前门门锁'], 'smart-lock', 'hall', { battery: 76 }),
    device('door-front', 'magneticDoorSensor', ['Front door', '前门'], 'mc', 'hall', { battery: 88 }),
    device('motion-hall', 'humanBodyInductionSensor', ['Hall motion', '门厅人体感应'], 'shellyms', 'hall', { battery: 58 }),
    device('gateway', 'roru', ['Gateway', '网关'], 'device_model_0013', 'hall'),
    device('shutter-garage', 'smartCurtain', ['Garage shutter', '车库卷帘'], 'shellyrollingshutter', 'garage'),
    device('siren-garage', 'smartSiren', ['Garage siren', '车库警笛'], 'hs2wd-e-eu', null, { isOnline: false }),
    device('camera-1', 'yscamera', ['Front garden camera', '前院摄像头'], 'device_model_0004', null, { serial: 'C10000001' }),
    device('camera-2', 'yscamera', ['Garage camera', '车库摄像头'], 'device_model_0004', 'garage', { serial: 'C10000002' }),
  ];
}

function readPoint(device: Device, { id, field, label, unit, words, read }: Point, time: number, call: Call): Item {
  const measured = read ? read(device, time) : getState(device, id, time);
  return inUserUnit({ id, field, label, show: words?.[measured], value: measured, unit }, call);
}

export function getPointItems(device: Device, call: Call, time = Date.now()): Item[] {
  return (kinds[device.typeId]?.points ?? []).map((point) => readPoint(device, point, time, call));
}

/** The switch that cards and lists show, when the device has one. */
export function getOnOffStatus(device: Device): number | undefined {
  const kind = kinds[device.typeId];
  // Having commands is what tells a switch from a sensor here. A cover can also return 2, while it
  // moves or after a stop, so the result is more than on or off.
  return kind && kind.commands.length > 0 ? getState(device, kind.points[0]!.id) : undefined;
}

/**
 * A command without a value of its own is marked passValue true, and the caller has to send one.
 * The label key falls back to the id, but on and off share an id and therefore bring their own
 * keys. The fields after the spread override what toItem returns.
 */
export const getCommandItems = (device: Device, call: Call) =>
  (kinds[device.typeId]?.commands ?? []).map(({ id, field, label, key, value }, index) => ({
    ...toItem({ id, field, label, value: '', extra: value === undefined ? { passValue: 'true' } : { value: String(value), passValue: 'false' } }, index, call),
    labelI18nKey: key ?? id,
    valueShow: null,
  }));

export const getCommands = (typeId: string): readonly Command[] => kinds[typeId]?.commands ?? [];

/** Puts a command into effect, at once or when its turn comes; null when the device has no such command. */
export function applyCommand(device: Device, field: string, value?: number, time = Date.now()): Change | null {
  const named = getCommands(device.typeId).filter((command) => command.field === field || command.id === field);
  // An id such as smartSocket_socketStatus_yk matches both on and off, and the value decides: 0
  // picks off. If no command has that value the first match is used, which is how brightness is
  // found.
  const command = named.find((one) => one.value === value) ?? named[0];
  // A fixed value beats the one passed in, so socketStatusOff with 1 still switches off.
  const next = command?.value ?? value;
  if (!command || next === undefined) return null;
  const change = { time, configId: command.point, value: next, isCommand: true };
  const { travelMs } = kinds[device.typeId]!;
  if (travelMs) {
    const isLater = (other: Change) => other.time > time;
    // Has to be read before the later changes are removed, or no movement would be found.
    const isMoving = device.changes.some(isLater);
    // Whatever it was doing ends here.
    device.changes = device.changes.filter((other) => !isLater(other));
    // Stopping a cover at rest leaves its state and history as they were, yet the caller gets a
    // change, because null means there was nothing to carry out.
    if (next === HALFWAY && !isMoving) return change;
    // Opening a closed cover at time 0 writes 2 at 0 and 1 at 5000. A close at 2000 drops the
    // change at 5000, finds state 2, and writes 2 at 2000 and 0 at 7000. A cover already in the
    // asked position skips this step.
    if (next !== HALFWAY && next !== getState(device, command.point, time)) {
      device.changes.push({ ...change, value: HALFWAY, isCommand: false });
      // The same object is returned, so the caller sees the time of arrival, not of the command.
      change.time += travelMs;
    }
  }
  device.changes.push(change);
  // The given time may lie before changes already in the list. Sorting keeps the order of equal
  // times, so the newest command still wins in getState.
  device.changes.sort((a, b) => a.time - b.time);
  return change;
}

export const describeChange = (device: Device, { configId, value }: Change): Text => {
  const point = kinds[device.typeId]?.points.find(({ id }) => id === configId);
  return point?.words?.[value] ?? `${value}${point?.unit ?? ''}`;
};

/** Readings of the asked points: measured ones at an even pace, the others whenever they changed. */
export function listReadings(
  device: Device,
  { configIds, from, to, interval }: { configIds: string[]; from: number; to: number; interval: number },
  call: Call,
) {
  const points = (kinds[device.typeId]?.points ?? []).filter(({ id }) => configIds.length === 0 || configIds.includes(id));
  const end = Math.min(to, Date.now());
  // Rounds up to a multiple of the interval, so a start at 07:03 with five minutes begins at
  // 07:05. The interval must be above 0.
  const first = Math.ceil(from / interval) * interval;
  return points.flatMap((point) => {
    // Both ends count: 0 to 600,000 with an interval of 300,000 gives 3 times. A point that
    // follows changes yields nothing if none fall within the range.
    const times = point.read
      ? Array.from({ length: Math.max(0, Math.floor((end - first) / interval) + 1) }, (_, index) => first + index * interval)
      : device.changes.filter(({ configId, time }) => configId === point.id && time >= from && time <= end).map(({ time }) => time);
    return times.map((time) => ({ time, point: { id: point.id, label: point.label }, item: readPoint(device, point, time, call) }));
  });
}
