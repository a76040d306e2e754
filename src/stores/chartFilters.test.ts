import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createDefaultRange } from './chartFilters';

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-03-08T20:00:00Z') }));
afterEach(() => void vi.useRealTimers());

it.each([
  ['hour', '2026-03-09', undefined, 1],
  ['day', '2026-03-03', '2026-03-09', 7],
  ['month', '2026-01', '2026-03', 90],
  ['year', '2024', '2026', 1096],
] as const)('a chart by %s begins with %s to %s', (period, start, end, days) => {
  const range = createDefaultRange(period, 'Asia/Shanghai');
  expect(range).toMatchObject({ start, ...(end && { end }) });
  expect((range.endTime + 1 - range.startTime) / 86_400_000).toBe(days);
});
