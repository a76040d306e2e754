import { expect, it } from 'vitest';
import { getLoginFormErrors } from './loginRules';

it('lets the shortest password in that can be registered', () => {
  expect(getLoginFormErrors({ username: 'a@b.cd', password: 'abcde1' })).toEqual({ username: null, password: null });
});
