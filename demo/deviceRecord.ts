import type { Call, Fields, Text } from './call';
import { round } from './random';
import type { Site } from './sampleSites';

/** A state that a device took, by itself or on command. */
export type Change = { time: number; configId: string; value: number; isCommand: boolean };

export type Device = {
  id: string;
  /** 1 energy, 2 smart home. */
  domain: 1 | 2;
  typeId: string;
  typeName: Text;
  name: Text;
  model: string;
  modelName: string;
  factoryId: string;
  factory: string;
  serial: string;
  roomId: string | null;
  isOnline: boolean;
  alarm: Text | null;
  battery: number | null;
  /** Oldest first. */
  changes: Change[];
  settings: Record<string, string>;
};

/** One value that a device shows. */
export type Item = { id: string; field?: string; label: Text; value: string | number; show?: Text; unit?: string; extra?: Fields; target?: string };

/** Device ids begin with the id of their site, since some calls name the device alone. */
export const deviceIds = ({ id }: Site) => ({
  pcs: `${id}-pcs`,
  pv: `${id}-pv`,
  battery: `${id}-battery`,
  meter: `${id}-meter`,
  charger: `${id}-charger`,
  smartPanel: `${id}-panel`,
  collector: `${id}-rod`,
});

const online: Text = ['Online', '在线'];
const offline: Text = ['Offline', '离线'];
const normal: Text = ['Normal', '正常'];

export const toStatus = ({ isOnline, alarm }: Pick<Device, 'isOnline' | 'alarm'>, call: Call) => ({
  communicationStatus: isOnline ? 1 : 0,
  communicationStatusName: call.say(isOnline ? online : offline),
  alarmStatus: alarm ? 1 : 0,
  alarmStatusName: call.say(alarm ?? normal),
});

/** Temperatures come in the unit that the account has chosen. */
export const inUserUnit = (item: Item, call: Call): Item =>
  item.unit === '℃' && call.account.temperature === '℉' ? { ...item, value: round(Number(item.value) * 1.8 + 32, 1), unit: '℉' } : item;

const describe = ({ id, field, label, value, show, unit, extra, target }: Item, index: number, call: Call) => ({
  label: call.say(label),
  labelI18nKey: id,
  itemAction: 'ONLY_SHOW',
  extInfo: JSON.stringify(extra ?? {}),
  value: String(value),
  valueShow: show ? call.say(show) : unit ? `${value}${unit}` : String(value),
  field: field ?? id,
  unit: unit ?? null,
  configId: id,
  targetActionType: target ?? null,
  sortNo: index + 1,
});

export const toItem = (item: Item, index: number, call: Call) => describe(inUserUnit(item, call), index, call);
