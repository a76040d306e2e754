import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, isRecord, readNumber, readRecords, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';

/** What the service tells of a smart panel; every field may be missing, and numbers may come as text. */
export type PanelIndicators = {
  communicationStatus?: unknown;
  currStrategyName?: unknown;
  gridVoltage?: unknown;
  gridVoltageUnit?: unknown;
  gridPower?: unknown;
  gridPowerUnit?: unknown;
  indicatorList?: unknown;
};
export type PanelPort = {
  portId?: unknown;
  portDeviceType?: unknown;
  portDeviceTypeName?: unknown;
  power?: unknown;
  powerUnit?: unknown;
  extValue?: unknown;
  extTypeName?: unknown;
  extUnit?: unknown;
};
export type PanelContact = { diCode?: unknown; diName?: unknown; diStatus?: unknown; diStausName?: unknown; diStatusName?: unknown; timestamp?: unknown };
export type PanelStrategy = { strategyId?: unknown; strategyName?: unknown; strategyDesc?: unknown; enableStatus?: unknown };
export type PanelSwitchRecord = {
  timestamp?: unknown;
  from?: unknown;
  to?: unknown;
  switchType?: unknown;
  switchTypeMeaning?: unknown;
  diRecordList?: unknown;
};
export type PanelBill = { actualPayment?: unknown; noSysPayment?: unknown; totalSaving?: unknown; savingList?: unknown; timestamp?: unknown };
export type PanelBackup = {
  reliability?: unknown;
  backupPercent?: unknown;
  backupHour?: unknown;
  backupELe?: unknown;
  savingList?: unknown;
  timestamp?: unknown;
};

export type PanelTypeKey = 'unused' | 'load' | 'grid' | 'nonBackupLoad' | 'controlledLoad' | 'backupLoad' | 'storage' | 'pv' | 'diesel' | 'chargingPile';

/** What hangs on a port, by the service's code. */
const PANEL_DEVICE_TYPES: Record<number, PanelTypeKey> = {
  [-10]: 'unused',
  [-1]: 'load',
  0: 'grid',
  1: 'nonBackupLoad',
  2: 'controlledLoad',
  3: 'backupLoad',
  4: 'storage',
  5: 'pv',
  6: 'diesel',
  7: 'chargingPile',
  8: 'chargingPile',
  9: 'chargingPile',
};

export const PANEL_CONTACT_CODES = ['KM1', 'KM2', 'KM3.1', 'KM3.2', 'KM4'] as const;
export type PanelContactCode = (typeof PANEL_CONTACT_CODES)[number];

/** The `enableStatus` of the strategy that runs. */
const PANEL_STRATEGY_ENABLED = 1;

/** A number, also from text; null for whatever is none. */
export const panelNumber = (value: unknown): number | null =>
  typeof value === 'boolean' || (typeof value === 'string' && value.trim() === '') ? null : (readNumber(value) ?? null);

/** Two decimals, or two dashes. */
export function panelMetric(value: unknown): string {
  const number = panelNumber(value);
  return number === null ? DEVICE_EMPTY_TEXT : number.toFixed(2).replace('-0.00', '0.00');
}

export function getPanelType(code: unknown): PanelTypeKey | undefined {
  const number = panelNumber(code);
  return number === null ? undefined : PANEL_DEVICE_TYPES[number];
}

const toCode = (value: unknown) => toText(value).toUpperCase();

export type ValidPort = PanelPort & { portId: string };

/** The ports that the panel can have, each once. */
export function panelPorts(ports: unknown): ValidPort[] {
  const seen = new Set<string>();
  return readRecords(ports).flatMap((port) => {
    const portId = toCode(port.portId);
    if (!/^P[1-7]$/.test(portId) || seen.has(portId)) return [];
    seen.add(portId);
    return [{ ...port, portId }];
  });
}

export type PanelPortReading = { showExtra: boolean; value: number | null; flowPower: number | null; name: string; unit: string };

