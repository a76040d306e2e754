/*
 * Checks how raw history rows become lists and curves, how point ids are told apart as temperature
 * or humidity, and how long a site's day lasts. Timestamps are read in Sydney's zone, so that an
 * hour taken from another zone would show. Times, numbers and units come in mixed spellings, with
 * rows among them that have to be dropped.
 */
import { describe, expect, it } from 'vitest';
import {
  collectTemperatureHumidityConfigIds,
  EMPTY_DEVICE_POINT_CURVE,
  EMPTY_TEMPERATURE_HUMIDITY_CURVE,
  mergeTemperatureHumidityConfigIds,
  normalizeDevicePointCurve,
  normalizeSensorHistoryRecords,
  normalizeTemperatureHumidityCurve,
} from './histories';
import { inferSmartHomeRecordTone } from './records';
import { dayBoundsMsLocal } from './uncalled/histories';

const SYDNEY = 'Australia/Sydney';
/** 10:04:05 on 3 March 2026 in Sydney, which is 11 hours ahead then. */
const INSTANT = Date.UTC(2026, 2, 2, 23, 4, 5);

// 'No Alarm' contains 'alarm' and must still be normal, so a denial has to win over the danger
// word inside it.
it.each([
  ['无告警', 'normal'],
  ['No Alarm', 'normal'],
  ['Smoke ALARM', 'danger'],
  ['通讯异常', 'danger'],
  ['在线', 'normal'],
  ['离线', 'muted'],
  ['  ', 'muted'],
  [null, 'muted'],
  ['开', 'accent'],
  ['Motion detected', 'accent'],
  ['合', 'accent'],
  ['关', 'plain'],
  ['closed', 'plain'],
  [21.5, 'plain'],
])('%j is told in the tone %s', (text, tone) => expect(inferSmartHomeRecordTone(text)).toBe(tone));

// `INSTANT / 1000` must read as the same moment as `INSTANT`. A text such as '7 March 09:00' is
// split at its first blank, which makes '7' the date and 'March 09:00' the time.
describe('history lists', () => {
  it.each([
    [
      'a written date',
      { timeStampStr: '2026/3/7 08:09:10', valueShow: 'Open', valueStr: '1' },
      { date: '2026-03-07', time: '08:09:10', value: 'Open', indicatorTone: 'accent' },
    ],
    ['a timestamp in seconds', { timeStamp: INSTANT / 1000, valueStr: '0' }, { date: '2026-03-03', time: '10:04:05', value: '0', valueCode: '0' }],
    ['an empty timestamp', { timeStamp: '', timeStampStr: '7 March 09:00', value: 0 }, { date: '7', time: 'March 09:00', value: '0' }],
    ['a number with its unit', { timeStamp: String(INSTANT), valueShow: ' ', value: 21.5, unit: '℃' }, { time: '10:04:05', value: '21.5℃' }],
  ])('read %s', (_name, row, expected) => {
    const [record] = normalizeSensorHistoryRecords([row], SYDNEY);
    expect(record).toMatchObject(expected);
    // `toMatchObject` overlooks extra keys, so this checks that the tone exists only in the row
    // whose `valueStr` is '1'.
    expect('indicatorTone' in record!).toBe('indicatorTone' in expected);
  });

  it('drop what has no time or no value, and survive nonsense', () => {
    // Only the last row has both a time and a value; 9e18 lies beyond any date that JavaScript can
    // hold and counts as no time.
    const rows = [
      null,
      'x',
      { timeStamp: INSTANT },
      { valueShow: 'On' },
      { timeStamp: 9e18, valueShow: 'On' },
      { timeStamp: INSTANT, pointId: 'p', valueStr: 'a' },
    ];
    expect(normalizeSensorHistoryRecords(rows, SYDNEY).map(({ id }) => id)).toEqual([`p-${INSTANT}-a`]);
    // A list inside an object is not searched for.
    expect(normalizeSensorHistoryRecords({ list: rows })).toEqual([]);
  });
});

