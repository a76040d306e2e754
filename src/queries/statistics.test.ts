import { expect, it, vi } from 'vitest';
import { searchMeterPower } from '@/services/api/statistics';
import { readMeterPower } from './statistics';

vi.mock('expo-router', () => ({}));
vi.mock('@/services/api/statistics', () => ({ searchMeterPower: vi.fn() }));

it('draws a meter’s day in the order of time, also where two points measure a branch', async () => {
  const reading = (time: string, value: number) => ({ timeStampStr: `2024-05-06 ${time}:00`, value });
  const data = [reading('08:00', 1), reading('08:10', 3), reading('08:05', 2), reading('08:15', 4)];
  vi.mocked(searchMeterPower).mockResolvedValue({ code: '200', data });
  const day = { siteId: '1', startTime: 0, endTime: 1, configIds: ['a', 'b'] };
  expect(await readMeterPower(day)).toMatchObject({ times: ['08:00', '08:05', '08:10', '08:15'], values: [1, 2, 3, 4] });
});
