import { toText } from '@/lib/text';

/** How long the storage lasts, in days and hours; null when the text tells no time. */
export function getBackupDuration(hours: unknown): { days: number; hours: string } | null {
  const text = toText(hours);
  const value = Number(text);
  if (!text || !Number.isFinite(value) || value <= 0) return null;
  // Rounded before it is split, so that 23.97 hours read as a day and not as 24.0 hours.
  const tenths = Math.round(value * 10);
  return { days: Math.floor(tenths / 240), hours: ((tenths % 240) / 10).toFixed(1) };
}