/** What a port shows: its power, or a second reading where it has none. Into the panel is above 0. */
export function panelPortReading(port: PanelPort): PanelPortReading {
  const power = panelNumber(port.power);
  const extra = panelNumber(port.extValue);
  if (extra !== null && (power === null || (power === 0 && extra !== 0))) {
    const unit = toText(port.extUnit);
    // A state of charge moves nothing.
    return { showExtra: true, value: extra, flowPower: unit === '%' ? null : extra, name: toText(port.extTypeName), unit };
  }
  return {
    showExtra: false,
    value: power === null ? null : Math.abs(power),
    flowPower: power,
    name: toText(port.portDeviceTypeName),
    unit: toText(port.powerUnit) || 'kW',
  };
}

const NODES = 'device-v2.smartPanel.current.nodes';

/** The name of what hangs on a port: the service's own, else a text of ours, translated by `t`. */
export function getPortName(port: PanelPort | undefined, t: (key: string) => string): string {
  if (!port) return DEVICE_EMPTY_TEXT;
  const { name, showExtra } = panelPortReading(port);
  const type = getPanelType(port.portDeviceType);
  if (name) return name;
  if (showExtra) return t(`${NODES}.otherSupply`);
  return type ? t(`${NODES}.${type}`) : DEVICE_EMPTY_TEXT;
}

export type PanelStatus = 'online' | 'offline' | 'unknown';

export function getPanelStatus(indicators: PanelIndicators | null | undefined): PanelStatus {
  const status = panelNumber(indicators?.communicationStatus);
  return status === 1 ? 'online' : status === 0 ? 'offline' : 'unknown';
}

export type ContactState = 'closed' | 'open' | 'unknown';

export function getContactState(contact: PanelContact | undefined): ContactState {
  const status = panelNumber(contact?.diStatus);
  return status === 1 ? 'closed' : status === 0 ? 'open' : 'unknown';
}

/** The panel's contactors by their code; the first of each counts. */
export function findContact(contacts: unknown, code: string): PanelContact | undefined {
  return readRecords(contacts).find(({ diCode }) => toCode(diCode) === code);
}

export const isRunning = ({ enableStatus }: PanelStrategy) => panelNumber(enableStatus) === PANEL_STRATEGY_ENABLED;

export const getStrategyId = ({ strategyId }: PanelStrategy) => panelNumber(strategyId);

/** The record of this panel, else the first of the list. */
export function selectSmartPanelBrief<Brief extends Loose>(briefs: readonly Brief[] | null | undefined, deviceId: string): Brief | undefined {
  if (!Array.isArray(briefs)) return undefined;
  return briefs.find((brief) => toText(brief?.deviceId) === deviceId.trim()) ?? briefs[0];
}

export type PanelPhase = 'single' | 'three';

/** Three phases show in the model's name, or in an attribute. */
export function getPanelPhase(brief: Loose | null | undefined): PanelPhase {
  const attribute = readRecords(brief?.extendAttrs).find(({ type, englishName }) => /phase/i.test(toText(type) || toText(englishName)));
  const isThree = panelNumber(isRecord(attribute) ? attribute.value : null) === 3 || /three|3.?phase|三相/i.test(toText(brief?.deviceModel));
  return isThree ? 'three' : 'single';
}

export type PanelSaving = { id: string; type: Exclude<PanelTypeKey, 'unused'>; saving: unknown; unit: string };

/** What each kind of device has saved; kinds that the app doesn't know are left out. */
export const getSavings = (savingList: unknown): PanelSaving[] =>
  readRecords(savingList).flatMap(({ type: code, saving, unit }, index) => {
    const type = getPanelType(code);
    return !type || type === 'unused' ? [] : [{ id: `${toText(code)}-${index}`, type, saving, unit: toText(unit) }];
  });

/** The currency of a bill, which any of its savings may name; empty when none does. */
export const getBillCurrency = (savingList: unknown): string => firstText(...readRecords(savingList).map(({ unit }) => unit));
