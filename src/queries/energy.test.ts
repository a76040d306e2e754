/*
 * Checks that readGeneration throws on a refusal as well as on an accepted answer that is marked
 * incomplete.
 */
import { expect, it, vi } from 'vitest';
import { getGenerationStats } from '@/services/api/energy';
import { readGeneration } from './energy';

vi.mock('expo-router', () => ({}));

vi.mock('@/services/api/energy', () => ({ getGenerationStats: vi.fn() }));

it.each([
  ['a refusal', { code: '500', msg: 'Busy' }, 'Busy'],
  ['half a period', { code: '200', data: { dataComplete: false } }, 'generation stats incomplete'],
])('fails on %s', async (_name, answer, message) => {
  vi.mocked(getGenerationStats).mockResolvedValueOnce(answer);
  await expect(readGeneration('7', 'year')).rejects.toThrow(message);
  // A year goes out as period type 4, and a signal left out as undefined.
  expect(getGenerationStats).toHaveBeenLastCalledWith({ homeId: '7', periodType: 4 }, undefined);
});
