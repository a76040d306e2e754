/*
 * Builds a made-up home: a list of rooms and a list of devices, each device carrying the points
 * that describe its current state. Small helpers fill in what repeats, so an entry states only
 * what differs from an online device without an alarm. Both lists come from functions and are
 * built anew on each call, so a change made to one result does not show up in the next. Devices
 * refer to rooms by roomId, and apart from the unassigned room those ids are written out in both
 * places, so they must be changed together.
 */
import type { SmartHomeDeviceRecord, SmartHomeRoom } from '@/services/api/smartHomeRecords';

export type SamplePoint = {
  configId: string;
  pointId: string;
  pointName: string;
  pointType: string;
  pointTypeName: string;
  value: string | number;
  valueShow?: string;
  unit?: string;
  field?: string;
  controlType?: string;
  label?: string;
  itemAction?: string;
};

export type SampleDevice = SmartHomeDeviceRecord & {
  deviceId: string;
  deviceTypeId: string;
  deviceTypeName: string;
  realData: Record<string, string>;
  actionItemValue: SamplePoint[];
};

export const DEFAULT_HOME_ID = 'mock-home-001';
export const UNASSIGNED = { roomId: 'unassigned', roomName: '未分配' };
/**
 * Serves as the deviceId of one curtain below and is compared with again when histories are made,
 * which is how that curtain gets readings and commands of its own.
 */
export const CURTAIN_WITH_HISTORY = 'mock-window-curtain-living';

const room = (roomId: string, roomName: string, icon: string): SmartHomeRoom => ({ homeId: DEFAULT_HOME_ID, roomId, roomName, icon });

export const createRooms = (): SmartHomeRoom[] => [
  room('living-room', '客厅', 'sofa-outline'),
  room('bedroom-main', '主卧', 'bed-king-outline'),
  room('kitchen', '厨房', 'silverware-fork-knife'),
  room('balcony', '阳台', 'weather-sunny'),
  room(UNASSIGNED.roomId, UNASSIGNED.roomName, 'home-off-outline'),
];

/**
 * Uses configId for pointId and pointType too, and the name for pointTypeName. The spread comes
 * last, so more can replace these: contact passes pointType 'contact' while configId and pointId
 * stay 'openStatus'.
 */
const point = (configId: string, pointName: string, value: string | number, more: Partial<SamplePoint> = {}): SamplePoint => ({
  configId,
  pointId: configId,
  pointName,
  pointType: configId,
  pointTypeName: pointName,
  value,
  ...more,
});

/**
 * The shown word comes from the caller because it differs by device: 1 reads 合闸 on the breaker and
 * 开启 on a curtain.
 */
const switchPoint = (value: number, valueShow: string) => point('switch', '开关', value, { controlType: 'switch', valueShow });
const battery = (percent: number) => point('battery', '电量', String(percent), { unit: '%' });
const contact = (value: number, valueShow: string) => point('openStatus', '门磁状态', value, { pointType: 'contact', valueShow });

/**
 * room is a key of its own and not the roomId: kitchen devices carry 'dining' here and balcony
 * devices 'guest'.
 */
type Given = Pick<SmartHomeDeviceRecord, 'communicationStatus' | 'onOffStatus' | 'alarmStatus' | 'batteryRemainPercent'> & {
  room: string;
  online?: boolean;
  alarmStatusName?: string;
  alarmCount?: number;
  realData?: Record<string, string>;
  actionItemValue: SamplePoint[];
};

/**
 * Lays more over the defaults, so a field given there wins, even one given as undefined.
 * communicationStatusName is worked out from more beforehand: 0 gives 离线, while 1 or nothing gives
 * 在线. online does not follow from communicationStatus, nor alarmStatusName from alarmStatus; an
 * entry sets each of them by itself.
 */
function device(deviceId: string, name: string, deviceTypeId: string, deviceTypeName: string, [roomId, roomName]: [string, string], more: Given): SampleDevice {
  return {
    id: deviceId,
    deviceId,
    name,
    deviceName: name,
    deviceTypeId,
    devTypeId: deviceTypeId,
    deviceTypeName,
    roomId,
    roomName,
    online: true,
    communicationStatus: 1,
    communicationStatusName: more.communicationStatus === 0 ? '离线' : '在线',
    alarmStatus: 0,
    alarmStatusName: '正常',
    realData: {},
    ...more,
  };
}

/**
 * The tuple type is needed: without it the array would be inferred as string[], which device does
 * not accept for its room.
 */
const living: [string, string] = ['living-room', '客厅'];
const bedroom: [string, string] = ['bedroom-main', '主卧'];
const kitchen: [string, string] = ['kitchen', '厨房'];
const balcony: [string, string] = ['balcony', '阳台'];

