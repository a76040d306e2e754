/*
 * Pins down how raw attributes from the service become the labels, values and colours of the
 * information tab.
 */
import { expect, it } from 'vitest';
import { formatAttributeName, formatExtendValue, getExtendRows, getBriefStatusColor } from './deviceBrief';

// Camel case is split into capitalised words, the unit is written kW however it was spelt, and
// Chinese names stay untouched.
it.each([
  ['ratedPowerKw', 'Rated Power (kW)'],
  ['PVPower(Kw)', 'PV Power(kW)'],
  ['installed capacity ( Kw )', 'Installed Capacity (kW)'],
  ['ratedCapacity (kWh)', 'Rated Capacity (kWh)'],
  ['安装日期', '安装日期'],
])('writes the name %s as %s', (name, expected) => {
  expect(formatAttributeName(name)).toBe(expected);
});

// A 13-digit number is read as milliseconds and written in the given zone: 22:13:20 UTC is
// 06:13:20 the next day in Shanghai. A 12-digit string stays as it is, and 0 is a value, not a
// gap.
it.each([
  [1_700_000_000_000, '2023-11-15 06:13:20'],
  ['170000000000', '170000000000'],
  [0, '0'],
  ['  ', '--'],
  [null, '--'],
])('writes the value %j as %s', (value, expected) => {
  expect(formatExtendValue(value, 'Asia/Shanghai')).toBe(expected);
});

// Six entries give four rows: the null entry and the one with a null value drop out.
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
  // Without a Chinese name these rows read the same in both languages.
  const others = [
    ['SN', '1700000000000', true],
    ['SN', 'AB12CD', true],
    ['--', '0', false],
  ];
  expect(list('en')).toEqual([['Rated Power (kW)', '10', false], ...others]);
  expect(list('zh-CN')).toEqual([['额定功率', '10', false], ...others]);
});

// A status that is neither online nor offline, even a fault, gets the neutral grey.
it.each([
  ['Online', '#22c55e'],
  ['离线', '#ef4444'],
  ['故障', '#9ca3af'],
  ['--', '#9ca3af'],
])('colours the status %s', (status, expected) => {
  expect(getBriefStatusColor(status)).toBe(expected);
});
