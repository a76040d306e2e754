import { readNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { energyDevicePages } from '@/models/energyDevices/deviceOverview';

const energyTypes: Record<string, string> = { inverter: 'pcs', charging_pile: 'chargingPile', collector: 'communicationRod' };

/** The kind of an energy device, by any of the service's words for it. */
export const normalizeEnergyDeviceType = (type: unknown) => energyTypes[toText(type)] ?? toText(type);

export const isEnergyDevice = (type: unknown) => normalizeEnergyDeviceType(type) in energyDevicePages;

/** The page of an energy device; none for what has no page. */
export function getEnergyDeviceRoute(device: Loose, siteId: string) {
  const page = energyDevicePages[normalizeEnergyDeviceType(device.deviceTypeId) as keyof typeof energyDevicePages];
  const deviceId = toText(device.deviceId);
  if (!page || !deviceId) return undefined;
  const { deviceTypeId, deviceTypeName, factoryType, deviceModel, alarmStatus } = device;
  const texts = { deviceTypeId, deviceTypeName, factoryType, deviceModel, alarmStatus };
  return {
    pathname: `/page/devices-v2/devices/${page}`,
    params: {
      deviceId,
      homeId: siteId,
      deviceName: toText(device.deviceName) || toText(deviceTypeName),
      ...Object.fromEntries(Object.entries(texts).map(([name, value]) => [name, toText(value)])),
    },
  } as const;
}

type EntranceState = 'open' | 'closed' | 'unknown';

const openWords = ['1', '开启', '打开', '未锁定', '解锁'];
const closedWords = ['0', '关闭', '已锁定', '锁定'];
// English words count as whole ones: "offline" closes nothing.
const openPattern = /\b(open|opened|on|unlocked)\b/;
const closedPattern = /\b(close|closed|off|locked)\b/;

function readEntranceWord(value: unknown): EntranceState {
  const text = toText(value).toLowerCase();
  if (openPattern.test(text) || openWords.some((word) => text.includes(word))) return 'open';
  return closedPattern.test(text) || closedWords.some((word) => text.includes(word)) ? 'closed' : 'unknown';
}

/** Whether a door, window or lock is open: its state tells, else the name of its state. */
export function getEntranceState({ status, statusName }: Loose): EntranceState {
  const state = readEntranceWord(status);
  return state === 'unknown' ? readEntranceWord(statusName) : state;
}

export type BackupState = 'ready' | 'backupInUse' | 'batterySupply' | 'lowBattery' | 'unknown';
const backupStates: Record<string, BackupState> = { READY: 'ready', BACKUP_IN_USE: 'backupInUse', BATTERY_SUPPLY: 'batterySupply', LOW_BATTERY: 'lowBattery' };
export const getBackupState = (status: unknown): BackupState => backupStates[toText(status)] ?? 'unknown';

const readAmount = (value: unknown) => {
  const number = readNumber(value);
  return number === undefined || number < 0 ? undefined : number;
};

/** In per cent, up to 100. */
export function readCharge(value: unknown): number | undefined {
  const charge = readAmount(value);
  return charge === undefined ? undefined : Math.min(100, charge);
}

/** Days and hours, to a tenth of an hour; the service may write an "h" behind them. */
export function readDuration(value: unknown): { days: number; hours: number } | undefined {
  const hours = readAmount(toText(value).replace(/h$/i, ''));
  if (hours === undefined) return undefined;
  const tenths = Math.round(hours * 10);
  return { days: Math.floor(tenths / 240), hours: (tenths % 240) / 10 };
}
