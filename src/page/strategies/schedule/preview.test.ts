/*
 * Checks that the pieces of a previewed day come in order of time and fill all 1440 minutes, with
 * self-use in the gaps.
 */
import { expect, it } from 'vitest';
import { createSlot, toModeOptions, type ScheduleSlotDraft } from '@/models/strategies/slots';
import { buildModeOptionsWithDefault, buildPreviewSegments } from './preview';

const modes = toModeOptions([{ strategyMode: 'A' }, { strategyMode: 'B' }]);
const slot = (start: number, end: number, modeCode = 'A'): ScheduleSlotDraft => ({ ...createSlot(modes[0]!, start, end), modeCode });

// In the second case the slots arrive out of order: 480 to 600 and 1080 to 1200 leave gaps of 480,
// 480 and 240 minutes.
it.each([
  ['no slot', [], [['selfUse', 1440]]],
  [
    'two slots',
    [slot(1080, 1200, 'B'), slot(480, 600)],
    [
      ['selfUse', 480],
      ['A', 120],
      ['selfUse', 480],
      ['B', 120],
      ['selfUse', 240],
    ],
  ],
  [
    'a slot that ends before it begins',
    [slot(600, 480), slot(700, 800, 'B')],
    [
      ['selfUse', 700],
      ['B', 100],
      ['selfUse', 640],
    ],
  ],
  ['the whole day', [slot(0, 1440)], [['A', 1440]]],
])('previews a day with %s', (_name, slots, pieces) => {
  expect(buildPreviewSegments(slots, buildModeOptionsWithDefault(modes, 'Self Use')).map(({ mode, span }) => [mode, span])).toEqual(pieces);
});