describe('curves', () => {
  it('have one line for each point over the times of all', () => {
    // The last four records and the one with an empty `timeStampStr` test what is dropped: no
    // number, no id, no record, no time. Two values of 'b' share 08:00, and the later one, 5,
    // stays.
    const rows = [
      { timeStampStr: '2026-03-03T9:05:00Z', value: '1,5 kW', configId: 'a', configIdName: 'Power' },
      { timeStampStr: '2026-03-03 08:00:00', value: 2, configId: 'a', unit: 'kW' },
      { timeStamp: INSTANT, valueStr: '-3', pointId: 'b' },
      { timeStampStr: '08:00', value: 4, configId: 'b' },
      { timeStampStr: '08:00', value: 5, configId: 'b' },
      { timeStampStr: '', timeStamp: INSTANT, value: 6, configId: 'a' },
      { timeStampStr: '08:00', value: '--', configId: 'a' },
      { timeStampStr: '08:00', value: 7 },
      null,
    ];
    // Times keep the order of first meeting, not that of the clock. 'a' has nothing at 10:04 and
    // 'b' nothing at 09:05, hence the nulls.
    expect(normalizeDevicePointCurve(rows, SYDNEY)).toEqual({
      times: ['09:05', '08:00', '10:04'],
      series: [
        { key: 'a', name: 'Power', unit: 'kW', values: [1.5, 2, null] },
        { key: 'b', name: 'b', unit: '', values: [null, 5, -3] },
      ],
      hasHistoryData: true,
    });
    expect(normalizeDevicePointCurve([{ value: 1 }])).toEqual(EMPTY_DEVICE_POINT_CURVE);
  });

  it('tell temperature from humidity by the point or by the unit', () => {
    const ids = mergeTemperatureHumidityConfigIds(collectTemperatureHumidityConfigIds({ actionItem: [{ configId: 't1', name: '温度' }, { attr: 'x' }] }), [
      'Humidity_1',
      '',
      't1',
    ]);
    // 't1' is known by its name '温度' and is not listed twice, 'x' fits neither kind and stands in
    // `all` only, and the blank id is gone.
    expect(ids).toEqual({ temperature: ['t1'], humidity: ['Humidity_1'], all: ['t1', 'x', 'Humidity_1'] });
    // 't1' stays a temperature in spite of its '%', because its id is known. 'other' goes by its
    // unit: 'lx' fits neither, so 07:00 vanishes from the result.
    const rows = [
      { timeStampStr: '08:00', value: 20, configId: 't1', unit: '%' },
      { timeStampStr: '08:00', value: 55, configId: 'Humidity_1' },
      { timeStampStr: '07:00', value: 9, configId: 'other', unit: 'lx' },
      { timeStampStr: '09:00', value: 21, configId: 'other', unit: 'C' },
      { timeStampStr: '10:00', value: 60, configId: 'other', unit: '%RH' },
    ];
    expect(normalizeTemperatureHumidityCurve(rows, ids)).toEqual({
      times: ['08:00', '09:00', '10:00'],
      temperature: [20, 21, null],
      humidity: [55, null, 60],
      hasHistoryData: true,
    });
    expect(normalizeTemperatureHumidityCurve([rows[2]], ids)).toEqual(EMPTY_TEMPERATURE_HUMIDITY_CURVE);
  });

  // This day lasts 25 hours, so an end reckoned as start plus 24 hours would miss the last one.
  it('ask for the whole day of the site, also when the clocks change', () => {
    // Clocks in Sydney go back an hour on 5 April 2026.
    expect(dayBoundsMsLocal(new Date('2026-04-05T01:00:00Z'), SYDNEY)).toMatchObject({
      startTime: Date.parse('2026-04-04T13:00:00.000Z'),
      endTime: Date.parse('2026-04-05T13:59:59.999Z'),
    });
  });
});
