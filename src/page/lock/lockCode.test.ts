import { expect, it } from 'vitest';
import { createCodeCheck } from './lockCode';

it('refuses for a minute after five wrong codes, also the right one', () => {
  let time = 0;
  const check = createCodeCheck('12345', () => time);
  expect(['1', '2', ' 12345', '4', '5', '12345'].map(check)).toEqual(['wrong', 'wrong', 'wrong', 'wrong', 'paused', 'paused']);
  time = 60_000;
  expect(check('12345')).toBe('right');
  expect(createCodeCheck('')('')).toBe('wrong');
});
