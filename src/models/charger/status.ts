import { colors } from '@/lib/colors';
import { toText, twoDigits } from '@/lib/text';

const modes = ['offline', 'idle', 'connected', 'charging', 'completed', 'paused', 'fault', 'unavailable'] as const;

export type ChargingPileMode = (typeof modes)[number];

/** The app itself is "connecting" between a start command and the charger's confirmation. */
type ChargerHeaderStatus = ChargingPileMode | 'connecting';

/** What the charger's card shows in a mode: each mode has a look of its own. */
export const getChargingPileCardMode = (mode: ChargingPileMode) => mode;

const modesByCode = new Map(modes.map((mode, code) => [String(code), mode]));

export const CHARGING_PILE_STATUS_COLORS: Record<ChargerHeaderStatus, string> = {
  idle: '#71869E',
  connected: '#FFCE00',
  connecting: colors.warning,
  charging: '#00D693',
  completed: '#0085FF',
  paused: colors.warning,
  offline: '#8E8E93',
  fault: colors.bad,
  unavailable: colors.bad,
};

/** How long a start may stay unconfirmed. */
export const CHARGING_PILE_CONNECTING_TIMEOUT_MS = 30_000;

type ChargingPileStatusData = {
  status?: unknown;
  lastCommunicationTime?: unknown;
  canStartCharging?: boolean | null;
  canStopCharging?: boolean | null;
  /** The service spells it so. */
  chargIngMinute?: unknown;
  stopReason?: unknown;
  power?: unknown;
  powerUnit?: unknown;
  voltage?: unknown;
  voltageUnit?: unknown;
  current?: unknown;
  currentUnit?: unknown;
  energy?: unknown;
  energyUnit?: unknown;
};

const metricNames = ['power', 'voltage', 'current', 'energy'] as const;

export type ChargingPileStatusSnapshot = {
  /** Absent for a status that the app does not know. */
  mode?: ChargingPileMode;
  lastCommunicationTime: string;
  canStartCharging?: boolean;
  canStopCharging?: boolean;
  chargingMinute?: unknown;
  stopReason?: string;
  /** Each with its unit. */
  metrics: Record<(typeof metricNames)[number], string>;
};

const formatChargingMetric = (value: unknown, unit: unknown) => (toText(value) || '-') + toText(unit);

export function toChargingPileStatusSnapshot(data: ChargingPileStatusData): ChargingPileStatusSnapshot {
  return {
    mode: modesByCode.get(String(data.status ?? 1)),
    lastCommunicationTime: String(data.lastCommunicationTime ?? '') || '-',
    canStartCharging: data.canStartCharging ?? undefined,
    canStopCharging: data.canStopCharging ?? undefined,
    chargingMinute: data.chargIngMinute ?? undefined,
    stopReason: toText(data.stopReason) || undefined,
    metrics: {
      power: formatChargingMetric(data.power, data.powerUnit),
      voltage: formatChargingMetric(data.voltage, data.voltageUnit),
      current: formatChargingMetric(data.current, data.currentUnit),
      energy: formatChargingMetric(data.energy, data.energyUnit),
    },
  };
}

export const getChargingPileMetricValues = ({ metrics }: ChargingPileStatusSnapshot) => metricNames.map((name) => metrics[name] || '-');

const headerStatuses = Object.keys(CHARGING_PILE_STATUS_COLORS) as ChargerHeaderStatus[];

export const getChargingPileHeaderStatus = (mode: string | undefined) => headerStatuses.find((status) => status === mode) ?? 'idle';

/** What the user can tell the charger to do. */
export function getChargingPileControlAction(mode: ChargingPileMode | undefined): 'start' | 'stop' | null {
  if (mode === 'charging') return 'stop';
  return mode === 'connected' || mode === 'completed' ? 'start' : null;
}

/** What became of a start command. */
export function getChargingPileConnectingOutcome(mode: ChargingPileMode | undefined): 'started' | 'failed' | 'pending' {
  if (mode === 'charging') return 'started';
  return mode === 'offline' || mode === 'fault' || mode === 'unavailable' ? 'failed' : 'pending';
}

export const getChargingPileStartButtonStyle = (mode: ChargingPileMode | undefined) =>
  getChargingPileControlAction(mode) === 'start'
    ? { backgroundColor: colors.good, textColor: colors.text, width: 148 }
    : { backgroundColor: '#fff', textColor: '#666', width: 148 };

export function getChargingPileDurationParts(minutes: unknown): { hours: string; minutes: string } | null {
  if (typeof minutes !== 'number' || !Number.isFinite(minutes)) return null;
  const total = Math.max(0, Math.floor(minutes));
  return { hours: twoDigits(Math.floor(total / 60)), minutes: twoDigits(total % 60) };
}

/** Lasts as long as the app runs, so that a plugged connector is announced once and not on every visit. */
const lastModes = new Map<string, ChargingPileMode | undefined>();

export function shouldShowChargingPileConnectorToast(deviceId: string | undefined, mode: ChargingPileMode | undefined): boolean {
  if (!deviceId) return false;
  const previous = lastModes.get(deviceId);
  lastModes.set(deviceId, mode);
  return mode === 'connected' && previous !== 'connected';
}
