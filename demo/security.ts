/*
 * Sums up how well a home is protected, in four categories: video, entrance, fire and electrical.
 * Each category is judged from two sources, the devices of its types and its open alarms, and that
 * verdict feeds both the overall status and the fire and energy pages. The other routes report the
 * armed state kept with the scenes, the backup left in the battery, and doors, windows and locks.
 * Nothing is stored here; answers are worked out anew for each request.
 */
import type { Call, Routes, Text } from './call';
import { getAlarms, type SecurityCategory } from './alarms';
import { toStatus, type Device } from './deviceRecord';
import { getDevices } from './devices';
import { getEnergy } from './energy';
import { round } from './random';
import type { Site } from './sampleSites';
import { findSecurityScene, getDefense } from './scenes';
import { getState } from './smartHomeDevices';
import { getSite, type World } from './world';

/**
 * A device counts for a category only if its type is listed here; a type found in no list stays
 * out of these pages.
 */
const typesOf: Record<SecurityCategory, readonly string[]> = {
  video: ['yscamera'],
  entrance: ['magneticDoorSensor', 'doorWindowSensor', 'smartLock'],
  fire: ['smokeDetector', 'cobj', 'smartSiren'],
  electrical: ['pcs', 'battery', 'meter', 'charging_pile', 'smartPanel'],
};
const categories = Object.keys(typesOf) as SecurityCategory[];

const getDevicesOf = (site: Site, category: SecurityCategory) => getDevices(site).filter(({ typeId }) => typesOf[category].includes(typeId));
/**
 * An alarm is open as long as it has no end, whether or not somebody has read it.
 */
const countAlarms = (site: Site, category: SecurityCategory) => getAlarms(site).filter((alarm) => alarm.end === null && alarm.category === category).length;

function getSystem(site: Site, category: SecurityCategory) {
  const alarmCount = countAlarms(site, category);
  // Alarms are checked first, so a category with an open alarm reports ALARM even if it has no
  // device.
  return { category, alarmCount, status: alarmCount > 0 ? 'ALARM' : getDevicesOf(site, category).length > 0 ? 'NORMAL' : 'NODEVICE' };
}

/**
 * The status fields are spread in last and would replace an entry of the same name above.
 */
const toEntry = (device: Device, call: Call) => ({
  deviceId: device.id,
  deviceName: call.say(device.name),
  deviceTypeId: device.typeId,
  deviceTypeName: call.say(device.typeName),
  deviceModel: device.model,
  factory: device.factoryId,
  factoryType: device.factoryId,
  iotGatewaySn: device.serial,
  // 1 tells that there is no fault.
  faultStatus: 1,
  ...toStatus(device, call),
});

const defenseNames: Record<ReturnType<typeof getDefense>, Text> = {
  armed: ['Armed', '已布防'],
  disarmed: ['Disarmed', '已撤防'],
  executing: ['In progress', '执行中'],
};

