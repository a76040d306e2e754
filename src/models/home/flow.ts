import { isMissing, toNumber, toText } from '@/lib/text';
import type { Figure, HomeRunStatus } from '@/services/api/home';

export type FlowDirection = 'forward' | 'reverse';

/** A power as the service gives it, with its unit. */
export type FlowValue = { value: Figure | undefined; unit?: string | null };

export const parseFlowNumber = (value: unknown) => Math.abs(toNumber(value));

/** The number and the unit of a figure, as they stand beside each other; its sign never shows. */
export function formatFlowMetric(value: unknown, unit?: string | null, defaultUnit = 'kW'): { value: string; unit: string } {
  const text = toText(value);
  if (!text || text === '--') return { value: '--', unit: '' };
  const match = /^(-?\d+(?:\.\d+)?)(.*)$/.exec(text);
  if (!match) return { value: text, unit: unit || defaultUnit };
  return { value: String(Math.abs(Number(match[1]))), unit: match[2]!.trim() || unit || defaultUnit };
}

/** Milliseconds of one pass: the more power, the faster. */
export function getFlowSpeed(power: number, fast: number, slow: number, cap: number): number {
  return power <= 0 ? slow : slow - ((slow - fast) * Math.min(power, cap)) / cap;
}

/** Negative grid power is bought, negative storage power charges; a missing power keeps the direction. */
export function getFlowDirection(power: unknown, previous: FlowDirection): FlowDirection {
  if (isMissing(power)) return previous;
  return toNumber(power) < 0 ? 'forward' : 'reverse';
}

const scales: Record<string, number> = { w: 0.001, mw: 1000 };
const toKilowatts = (power: unknown, unit: unknown) => toNumber(power) * (scales[toText(unit).toLowerCase()] ?? 1);

/** What the inverter gives to the house: the sun's power and the battery's. Below 0 it takes power to charge the battery. */
export function getInverterOutput(status: HomeRunStatus | null): number {
  const output = toKilowatts(status?.pvPower, status?.pvPowerUnit) + toKilowatts(status?.esPower, status?.esPowerUnit);
  return Math.round(output * 1000) / 1000;
}

const nodes = {
  pcs: 'pcsOverviewDTO',
  battery: 'batteryOverviewDTO',
  camera: 'cameraOverviewDTO',
  heatPump: 'heatPumpOverviewDTO',
  distributionBox: 'distributionBoxOverviewDTO',
  dieselGenerator: 'dieselGeneratorOverviewDTO',
  chargePile: 'chargePileOverviewDTO',
} as const;

export type HomeNode = keyof typeof nodes;

/** The device behind a part of the house; none while it is not linked. */
export function resolveDeviceLink(status: HomeRunStatus | null, node: HomeNode): { containerId: string; deviceId: string } | null {
  const entry = status?.[nodes[node]];
  const containerId = toText(entry?.containerId);
  const deviceId = toText(entry?.deviceId);
  return containerId && deviceId ? { containerId, deviceId } : null;
}

/** Until the service has told what a site has, every part shows. */
export function hasNode(status: HomeRunStatus | null, node: HomeNode): boolean {
  if (!status || !Object.values(nodes).some((key) => key in status)) return true;
  return !isMissing(status[nodes[node]]);
}

const PLUGGED = [2, 3, 4, 5];
const CHARGING = 3;

export function getChargerState(status: HomeRunStatus | null): { isPlugged: boolean; isCharging: boolean } {
  const code = status?.chargePileOverviewDTO?.status;
  return { isPlugged: PLUGGED.includes(code as number), isCharging: code === CHARGING };
}
