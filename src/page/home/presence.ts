/*
 * Decides from a loosely shaped record which devices a home has. A record that `tellsDevices`
 * accepts is settled by whether the device's overview entry is missing; otherwise flags are read,
 * then, for the distribution box, a device list, and last the same search runs in a nested config.
 * The search ends with true as soon as it reaches something that is not a record.
 */
import { isRecord } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { HOME_FLOW_NODES, tellsDevices } from './flow';

/** Which devices a site has, told by whatever record there is. Where none tells, the device shows. */

/** Undefined: undecided. */
function parseBooleanFlag(value: unknown): boolean | undefined {
  // Objects, null and undefined become empty text and so stay undecided, which lets the next flag
  // speak.
  const text = typeof value === 'boolean' || typeof value === 'number' || typeof value === 'string' ? toText(value).toLowerCase() : '';
  if (text === 'true' || text === '1') return true;
  return text === 'false' || text === '0' ? false : undefined;
}

const normalizeDeviceKey = (value: unknown) =>
  toText(value)
    .toLowerCase()
    .replace(/[\s_-]/g, '');

const BOX_WORDS = ['distribution', 'roru', '配电箱'];
const NAME_FIELDS = ['deviceType', 'deviceTypeId', 'deviceTypeName', 'type', 'name', 'deviceName'];

function isDistributionBoxDevice(value: unknown): boolean {
  // A field may itself hold a record, which is searched in the same way: `{ type: { name: 'RO-RU
  // 2' } }` ends at `roru2`, which contains `roru`.
  if (isRecord(value)) return NAME_FIELDS.some((field) => isDistributionBoxDevice(value[field]));
  return (typeof value === 'string' || typeof value === 'number') && BOX_WORDS.some((word) => normalizeDeviceKey(value).includes(word));
}

function readFlags(config: Record<string, unknown>, flags: readonly string[]) {
  // The first decided flag in list order wins. False counts as decided, hence the comparison with
  // undefined.
  return flags.map((flag) => parseBooleanFlag(config[flag])).find((decided) => decided !== undefined);
}

const getNested = (config: Record<string, unknown>) => [config.deviceConfig, config.config, config.data].find((inner) => !isMissing(inner));

function resolveHasDevice(config: unknown, overviewKey: string, flags: readonly string[]): boolean {
  if (!isRecord(config)) return true;
  if (tellsDevices(config)) return !isMissing(config[overviewKey]);
  return readFlags(config, flags) ?? resolveHasDevice(getNested(config), overviewKey, flags);
}

const BOX_FLAGS = ['hasDistributionBox', 'distributionBox', 'distributionBoxEnabled'];
const DEVICE_LISTS = ['devices', 'deviceList', 'deviceTypes', 'deviceConfigs'];

export function resolveHasDistributionBox(config: unknown): boolean {
  if (Array.isArray(config)) return config.some(isDistributionBoxDevice);
  if (!isRecord(config)) return true;
  if (tellsDevices(config)) return !isMissing(config.distributionBoxOverviewDTO);
  // An empty list answers false; without a list the nested config is asked, which may be an array
  // itself.
  const list = DEVICE_LISTS.map((name) => config[name]).find(Array.isArray);
  return readFlags(config, BOX_FLAGS) ?? list?.some(isDistributionBoxDevice) ?? resolveHasDistributionBox(getNested(config));
}

const flags = {
  camera: ['hasCamera', 'camera', 'cameraEnabled'],
  chargePile: ['hasChargePile', 'chargePile', 'chargePileEnabled', 'hasChargingPile', 'chargingPile'],
  dieselGenerator: ['hasDieselGenerator', 'dieselGenerator', 'dieselGeneratorEnabled', 'hasDiesel', 'diesel'],
};

/** Shown until the service has told which devices a home has. */
export const BASIC_HOME = { hasDistributionBox: false, hasChargePile: false, hasDieselGenerator: false };

export const hasHomeDevice = (config: unknown, name: keyof typeof flags) => resolveHasDevice(config, HOME_FLOW_NODES[name].overviewKey, flags[name]);
