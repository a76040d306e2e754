/**
 * Writes a byte count in steps of 1024: 1536 becomes 1.5KB.
 */
const KILO = 1024;
const MEGA = KILO * KILO;

export function formatBytes(bytes: number): string {
  if (bytes < KILO) return `${bytes}B`;
  return bytes < MEGA ? `${(bytes / KILO).toFixed(1)}KB` : `${(bytes / MEGA).toFixed(1)}MB`;
}
