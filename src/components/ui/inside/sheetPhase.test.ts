import { expect, it } from 'vitest';
import { closedSheet, getSnapHeights, stepSheet, type SheetAction, type SheetEvent } from './sheetPhase';

function play(events: SheetEvent[]): SheetAction[] {
  let state = closedSheet;
  return events.map((event) => {
    const [next, action] = stepSheet(state, event);
    state = next;
    return action;
  });
}

const open: SheetEvent = { type: 'wish', open: true };
const close: SheetEvent = { type: 'wish', open: false };
const rested = (wish: boolean): SheetEvent => ({ type: 'rested', open: wish });
const gone = (wish: boolean): SheetEvent => ({ type: 'gone', open: wish });

it.each<[string, SheetEvent[], SheetAction[]]>([
  ['dragged away by the user', [open, rested(true), { type: 'leaving' }, gone(true)], ['present', null, null, 'report']],
  ['closed while it still slides up', [open, close, rested(false), gone(false)], ['present', null, 'dismiss', 'report']],
  ['reopened while it slides down', [open, rested(true), close, open, rested(true), gone(true)], ['present', null, 'dismiss', null, null, 'present']],
  ['reopened and closed again', [open, rested(true), close, open, close, gone(false)], ['present', null, 'dismiss', null, null, 'report']],
  [
    'caught by the finger while it slides down, then closed by the user',
    [open, rested(true), { type: 'leaving' }, close, open, rested(true), { type: 'leaving' }, gone(true)],
    ['present', null, null, null, null, null, null, 'report'],
  ],
])('a sheet %s', (_name, events, actions) => {
  expect(play(events)).toEqual(actions);
});

it.each([
  [['55%'], undefined, 100, 440],
  [[55], 'percent', 100, 440],
  [[300], 'constant', 100, 300],
  [[28], undefined, 500, 524],
  [[100], undefined, 900, 800],
])('rests %o (%s) with content of %i at %i', (points, mode, content, height) => {
  expect(getSnapHeights(points, mode, content, 800)).toEqual([expect.closeTo(height)]);
});
