import { isRecord } from '@/lib/read';
import { isMissing, readLeadingNumber, toNumber, toText } from '@/lib/text';
import type { Figure, HomeRunStatus } from '@/services/api/home';

export type FlowDirection = 'forward' | 'reverse';

/** The live powers of a house. Null is unknown; names end in Kw for history's sake, the unit is the one beside them. */
export type HomeFlowData = {
  /** The powers are on their way. */
  isAwaited?: boolean;
  pvPowerKw: Figure;
  pvPowerUnit?: string | null;
  otherSupplyKw: Figure;
  otherSupplyUnit?: string | null;
  gridOutputKw: Figure;
  gridOutputUnit?: string | null;
  /** Forward: bought. */
  gridDirection: FlowDirection;
  chargingPilePowerKw: Figure;
  chargingPilePowerUnit?: string | null;
  chargingPileHours: Figure;
  chargingPileHoursUnit?: string | null;
  loadPowerKw: Figure;
  loadPowerUnit?: string | null;
  dieselPowerKw: Figure;
  /** Below 0 the battery charges. */
  storagePowerKw: Figure;
  storagePowerUnit?: string | null;
  storageSocPercent: Figure;
  /** Forward: charging. */
  storageDirection: FlowDirection;
};

export function toHomeFlowData(status: HomeRunStatus | null | undefined, directions: Pick<HomeFlowData, 'gridDirection' | 'storageDirection'>): HomeFlowData {
  const charger = status?.chargePileOverviewDTO;
  return {
    pvPowerKw: status?.pvPower ?? null,
    pvPowerUnit: status?.pvPowerUnit,
    otherSupplyKw: status?.otherSupplyPower ?? null,
    otherSupplyUnit: status?.otherSupplyPowerUnit,
    gridOutputKw: status?.gridPower ?? null,
    gridOutputUnit: status?.gridPowerUnit,
    chargingPilePowerKw: charger?.power ?? null,
    chargingPilePowerUnit: charger?.powerUnit,
    chargingPileHours: charger?.duration ?? null,
    chargingPileHoursUnit: charger?.durationUnit,
    loadPowerKw: status?.loadPower ?? null,
    loadPowerUnit: status?.loadPowerUnit,
    // The service doesn't tell what a generator gives.
    dieselPowerKw: null,
    storagePowerKw: status?.esPower ?? null,
    storagePowerUnit: status?.esPowerUnit,
    storageSocPercent: status?.esSoc ?? null,
    gridDirection: directions.gridDirection,
    storageDirection: directions.storageDirection,
  };
}

export const parseFlowNumber = (value: unknown) => Math.abs(toNumber(value));

/** The number and the unit of a figure, as they stand beside each other; its sign never shows. */
export function formatFlowMetric(value: unknown, unit?: string | null, defaultUnit = 'kW'): { value: string; unit: string } {
  const text = toText(value);
  if (!text || text === '--') return { value: '--', unit: '' };
  const match = /^(-?\d+(?:\.\d+)?)(.*)$/.exec(text);
  if (!match) return { value: text, unit: toText(unit) || defaultUnit };
  return { value: String(Math.abs(Number(match[1]))), unit: match[2]!.trim() || toText(unit) || defaultUnit };
}

/** Milliseconds of one pass: the more power, the faster. */
export function getFlowSpeed(power: number, fast: number, slow: number, cap: number): number {
  return power <= 0 ? slow : slow - ((slow - fast) * Math.min(power, cap)) / cap;
}

/** Negative grid power is bought, negative storage power charges; a missing power keeps the direction. */
export function getFlowDirection(power: unknown, previous: FlowDirection): FlowDirection {
  const value = readLeadingNumber(power);
  if (value === undefined) return previous;
  return value < 0 ? 'forward' : 'reverse';
}

const scales: Record<string, number> = { w: 0.001, mw: 1000 };
const toKilowatts = (power: unknown, unit: unknown) => toNumber(power) * (scales[toText(unit).toLowerCase()] ?? 1);

/** What the inverter gives to the house: the sun's power and the battery's. Below 0 it takes power to charge the battery. */
export function getInverterOutput({ pvPowerKw, pvPowerUnit, storagePowerKw, storagePowerUnit }: HomeFlowData): number {
  const output = toKilowatts(pvPowerKw, pvPowerUnit) + toKilowatts(storagePowerKw, storagePowerUnit);
  return Math.round(output * 1000) / 1000;
}

/** The devices of the house: where the live record tells of them, and which page shows them. */
export const HOME_FLOW_NODES = {
  camera: node('cameraOverviewDTO', '/page/smartHome/camera', 'camera', 'camera'),
  heatPump: node('heatPumpOverviewDTO', '/page/smartHome/device', 'heatPump', 'heatPump'),
  distributionBox: node('distributionBoxOverviewDTO', '/page/devices-v2/devices/smartPanel', 'smartPanel', 'distributionBox'),
  pcs: node('pcsOverviewDTO', '/page/devices-v2/devices/inverter', 'pcs', 'inverter'),
  battery: node('batteryOverviewDTO', '/page/devices-v2/devices/battery', 'battery', 'storage'),
  dieselGenerator: node('dieselGeneratorOverviewDTO', '/page/smartHome/device', 'dieselGenerator', 'dieselGenerator'),
  chargePile: node('chargePileOverviewDTO', '/page/devices-v2/devices/chargingPile', 'chargingPile', 'chargingPile'),
};

function node<Path extends string>(overviewKey: OverviewKey, pathname: Path, deviceTypeId: string, label: string) {
  return { overviewKey, pathname, deviceTypeId, deviceTypeLabelKey: `home.energyFlow.devices.${label}` };
}

type OverviewKey = `${'pcs' | 'battery' | 'camera' | 'heatPump' | 'distributionBox' | 'dieselGenerator' | 'chargePile'}OverviewDTO`;
export type HomeNode = keyof typeof HOME_FLOW_NODES;
export type DeviceLinks = Record<string, unknown>;

/** Whether a record tells what devices the site has. */
export const tellsDevices = (config: DeviceLinks) => Object.values(HOME_FLOW_NODES).some(({ overviewKey }) => overviewKey in config);

/** The record that links the parts of the house to devices; none while nothing is known. */
export function resolveDeviceLinks(deviceLinks: DeviceLinks | null | undefined, deviceConfig: unknown): DeviceLinks | null {
  const config = isRecord(deviceConfig) && tellsDevices(deviceConfig) ? deviceConfig : null;
  return config || deviceLinks ? { ...config, ...deviceLinks } : null;
}

/** The device behind a part of the house; none while it is not linked. */
export function resolveDeviceLink(links: DeviceLinks | null, name: HomeNode) {
  const config = HOME_FLOW_NODES[name];
  const entry = links?.[config.overviewKey];
  const containerId = isRecord(entry) ? toText(entry.containerId) : '';
  const deviceId = isRecord(entry) ? toText(entry.deviceId) : '';
  return containerId && deviceId ? { containerId, deviceId, config } : null;
}

const PLUGGED = [2, 3, 4, 5];
const CHARGING = 3;

export const isChargingPilePlugged = (status: unknown) => PLUGGED.includes(status as number);
export const isChargerCharging = (status: unknown) => status === CHARGING;

/** A battery that the service doesn't list still shows while its figures arrive. */
export const hasBattery = (config: DeviceLinks | null | undefined, power: unknown, soc: unknown) =>
  !config || !tellsDevices(config) || ![config.batteryOverviewDTO, power, soc].every(isMissing);
