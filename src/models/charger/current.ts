import type { ChargerCurrent } from '@/services/api/charger';

/** Amperes that the charger takes, and the limit that holds now; each may be missing. */
export type ChargingCurrentLimits = { current?: number; minCurrent?: number; maxCurrent?: number };

const asNumber = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : undefined);

/** Null for bounds that contradict each other or the present limit. */
export function readChargingCurrent(data: ChargerCurrent | null | undefined): ChargingCurrentLimits | null {
  const [current, minCurrent, maxCurrent] = [data?.current, data?.minCurrent, data?.maxCurrent].map(asNumber);
  const isWhole = current !== undefined && minCurrent !== undefined && maxCurrent !== undefined;
  if (isWhole && (minCurrent > maxCurrent || current < minCurrent || current > maxCurrent)) return null;
  return { current, minCurrent, maxCurrent };
}

/** The nearest whole number of amperes within the bounds. */
export const normalizeChargingCurrent = (value: number, lowest: number, highest: number) => Math.max(lowest, Math.min(highest, Math.round(value)));
