import { parseJson } from '@/lib/read';

/** What the page that opens the viewer tells it; the rest comes from the chosen filters. */
export type FullscreenCardParams = {
  card?: string;
  homeId?: string;
  energyTab?: string;
  efPeriod?: string;
  meterPowerDate?: string;
  meterId?: string;
  meterConfigIds?: string | string[];
  batterySocPowerDate?: string;
  batteryId?: string;
  chargingPileMonth?: string;
  chargingPileDeviceId?: string;
};

export const periods = ['hour', 'day', 'month', 'year'] as const;
export const energyTabs = ['grid', 'load', 'pv', 'storage'] as const;

/** Ids as a JSON list, a list, or a text with commas. */
export function parseConfigIds(value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap(parseConfigIds);
  const text = String(value ?? '').trim();
  const read = parseJson(text);
  return (Array.isArray(read) ? read : text.split(',')).map((id) => String(id ?? '').trim()).filter(Boolean);
}
