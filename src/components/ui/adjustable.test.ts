import { expect, it, vi } from 'vitest';
import { getAdjustableProps } from './adjustable';
import { getValueAt, snapValue } from './inside/sliderRules';

it.each([
  [15.4, 15],
  [15.5, 16],
  [40, 32],
  [-1, 6],
])('brings %d to the step %d of a range from 6 to 32', (value, expected) => {
  expect(snapValue(value, { min: 6, max: 32, step: 1 })).toBe(expected);
});

it('keeps tenths exact, and stands still where there is no range', () => {
  expect(snapValue(0.30000000000000004, { min: 0, max: 65.4, step: 0.1 })).toBe(0.3);
  expect(getValueAt(80, 100, { min: 16, max: 16, step: 1 })).toBe(16);
  expect(getValueAt(80, 0, { min: 6, max: 32, step: 1 })).toBe(6);
});

it.each([
  ['ArrowUp', 1, -1],
  ['ArrowRight', 1, 1],
  ['PageDown', -5, 5],
  ['End', Infinity, Infinity],
  ['Tab', undefined, undefined],
])('%s moves a slider by %s steps and a wheel by %s', (key, slider, wheel) => {
  for (const [isWheel, steps] of [
    [false, slider],
    [true, wheel],
  ] as const) {
    const onStep = vi.fn();
    const preventDefault = vi.fn();
    getAdjustableProps({ label: '', now: 0, min: 0, max: 9, text: '', bigStep: 5, isWheel, onStep }).onKeyDown({ key, preventDefault });
    expect(onStep.mock.calls).toEqual(steps === undefined ? [] : [[steps]]);
    expect(preventDefault).toHaveBeenCalledTimes(steps === undefined ? 0 : 1);
  }
});