/**
 * realData holds texts with the unit attached, such as '386W', while a point keeps '386' and 'W'
 * apart; batteryRemainPercent likewise repeats the number passed to battery. Nothing ties the two
 * together, so a changed figure must be changed in both.
 */
export const createDevices = (): SampleDevice[] => [
  device('mock-socket-living', '客厅插座', 'smartSocket', '智能插座', living, {
    room: 'living',
    onOffStatus: 1,
    realData: { power: '386W', energy: '2.8kWh' },
    actionItemValue: [
      point('smartSocket_socketStatus_yx', '开关状态', 1, { pointType: 'switch', valueShow: '1.0', field: 'socketStatus', controlType: 'switch' }),
      point('power', '功率', '386', { unit: 'W' }),
      point('energy', '用电', '2.8', { unit: 'kWh' }),
    ],
  }),
  device('mock-breaker-kitchen', '厨房断路器', 'smartCircuitBreaker', '智能断路器', kitchen, {
    room: 'dining',
    onOffStatus: 1,
    realData: { current: '3.2A', voltage: '231V' },
    actionItemValue: [switchPoint(1, '合闸'), point('current', '电流', '3.2', { unit: 'A' }), point('voltage', '电压', '231', { unit: 'V' })],
  }),
  device('mock-temp-bedroom', '主卧温湿度', 'temperatureHumiditySensor', '温湿度传感器', bedroom, {
    room: 'master',
    batteryRemainPercent: 82,
    realData: { temperature: '24.1℃', humidity: '56%' },
    actionItemValue: [point('temperature', '温度', '24.1', { unit: '℃' }), point('humidity', '湿度', '56', { unit: '%' }), battery(82)],
  }),
  device('mock-smoke-kitchen', '厨房烟感', 'smokeDetector', '烟雾报警器', kitchen, {
    room: 'dining',
    alarmStatus: 1,
    alarmStatusName: '告警',
    alarmCount: 1,
    batteryRemainPercent: 91,
    actionItemValue: [point('smokeStatus', '烟雾状态', '告警', { pointType: 'alarm', valueShow: '告警' }), battery(91)],
  }),
  device('mock-door-balcony', '阳台门磁', 'doorWindowSensor', '门窗传感器', balcony, {
    room: 'guest',
    online: false,
    communicationStatus: 0,
    batteryRemainPercent: 67,
    actionItemValue: [contact(0, '关闭'), battery(67)],
  }),
  device('mock-light-unassigned', '未分配灯', 'smartLightSwitch', '智能灯开关', [UNASSIGNED.roomId, UNASSIGNED.roomName], {
    room: 'unmatched',
    communicationStatus: 0,
    onOffStatus: 0,
    alarmStatus: 1,
    alarmStatusName: '告警',
    actionItemValue: [switchPoint(0, '关闭'), point('colorTemperature', '色温', '40', { unit: '%' }), point('brightness', '亮度', '60', { unit: '%' })],
  }),
  device('mock-light-smart-living', '客厅智能灯', 'lightSmartController', 'lightSmartController', living, {
    room: 'living',
    onOffStatus: 1,
    realData: { brightness: '72%' },
    actionItemValue: [
      point('lightSmartController_switch_yx', '开关', 1, {
        pointType: 'switch',
        field: 'switchStatus',
        valueShow: '开启',
        label: '开关',
        itemAction: 'ONLY_SHOW',
      }),
      point('lightSmartController_brightness_yc', '亮度', '72', {
        pointType: 'brightness',
        field: 'brightnessStatus',
        unit: '%',
        label: '亮度',
        itemAction: 'ONLY_SHOW',
      }),
    ],
  }),
  device('mock-magnetic-door-living', '客厅门磁', 'magneticDoorSensor', '门磁', living, {
    room: 'living',
    batteryRemainPercent: 88,
    actionItemValue: [contact(0, '关闭'), battery(88)],
  }),
  device('mock-curtain-balcony', '阳台窗帘', 'smartCurtain', '智能窗帘', balcony, {
    room: 'guest',
    onOffStatus: 1,
    realData: { state: '开启', position: '68%' },
    actionItemValue: [switchPoint(1, '开启'), point('position', '位置', '68', { unit: '%' }), point('tiltAngle', '角度', '30', { unit: '°' })],
  }),
  device(CURTAIN_WITH_HISTORY, '客厅窗帘', 'smartWindowCurtain', '智能窗帘电机', living, {
    room: 'living',
    onOffStatus: 0,
    realData: { state: '关闭', position: '0%' },
    actionItemValue: [switchPoint(0, '关闭'), point('position', '位置', '0', { unit: '%' })],
  }),
];
