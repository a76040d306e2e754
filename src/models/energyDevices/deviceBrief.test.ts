/*
 * Pins down how a device brief is worded and loaded: names of attributes, their values, the rows
 * built from both, the status colours and the choice of a device from the answer. The wording
 * tests are plain calls, while the loading test swaps the global fetch for canned answers.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { formatAttributeName, formatExtendValue, getExtendRows, getStatusColor, loadDeviceBrief } from './deviceBrief';

// The stubbed fetch is global, so without this it would stay in place for tests that run later.
afterEach(() => void vi.unstubAllGlobals());

it.each([
  ['ratedPowerKw', 'Rated Power (kW)'],
  ['PVPower(Kw)', 'PV Power(kW)'],
  ['installed capacity ( Kw )', 'Installed Capacity (kW)'],
  ['ratedCapacity (kWh)', 'Rated Capacity (kWh)'],
  ['安装日期', '安装日期'],
])('writes the name %s as %s', (name, expected) => {
  expect(formatAttributeName(name)).toBe(expected);
});

// The number is read as milliseconds and written in the given zone: 22:13:20 UTC on 14 November is
// 06:13:20 on the 15th in Shanghai. The twelve digits in a string stay as they are, and 0 is a
// value, not a gap.
it.each([
  [1_700_000_000_000, '2023-11-15 06:13:20'],
  ['170000000000', '170000000000'],
  [0, '0'],
  ['  ', '--'],
  [null, '--'],
])('writes the value %j as %s', (value, expected) => {
  expect(formatExtendValue(value, 'Asia/Shanghai')).toBe(expected);
});

it('lists what the service adds, in the language of the interface', () => {
  const extendAttrs = [
    { chineseName: '额定功率', englishName: 'ratedPowerKw', value: 10 },
    // A serial number of digits alone is no date.
    { englishName: 'sn', value: '1700000000000' },
    { englishName: 'SN', value: 'ab12cd' },
    { value: 0 },
    { value: null },
    null,
  ];
  const list = (language: string) => getExtendRows({ extendAttrs }, language, 'UTC').map(({ label, value, isSerial }) => [label, value, isSerial]);
  const others = [
    ['SN', '1700000000000', true],
    ['SN', 'AB12CD', true],
    ['--', '0', false],
  ];
  expect(list('en')).toEqual([['Rated Power (kW)', '10', false], ...others]);
  expect(list('zh-CN')).toEqual([['额定功率', '10', false], ...others]);
});

it.each([
  ['Online', '#22c55e'],
  ['离线', '#ef4444'],
  ['故障', '#9ca3af'],
  ['--', '#9ca3af'],
])('colours the status %s', (status, expected) => {
  expect(getStatusColor(status)).toBe(expected);
});

it('finds a device among those of its type, and takes a refusal for no answer', async () => {
  const answer = (body: object) =>
    vi.stubGlobal(
      'fetch',
      vi.fn(async () => Response.json(body)),
    );
  // The id is asked for as text and answered as a number, and still has to match.
  const load = () => loadDeviceBrief({ homeId: '1', deviceId: '7' });
  answer({ data: [{ deviceId: 6 }, { deviceId: 7 }] });
  expect(await load()).toEqual({ deviceId: 7 });
  answer({ data: [{ deviceId: 6 }] });
  expect(await load()).toEqual({ deviceId: 6 });
  answer({ code: '200', data: null });
  expect(await load()).toBeNull();
  answer({ code: '500', msg: 'busy' });
  await expect(load()).rejects.toThrow('busy');
});