export function createSecurity(world: World): Routes {
  return {
    'GET /quon/v1/overview/getHomeSecurityStatus': (call) => {
      const systems = categories.map((category) => getSystem(getSite(world, call), category));
      // With two alarms in one category, two quiet ones and one without devices, this gives
      // systemCount 3, systemNormalCount 2 and alarmCount 2. The figures of each category get flat
      // keys such as videoStatus and videoAlarmCount.
      return {
        systemCount: systems.filter(({ status }) => status !== 'NODEVICE').length,
        systemNormalCount: systems.filter(({ status }) => status === 'NORMAL').length,
        alarmCount: systems.reduce((sum, { alarmCount }) => sum + alarmCount, 0),
        ...Object.fromEntries(
          systems.flatMap(({ category, status, alarmCount }) => [
            [`${category}Status`, status],
            [`${category}AlarmCount`, alarmCount],
          ]),
        ),
      };
    },

    'POST /quon/v1/scene/manage/defenseStatus': (call) => {
      const site = getSite(world, call);
      const defenseStatus = getDefense(site);
      return {
        defenseStatus,
        defenseStatusName: call.say(defenseNames[defenseStatus]),
        armedSceneId: findSecurityScene(site, 'armed')?.id,
        disarmedSceneId: findSecurityScene(site, 'Disarm')?.id,
      };
    },

    'GET /quon/v2/fire/overview': (call) => {
      const site = getSite(world, call);
      const devices = getDevicesOf(site, 'fire');
      const { alarmCount, status } = getSystem(site, 'fire');
      return {
        alarmCount,
        shieldStatus: status,
        shieldConclusion: call.say(alarmCount > 0 ? ['Check the detectors at once', '请立即检查探测器'] : ['No smoke and no gas', '未检测到烟雾和气体']),
        totalDevices: devices.length,
        onlineCount: devices.filter(({ isOnline }) => isOnline).length,
      };
    },
    'POST /quon/v2/fire/device/list': (call) => {
      // Cuts out the page first, so that only its devices are turned into entries.
      const page = call.page(getDevicesOf(getSite(world, call), 'fire'));
      return { ...page, list: page.list.map((device) => toEntry(device, call)) };
    },

    'GET /quon/v2/energy/overview': (call) => {
      const site = getSite(world, call);
      const { alarmCount, status } = getSystem(site, 'electrical');
      const { soc, load, grid, battery } = getEnergy(site).getCurrent();
      // Energy in kWh above the reserve: at 60 percent, with 10 in reserve and 20 kWh in size, it
      // is 10 kWh. Below the reserve it turns negative, which the hours further down treat as 0.
      const stored = ((soc - site.reserveSoc) / 100) * site.batteryKwh;
      // The margin of 0.05 keeps tiny flows around zero from flipping the status.
      const isBatterySupply = battery > 0.05 && grid > -0.05;
      // Being cut off the grid outranks a low battery, which outranks supply from the battery. For
      // the hours, a load under 0.3 counts as 0.3, which avoids a division by zero: 10 kWh last 5
      // hours at a load of 2, and 33.3 at 0.1.
      return {
        todayAlarmTotal: alarmCount,
        shieldStatus: status,
        shieldConclusion: '',
        temperature: call.account.temperature === '℉' ? 88 : 31,
        temperatureUnit: call.account.temperature === '℉' ? '°F' : '°C',
        protectionCardEnergySafetyStatus: 'NORMAL',
        protectionCardEleSafetyStatus: status,
        hasStorage: site.batteryKwh > 0,
        storageStatus: site.isIslanded ? 'BACKUP_IN_USE' : soc < 15 ? 'LOW_BATTERY' : isBatterySupply ? 'BATTERY_SUPPLY' : 'READY',
        storageSoc: Math.round(soc),
        storageSelfSupplyHour: round(Math.max(0, stored) / Math.max(0.3, load), 1),
      };
    },
    'GET /quon/v2/energy/device/runStatus': (call) => {
      const site = getSite(world, call);
      // The grid is not a device, so its card is made by hand and put in front of the devices.
      const grid = {
        cardType: 'GRID',
        deviceName: call.say(['Grid', '电网']),
        gridStatus: site.isIslanded ? 0 : 1,
        gridStatusName: call.say(site.isIslanded ? ['Disconnected', '已离网'] : ['Connected', '已并网']),
        communicationStatus: 1,
        alarmStatus: 0,
      };
      return [grid, ...getDevicesOf(site, 'electrical').map((device) => toEntry(device, call))];
    },

    'POST /quon/v1/device/doorWindow/monitor': (call) =>
      getDevicesOf(getSite(world, call), 'entrance').map((device) => {
        const isLock = device.typeId === 'smartLock';
        // A lock has a point with a fixed name, while the sensors build theirs from the type, as
        // in doorWindowSensor_openStatus_yx. Any value but 1 reads as closed or locked.
        const isOpen = getState(device, isLock ? 'smartLock_status_yx' : `${device.typeId}_openStatus_yx`) === 1;
        const name = isLock
          ? isOpen
            ? (['Unlocked', '已开锁'] as const)
            : (['Locked', '已上锁'] as const)
          : isOpen
            ? (['Open', '打开'] as const)
            : (['Closed', '关闭'] as const);
        // The status must follow the spread to take the place of one that the entry may bring
        // along.
        return { ...toEntry(device, call), status: isOpen ? '1' : '0', statusName: call.say(name) };
      }),
  };
}
