import { expect, it } from 'vitest';
import { resolveToastMode } from './toastMode';

it.each([
  [{}, 'default'],
  [{ type: 'warn' }, 'warning'],
  [{ variant: 'Danger' }, 'alarm'],
  [{ preset: '成功' }, 'success'],
  [{ type: 'success', customData: { type: '告警' } }, 'alarm'],
  [{ type: 'somethingElse', variant: 'error' }, 'default'],
  [{ type: 'constructor' }, 'default'],
])('shows a toast of %o as %s', (toast, mode) => {
  expect(resolveToastMode(toast)).toBe(mode);
});
