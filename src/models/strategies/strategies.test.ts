/*
 * Checks the parameter, slot and clock helpers against worked numbers, without any service. The
 * tables at the top go through the clock in both directions, and the parameter cases cover merging
 * and writing by key. The schedule cases read a stored slot and save the same draft again, so a
 * unit that is read differently from how it is written shows up there.
 */
import { describe, expect, it } from 'vitest';
import { getParamKey, isOn, mergeModeParams, setParamValue } from './params';
import { createSlot, findFreeTime, readSlots, toModeOptions, toScheduleParams, type ScheduleSlotDraft } from './slots';
import { formatTime, toMinutes } from './slotTimes';

// Above 1440 a number counts as seconds: 1500 / 60 gives minute 25, while 90000 / 60 gives 1500,
// which is cut to 1440.
it.each([
  [0, '00:00'],
  [390, '06:30'],
  [390.7, '06:30'],
  [1440, '24:00'],
  [1500, '00:25'],
  [90000, '24:00'],
  [-5, '00:00'],
  ['x', '00:00'],
])('shows the time %s as %s', (time, text) => expect(formatTime(time)).toBe(text));

// Hour and minute are limited separately, so "07:75" becomes 7 * 60 + 59 = 479.
it.each([
  ['06:30', 390],
  ['24:30', 1440],
  ['25:10', 1440],
  ['07:75', 479],
  ['ab:10', 0],
  ['', 0],
])('takes %s for %i minutes', (text, minutes) => expect(toMinutes(text)).toBe(minutes));

describe('parameters', () => {
  const template = [
    { paramCode: 'min', paramVal: '10', opType: 1 },
    { param: 'grid', opType: 2 },
  ];

  it('take a mode’s template with the values that are held', () => {
    const held = [
      { paramCode: 'min', paramVal: '35' },
      { paramCode: 'old', paramVal: '1' },
    ];
    // The held 35 replaces the template's 10; "grid" has no value anywhere and, as a switch,
    // starts at 1; "old" is not in the template and drops out.
    expect(mergeModeParams(template, held).map(({ paramVal }) => paramVal)).toEqual(['35', '1']);
    expect(mergeModeParams([], held)).toEqual(held);
  });

  it('change by their key only', () => {
    expect(setParamValue(template, 'grid', '0')[1]!.paramVal).toBe('0');
    // A parameter without code and name has an empty key, which must match nothing, not every
    // other keyless parameter.
    expect(setParamValue([{ paramVal: '1' }], getParamKey({}), '0')).toEqual([{ paramVal: '1' }]);
    expect([{ paramVal: 'TRUE' }, { paramVal: '0' }, {}].map(isOn)).toEqual([true, false, false]);
  });
});

describe('a schedule', () => {
  const modes = toModeOptions([
    { strategyMode: 'A', strategyModeName: 'Mode A', params: [{ paramCode: 'soc', paramVal: '20', opType: 1 }] },
    { strategyMode: 'B' },
  ]);
  // Only the code is replaced; name and parameters stay those of Mode A.
  const slot = (start: number, end: number, modeCode = 'A'): ScheduleSlotDraft => ({ ...createSlot(modes[0]!, start, end), modeCode });

  // FOX times are converted one by one. For HYX, 7200 exceeds 1440 and turns the whole list into
  // seconds, so 600 is read as 10; in the last row nothing exceeds it, so 480 stays 480 and is
  // saved as 480 * 60.
  it.each([
    ['FOX', [3600, 86400], [60, 1440], [60, 1440]],
    ['FOX', [390, 1440], [390, 1440], [390, 1440]],
    // The first ten minutes of a day are told apart from ten hours by the rest of the list.
    ['HYX', [600, 7200], [10, 120], [600, 7200]],
    ['HYX', [480, 600], [480, 600], [28800, 36000]],
  ] as const)('of %s reads %j as %j and saves %j', (vendor, [startTime, endTime], [start, end], saved) => {
    const [read] = readSlots([{ id: 5, strategyMode: 'A', startTime, endTime, paramList: [{ paramCode: 'soc', paramVal: '35' }] }], vendor, modes);
    expect(read).toMatchObject({ id: '5', modeName: 'Mode A', start, end });
    const [sent] = toScheduleParams([read!], vendor);
    expect([sent!.startTime, sent!.endTime]).toEqual(saved);
    expect(sent).not.toHaveProperty('id');
    expect(sent!.paramList).toHaveLength(vendor === 'HYX' ? 0 : 1);
  });

  // The start is capped at 1320 so that two hours still fit, and the slot with the latest start
  // counts, wherever it stands in the list.
  it.each([
    [[], [0, 120]],
    [[slot(1200, 1410)], [1320, 1440]],
    [
      [slot(600, 700), slot(0, 60)],
      [700, 820],
    ],
  ])('finds room for a new slot', (slots, expected) => expect(findFreeTime(slots)).toEqual(expected));
});
