import { expect, it } from 'vitest';
import { endsOpen, getActionWidths } from './swipeRowRules';

it.each([
  ['before its label is measured', [undefined], 88, false, [120]],
  ['with a short label', [52], 88, false, [88]],
  ['with a long label', [91.4], 88, false, [124]],
  ['when it is round', [200, 52, 52], 90, true, [60, 60, 60]],
])('makes an action as wide as it needs %s', (_name, labels, actionWidth, isRound, widths) => {
  expect(getActionWidths(labels.length, labels, actionWidth, isRound)).toEqual(widths);
});

it.each([
  ['dragged left and back again', true, -5, 0, 180, true],
  ['flung to the left', false, -10, -500, 180, true],
  ['dragged back by less than half', false, -100, 0, 180, true],
  ['dragged back by more than half', false, -80, 0, 180, false],
  ['without actions, flung to the left', true, 0, -900, 0, false],
])('a row %s', (_name, draggedLeft, offset, velocity, revealWidth, isOpen) => {
  expect(endsOpen(draggedLeft, offset, velocity, revealWidth)).toBe(isOpen);
});
