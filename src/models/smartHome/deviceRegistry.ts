/*
 * Keeps one table of device types and answers questions about a type by any of its codes. When the
 * module loads, own codes and aliases are gathered in a lower-case index that leads to the type's
 * own code. The getters go through that index and put a default where the type is unknown or says
 * nothing, so callers needn't tell these two apart. A new type needs an entry in the table, and no
 * other step for the lookup.
 */
import { toText } from '@/lib/text';
import type { SmartHomePicture } from './pictures';

/**
 * `deviceLoad.ts` asks for a control description only for breaker, socket, light and curtain, so a
 * new kind that takes commands must be added there, too.
 */
type SmartHomeDetailKind = 'breaker' | 'socket' | 'light' | 'curtain' | 'sensor' | 'sensorCurve' | 'temperatureHumiditySensor';
/**
 * The types with a route kind carry no detail kind, so the detail getter answers 'default' for
 * them.
 */
type SmartHomeRouteKind = 'smartLock' | 'zigbee' | 'camera';
/**
 * 'shellyBle' can also come from a model's factory, in `deviceModels.ts`, whatever its type says
 * here.
 */
type SmartHomeNetConfigKind = 'socketWifi' | 'breakerWifi' | 'energyStorageWifi' | 'chargingPileBle' | 'shellyBle';
type SmartHomeCardSummaryKind = 'alarmStatus' | 'onOffStatus' | 'none';

/**
 * Both pictures are required; what else is left out becomes a default in the getters.
 */
export type SmartHomeDeviceType = {
  /** The type, as where its devices are counted; a device's own card shows its model, from `deviceModels.ts`. */
  listImage: SmartHomePicture;
  /** The type in the add-device wizard. */
  addIcon: SmartHomePicture;
  detailKind?: SmartHomeDetailKind;
  routeKind?: SmartHomeRouteKind;
  netConfigKind?: SmartHomeNetConfigKind;
  /** What a card tells about the device; without it the current measurements. */
  cardSummaryKind?: SmartHomeCardSummaryKind;
  cardControlKind?: 'switch';
  showsAlarmList?: boolean;
  /** Further codes of the type, in any letter case. */
  aliases?: readonly string[];
};

/**
 * For types with the same picture in both places; an entry whose wizard icon differs writes the
 * two fields itself.
 */
const pictured = (picture: SmartHomePicture) => ({ listImage: picture, addIcon: picture });
/**
 * `as const` keeps the literal types; as a plain string, `detailKind` would not fit the registry
 * once spread into an entry.
 */
const sensor = { detailKind: 'sensor', showsAlarmList: true } as const;
/**
 * Shared by two types, one of which spreads it to add its aliases.
 */
const light = { ...pictured('smart-light-switch'), detailKind: 'light', cardSummaryKind: 'onOffStatus', cardControlKind: 'switch' } as const;

/** What the app knows of each type of smart-home device, under the type's own code. */
const smartHomeDeviceRegistry: Readonly<Record<string, SmartHomeDeviceType>> = {
  environmentalSensor: { listImage: 'environmental-sensor', addIcon: 'default', ...sensor },
  smokeDetector: { ...pictured('smoke-detector'), ...sensor, cardSummaryKind: 'alarmStatus' },
  smartSiren: { ...pictured('smart-siren'), ...sensor },
  smartSocket: { ...pictured('smart-socket'), detailKind: 'socket', netConfigKind: 'socketWifi', cardSummaryKind: 'onOffStatus' },
  smartCircuitBreaker: { ...pictured('smart-circuit-breaker'), detailKind: 'breaker', netConfigKind: 'breakerWifi', cardSummaryKind: 'onOffStatus' },
  yscamera: { ...pictured('yscamera'), routeKind: 'camera' },
  temperatureHumiditySensor: {
    ...pictured('temperature-humidity-sensor'),
    detailKind: 'temperatureHumiditySensor',
    showsAlarmList: true,
    aliases: ['thSensor'],
  },
  roru: { ...pictured('mgcc'), routeKind: 'zigbee', aliases: ['multiModeGateway', 'multiGateway', '多模网关'] },
  pv: pictured('pv'),
  energyStorage: { ...pictured('energy-storage'), netConfigKind: 'energyStorageWifi' },
  chargingPile: { ...pictured('charging-pile'), netConfigKind: 'chargingPileBle', aliases: ['charging_pile', '充电桩'] },
  smartPanel: { ...pictured('smart-panel'), aliases: ['智能配电箱'] },
  shelly: { ...pictured('default'), netConfigKind: 'shellyBle', aliases: ['shellySwitch', 'shellyEm', 'shelly3em', 'shellyPro3EM'] },
  waterImmersionSensor: { ...pictured('water-immersion-sensor'), ...sensor, aliases: ['waterLeakSensor'] },
  doorWindowSensor: { ...pictured('door-window-sensor'), ...sensor, aliases: ['doorAndWindowSensor'] },
  magneticDoorSensor: { ...pictured('magnetic-door-sensor'), ...sensor, aliases: ['doorMagnetSensor', 'mcs'] },
  smartLightSwitch: { ...light, aliases: ['lightSwitchController', 'lightSwitch'] },
  lightSmartController: light,
  smartCurtain: {
    ...pictured('smart-curtain'),
    detailKind: 'curtain',
    cardSummaryKind: 'onOffStatus',
    aliases: ['curtainMotor', 'rollingShutter', '智能卷帘门', '卷帘门控制器'],
  },
  smartWindowCurtain: {
    ...pictured('smart-window-curtain'),
    detailKind: 'curtain',
    cardSummaryKind: 'onOffStatus',
    aliases: ['windowCurtain', 'coverSensor', '智能窗帘', '窗帘控制器'],
  },
  humanBodyInductionSensor: { ...pictured('human-body-induction-sensor'), ...sensor, aliases: ['motionSensor'] },
  cobj: {
    ...pictured('carbon-monoxide-alarm'),
    detailKind: 'sensorCurve',
    showsAlarmList: true,
    aliases: ['gasSensor', 'gasDetector', '气体传感器'],
  },
  smartLock: { ...pictured('smart-door-lock'), routeKind: 'smartLock', aliases: ['smartDoorLock', 'doorLock', '智能门锁'] },
  heatPump: { listImage: 'heat-pump', addIcon: 'default', aliases: ['热泵'] },
  meter: { ...pictured('meter'), aliases: ['电表'] },
};

