/*
 * Runs the device readers against a stubbed global fetch, so that the service functions beneath
 * them take part in the test. Each answer is stubbed before the read that uses it, and the stubs
 * are removed after every test.
 */
import { afterEach, expect, it, vi } from 'vitest';
import i18n from '@/i18n';
import { getMetricTextKey } from '@/models/energyDevices/inverterAnalysis';
import { readDeviceBrief, readInverterAnalysis } from './energyDevices';

vi.mock('expo-router', () => ({}));

afterEach(() => void vi.unstubAllGlobals());

it('finds a device among those of its type, and takes a refusal for no answer', async () => {
  const answer = (body: object) =>
    vi.stubGlobal(
      'fetch',
      vi.fn(async () => Response.json(body)),
    );
  const load = () => readDeviceBrief({ siteId: '1', deviceId: '7' });
  // The number 7 matches the asked '7' because both ids are compared as text.
  answer({ data: [{ deviceId: 6 }, { deviceId: 7 }] });
  expect(await load()).toEqual({ deviceId: 7 });
  answer({ data: [{ deviceId: 6 }] });
  // When no entry matches, the first one of the list stands in.
  expect(await load()).toEqual({ deviceId: 6 });
  answer({ code: '200', data: null });
  expect(await load()).toBeNull();
  answer({ code: '500', msg: 'busy' });
  await expect(load()).rejects.toThrow('busy');
});

const fetched = vi.fn<typeof fetch>();

async function load(typeKey: string, answer: object) {
  vi.stubGlobal(
    'fetch',
    fetched.mockImplementation(async () => Response.json(answer)),
  );
  // Only the first group is looked at, and its labels are translated so that the expectations can
  // name the shown texts.
  const [group] = (await readInverterAnalysis({ siteId: '7', deviceId: 'a/b', typeKey })).topGroups;
  return group!.items.map(({ label, value, unit }) => [i18n.t(getMetricTextKey(label)), value, unit]);
}

it('reads what a battery took and gave, and tells what the service left out', async () => {
  const day = { charge: 0, chargeUnit: 'kWh', discharge: ' 1.50 ', dischargeUnit: 'kWh' };
  // Zero is a value and stays '0', ' 1.50 ' loses its spaces but not its last digit, and a null
  // month or a missing discharge gives '--' without a unit.
  expect(await load('battery', { data: { day, month: null, total: { charge: 12345.678, chargeUnit: 'kWh' } } })).toEqual([
    ['Daily Charged', '0', 'kWh'],
    ['Daily Discharged', '1.50', 'kWh'],
    ['Monthly Charged', '--', ''],
    ['Monthly Discharged', '--', ''],
    ['Total Charged', '12345.678', 'kWh'],
    ['Total Discharged', '--', ''],
  ]);
  // The slash in 'a/b' must arrive encoded as %2F.
  expect(String(fetched.mock.lastCall![0])).toMatch(/getTypeEleStatistics\?homeId=7&type=2&deviceId=a%2Fb$/);
});

it('finds the consumption under the name of the generation', async () => {
  expect(await load('load', { data: { day: { generation: 5 } } })).toContainEqual(['Daily Consumption', '5', '']);
});

it('takes a refusal for no answer', async () => {
  await expect(load('pv', { code: '500', msg: 'busy' })).rejects.toThrow('busy');
});
