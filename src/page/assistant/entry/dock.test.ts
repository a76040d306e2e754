/*
 * Checks where the assistant's button may rest and on which screens it is offered. The docking
 * cases share one set of bounds, so their numbers hold for that window alone.
 */
import { expect, it } from 'vitest';
import {
  getAiAssistantCollapsedOffset,
  getAiAssistantDockBounds,
  getAiAssistantDockPoint,
  getNearestAiAssistantDockPosition,
  shouldShowAiAssistantEntry,
} from './dock';
import { hasExceededAiAssistantDragThreshold } from '../uncalled/dock';

const insets = { top: 30, right: 0, bottom: 24, left: 10 };
const bounds = getAiAssistantDockBounds({ width: 390, height: 844, insets });

it('keeps clear of the edges and the tab bar', () => {
  // Left 10 + 18 = 28, right 390 - 18 - 88 = 284, top 30 + 8 = 38, bottom 844 - 24 - 72 - 88 =
  // 660. A window too small for the button gets an empty range, not a reversed one.
  expect(bounds).toEqual({ minX: 28, maxX: 284, minY: 38, maxY: 660 });
  expect(getAiAssistantDockBounds({ width: 90, height: 90, insets })).toEqual({ minX: 28, maxX: 28, minY: 38, maxY: 38 });
});

// 156 is the exact middle of 28 and 284, and a tie goes to the left.
it.each([
  [
    { x: 156, y: 349 },
    { side: 'left', verticalRatio: 0.5 },
  ],
  [
    { x: 157, y: 349 },
    { side: 'right', verticalRatio: 0.5 },
  ],
  [
    { x: 900, y: 9000 },
    { side: 'right', verticalRatio: 1 },
  ],
])('docks a button that was let go at %j', (point, position) => {
  expect(getNearestAiAssistantDockPosition(point, bounds)).toEqual(position);
});

it('hides half of a docked button', () => {
  for (const side of ['left', 'right'] as const) {
    const { x } = getAiAssistantDockPoint({ side, verticalRatio: 7 }, bounds);
    // 44 is half the button. On the left: 28 - (10 + 18 + 44) + 44 = 0.
    const middle = x + getAiAssistantCollapsedOffset(side, insets) + 44;
    expect(middle).toBe(side === 'left' ? 0 : 390);
  }
});

it('takes a small movement for a tap', () => {
  expect([hasExceededAiAssistantDragThreshold(6, -6), hasExceededAiAssistantDragThreshold(0, -6.1)]).toEqual([false, true]);
});

// A status may come as text, and '/page/aid' doesn't count as lying under '/page/ai'.
it.each([
  ['token', '/home', [{ status: 4 }, { status: '2' }], true],
  ['token', '/home', [{ status: 4 }, { status: 5 }, { status: null }], false],
  ['token', '/home', [], false],
  [' ', '/home', [{ status: 1 }], false],
  ['token', '/page/auth/login', [{ status: 1 }], false],
  ['token', '/page/auth/register', [{ status: 1 }], true],
  ['token', '/page/smartHome/addDevice/step', [{ status: 1 }], false],
  ['token', '/page/aid', [{ status: 1 }], true],
])('is offered for %j on %s with the sites %j: %s', (token, path, sites, isShown) => {
  expect(shouldShowAiAssistantEntry(token, path, sites)).toBe(isShown);
});