/**
 * Read twice below, aliases first and own codes second: a Map keeps the last value of a repeated
 * key, which is how the own code wins. Of two types with the same alias, the later one in the
 * table would get it.
 */
const types = Object.entries(smartHomeDeviceRegistry);

/** A type's own code counts before another type's alias. */
const typeIds = new Map([
  ...types.flatMap(([typeId, { aliases = [] }]) => aliases.map((alias) => [alias.toLowerCase(), typeId] as const)),
  ...types.map(([typeId]) => [typeId.toLowerCase(), typeId] as const),
]);

/** The type's own code; an unknown code comes back as it is. */
export function resolveSmartHomeDeviceTypeId(code: unknown): string {
  // 'LIGHTSWITCH' gives 'smartLightSwitch', while an unknown 'Foo' stays 'Foo' with its capitals.
  const text = toText(code);
  return typeIds.get(text.toLowerCase()) ?? text;
}

/**
 * Unlike `resolveSmartHomeDeviceTypeId`, this gives undefined for an unknown code.
 */
export function getSmartHomeDeviceType(code: unknown): SmartHomeDeviceType | undefined {
  // The index is asked before the table, because a plain object would also answer to inherited
  // names such as 'constructor'.
  const typeId = typeIds.get(toText(code).toLowerCase());
  return typeId === undefined ? undefined : smartHomeDeviceRegistry[typeId];
}

export const getSmartHomeDeviceImage = (code: unknown): SmartHomePicture => getSmartHomeDeviceType(code)?.listImage ?? 'default';

/**
 * 'default' may also be the entry's own icon, as for the heat pump, so it doesn't prove that the
 * type is unknown.
 */
export const getSmartHomeAddDeviceIcon = (code: unknown): SmartHomePicture => getSmartHomeDeviceType(code)?.addIcon ?? 'default';

/**
 * 'default' covers an unknown code as well as a known type without a detail kind, such as 'pv'.
 */
export const getSmartHomeDeviceDetailKind = (code: unknown) => getSmartHomeDeviceType(code)?.detailKind ?? 'default';

/**
 * The strict comparison turns a missing type or flag into false.
 */
export const smartHomeDeviceShowsAlarmList = (code: unknown) => getSmartHomeDeviceType(code)?.showsAlarmList === true;

/**
 * 'shelly3em' leads through its alias to 'shellyBle'; a light switch has no entry for this and
 * gives 'none'.
 */
export const getSmartHomeNetConfigKind = (code: unknown) => getSmartHomeDeviceType(code)?.netConfigKind ?? 'none';

/**
 * 'realData' stands for the current measurements, as for a door sensor; the smoke detector gives
 * 'alarmStatus' instead.
 */
export const getSmartHomeCardSummaryKind = (code: unknown) => getSmartHomeDeviceType(code)?.cardSummaryKind ?? 'realData';

/**
 * Only the light types give 'switch'. A socket gives 'none', although its card tells whether it is
 * on.
 */
export const getSmartHomeCardControlKind = (code: unknown) => getSmartHomeDeviceType(code)?.cardControlKind ?? 'none';
