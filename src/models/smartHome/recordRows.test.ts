/*
 * Checks how raw answers become pages and rows of records. The first group feeds whole answers
 * with a page number to normalizePagedData and compares the list's length and hasMore; the second
 * builds single alarm and command rows and looks up weekdays. Fields that a toMatchObject case
 * doesn't name stay unchecked.
 */
import { describe, expect, it } from 'vitest';
import { buildAlarmRecord, buildOperationRecord, getWeekday, normalizePagedData } from './recordRows';

const SYDNEY = 'Australia/Sydney';
const records = (count: number) => Array.from({ length: count }, () => ({}));

describe('a page of records', () => {
  // A page count above zero decides first, then the total in pages of ten; without both, a full
  // list promises more. Total 25 makes three pages, so page 2 has more and page 3 has none. A null
  // total counts as zero, hence one page, even with ten records.
  it.each<[string, unknown, number, number, boolean]>([
    ['a full bare list', records(10), 1, 10, true],
    ['a short bare list', records(9), 1, 9, false],
    ['a total', { list: records(10), total: 25 }, 2, 10, true],
    ['the last of a total', { list: records(5), total: '25' }, 3, 5, false],
    ['no total', { list: records(10), total: null }, 1, 10, false],
    ['pages', { list: records(10), total: 25, pages: 5 }, 4, 10, true],
    ['no pages', { list: records(10), total: 25, pages: 0 }, 3, 10, false],
    ['nothing', null, 1, 0, false],
  ])('with %s', (_name, data, pageNum, count, hasMore) => {
    const page = normalizePagedData(data, pageNum);
    expect([page.list.length, page.hasMore]).toEqual([count, hasMore]);
  });
});

describe('a row of the records', () => {
  it('tells of an alarm', () => {
    const alarm = { lastAlarmTimeStr: '2024-05-01 08:00:00', alarmDesc: ' ', pointName: 'Smoke' };
    expect(buildAlarmRecord(alarm)).toMatchObject({
      id: '2024-05-01 08:00:00|Smoke',
      date: '2024-05-01',
      time: '08:00:00',
      value: 'Smoke',
      translateValue: false,
    });
    // With no text to show, the value is a key to translate, and translateValue says so.
    expect(buildAlarmRecord({ alarmId: 7 })).toMatchObject({ id: '7', date: '', time: '', value: '告警', translateValue: true });
  });

  it('tells of a command by the day of its stamp and the time of its text', () => {
    // Seconds; in Sydney the second of January has begun.
    const stamp = Date.parse('2026-01-01T14:30:00Z') / 1000;
    // The stamp is 01:30 in Sydney, yet the row keeps 22:30 from the text.
    expect(buildOperationRecord({ controlTime: stamp, controlTimeStr: '2026/1/1 22:30', controlValue: 1, controlMeaning: '开启' }, SYDNEY)).toMatchObject({
      date: '2026-01-02',
      time: '22:30',
      value: '开启',
      valueCode: '1',
      tone: 'accent',
    });
    expect(buildOperationRecord({ startTimeStr: '2026/1/1 22:30', errorMsg: 'No answer' })).toMatchObject({
      date: '2026-01-01',
      value: '-',
      errorMessage: 'No answer',
    });
  });

  it('stands below its weekday', () => {
    // A date without its day can't be parsed, so getUTCDay gives NaN and no weekday is found.
    expect(['2026-01-02', '2026-1', ''].map(getWeekday)).toEqual(['星期五', null, null]);
  });
});
