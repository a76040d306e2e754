import { describe, expect, it } from 'vitest';
import { isValidPassword } from '@/models/account/passwordRules';
import { getUserLoginAccountType } from '@/models/account/loginViewModel';
import { buildStoredUserInfo } from '@/models/account/storedUserInfo';
import { mergeRefreshedProfile } from '../profile';
import { getEditPasswordErrors } from './editPasswordForm';
import { getInstallerPasswordErrors, getPasswordStrength } from './passwordStrength';
import { profileFieldRules } from './profileFields';

const BASE = 'https://x.example.com';

it.each([
  [' a@b.cd ', 'email'],
  ['a@b', 'invalid'],
  ['a@@b.cd', 'invalid'],
  ['a b@c.de', 'invalid'],
])('takes %s for an account of kind %s', (account, kind) => {
  expect(getUserLoginAccountType(account)).toBe(kind);
});

it.each([
  ['letter', false],
  ['123456', false],
  ['abcde1', true],
  ['abc de', true],
  ['ab1', false],
  ['a1'.repeat(10), true],
  ['a1'.repeat(11), false],
])('judges the password %s: %s', (password, isValid) => {
  expect(isValidPassword(password)).toBe(isValid);
});

it('names one problem for each rule of a new password', () => {
  const errorOf = (newPassword: string) => getEditPasswordErrors({ email: 'a@b.cd', code: '1234', newPassword, confirmPassword: newPassword }).newPassword;
  expect(['abc12', 'abcdef', 'a1'.repeat(11), 'ab12!?'].map(errorOf)).toEqual([
    'validation.newPasswordMin',
    'validation.passwordComplex',
    'validation.passwordMax',
    null,
  ]);
});

it.each([
  ['   ', '0%'],
  ['aaaaaaaa', '33%'],
  ['aaaaAAAA', '66%'],
  ['aA1!', '66%'],
  ['aaaaAA1!', '100%'],
])('measures the strength of "%s" as %s', (password, width) => {
  expect(getPasswordStrength(password).width).toBe(width);
});

it('refuses the old password as the new one', () => {
  expect(getInstallerPasswordErrors({ currentPwd: 'same-one', newPwd: 'same-one', confirmPwd: 'same-one' }).newPwd).toBe('validation.passwordSameAsOld');
});

it.each(['123456', '+12345678901234567890'])('takes the number %s', (phone) => expect(profileFieldRules.phone(phone)).toBeNull());
it.each(['12345', '1'.repeat(21), '123 456', '++123456'])('refuses the number %s', (phone) => expect(profileFieldRules.phone(phone)).not.toBeNull());

describe('the signed-in user', () => {
  it('is built of what the service tells, with the account as the last resort', () => {
    expect(buildStoredUserInfo({ id: 7, name: '' }, 'me@x.de', 'token', BASE)).toMatchObject({
      userId: 7,
      loginCode: 'me@x.de',
      username: '',
      name: '',
      token: 'token',
    });
    expect(buildStoredUserInfo({ username: 'Mia', avatar: ' abc ' }, 'me', 't', BASE)).toMatchObject({
      loginCode: 'Mia',
      username: 'Mia',
      avatar: `${BASE}/file-service/file/view?id=abc`,
    });
  });

  it('takes over a refreshed profile only for the same user', () => {
    const user = { userId: 7, username: 'Old', name: 'Old', email: 'old@x.de', avatar: 'kept' };
    expect(mergeRefreshedProfile(user, 7, { name: 'New', username: 'login', email: '', avatar: '  ' }, BASE)).toMatchObject({
      username: 'New',
      name: 'New',
      email: '',
      avatar: 'kept',
    });
    expect(mergeRefreshedProfile(user, '7', { name: 'New' }, BASE)).toBe(user);
  });
});
