/*
 * Checks that ids from JSON, comma text or nested lists come out trimmed and without blanks.
 */
import { expect, it } from 'vitest';
import { parseConfigIds } from './cardParams';

// The long id lies beyond 2^53, so reading it as a number would change its last digit.
it.each<[unknown, string[]]>([
  ['["101", " 102 ", "", null]', ['101', '102']],
  [' 101, ,102 ', ['101', '102']],
  [
    ['["101"]', '102,'],
    ['101', '102'],
  ],
  ['9007199254740993,7', ['9007199254740993', '7']],
  ['[]', []],
  ['', []],
  [undefined, []],
])('reads the ids in %j', (value, ids) => {
  expect(parseConfigIds(value)).toEqual(ids);
});
