/*
 * Turns loose service rows into breakers and relays, and their values into display text. Both
 * kinds go through `toModule`, so they share name, state and indicator. Whether a value was
 * reported is kept beside the value, since a missing one still gets a default.
 */
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, toFiniteNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import type { ContactState } from '@/models/panel/panel';
import { hasNumericValue, toKey, toLabel } from '@/models/panel/strategyWords';

export type ModuleIndicator = 'online' | 'alarm' | 'offline';

/** How a module does, from its numbers or else from the service's words. */
export function resolveModuleIndicator(row: Loose): ModuleIndicator | undefined {
  const words = [row.communicationStatusName, row.alarmStatusName, row.faultStatusName].map(toText).join(' ').toLowerCase();
  // The first of the two that holds a number speaks; an empty text is passed over.
  const communication = [row.communicationStatus, row.communicationNormal].find(hasNumericValue);
  // Alarm is tested before offline, so a module that is both shows the alarm. After that,
  // communication of 0 means offline and any other number online.
  if ((hasNumericValue(row.alarmStatus) && Number(row.alarmStatus) !== 0) || /告警|故障|alarm|fault/.test(words)) return 'alarm';
  if ((communication !== undefined && Number(communication) === 0) || /离线|offline/.test(words)) return 'offline';
  return communication !== undefined || /在线|online/.test(words) ? 'online' : undefined;
}

/**
 * The key is made from the raw id, so a nameless module shows the placeholder but has an empty
 * key.
 */
const toModule = (id: string, name: unknown, displayName: unknown, row: Loose) => ({
  id: id || DEVICE_EMPTY_TEXT,
  name: toLabel(name),
  nameKey: toKey(id),
  displayName: toLabel(displayName),
  closed: Number(row.status) === 1,
  statusAvailable: hasNumericValue(row.status),
  indicatorStatus: resolveModuleIndicator(row),
});

export type MetricKey = 'voltage' | 'current' | 'power' | 'frequency' | 'energy';
export type BreakerMetric = { key: MetricKey; value: number; unit: string; available: boolean };

/**
 * Pairs each metric with its field in the row; `energy` is read from `electricity`, and the unit
 * from the same field name plus `Unit`.
 */
const metrics: [MetricKey, field: string][] = [
  ['voltage', 'voltage'],
  ['current', 'current'],
  ['power', 'power'],
  ['frequency', 'frequency'],
  ['energy', 'electricity'],
];

export const transformBreaker = (row: Loose) => ({
  ...toModule(firstText(row.breakerName, row.breakerId), row.breakerName, row.breakerMeaning, row),
  metrics: metrics.map(([key, field]): BreakerMetric => ({
    key,
    value: toFiniteNumber(row[field]),
    unit: toText(row[`${field}Unit`]),
    available: hasNumericValue(row[field]),
  })),
});
export type SmartPanelBreaker = ReturnType<typeof transformBreaker>;

export function transformRelay(row: Loose) {
  const relay = toModule(toText(row.deviceName), row.deviceName, row.deviceMeaning, row);
  return { ...relay, descriptionKey: `${relay.nameKey}Description`, description: toLabel(row.description) };
}
export type SmartPanelRelay = ReturnType<typeof transformRelay>;

const DECIMALS: Record<MetricKey, number> = { voltage: 0, current: 1, power: 2, frequency: 1, energy: 1 };

export const formatMetricValue = ({ key, value, unit, available }: BreakerMetric) =>
  available ? `${value.toFixed(DECIMALS[key])} ${unit}` : DEVICE_EMPTY_TEXT;

export type ModuleState = Pick<SmartPanelBreaker, 'closed' | 'statusAvailable'>;

/**
 * `closed` is also false when no status came, so `statusAvailable` has to be asked first.
 */
export const getModuleState = ({ closed, statusAvailable }: ModuleState): ContactState => (statusAvailable ? (closed ? 'closed' : 'open') : 'unknown');
