/*
 * Checks holdsUntil for records and states, before and after a failed read.
 */
import { expect, it } from 'vitest';
import { holdsUntil, type Holding } from './holding';

const MINUTE = 60_000;

it.each<[string, Holding, number, number]>([
  ['a record', { holds: 'record', everyMs: MINUTE }, Infinity, Infinity],
  ['what is told of the present day', { holds: 'record', everyMs: MINUTE, endsAt: (readAt) => readAt + 9 * MINUTE }, 11 * MINUTE, 9 * MINUTE],
  ['a state', { holds: 'state', everyMs: MINUTE }, 2 * MINUTE, 0],
  ['a state that is kept for a while', { holds: 'state', everyMs: MINUTE, keptMs: 5 * MINUTE }, 5 * MINUTE, 5 * MINUTE],
  ['a state that is read more rarely than it is kept', { holds: 'state', everyMs: 5 * MINUTE, keptMs: 5 * MINUTE }, 10 * MINUTE, 5 * MINUTE],
])('tells how long %s counts', (_, holding, unlessFailed, onceFailed) => {
  // Reading at 0 makes each result a plain duration. An end at 9 minutes plus two rounds of one
  // minute gives 11, and a failure drops the rounds, leaving 9.
  expect([holdsUntil(holding, 0, false), holdsUntil(holding, 0, true)]).toEqual([unlessFailed, onceFailed]);
});
