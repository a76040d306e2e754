import { describe, expect, it } from 'vitest';
import { resolveAvatarUrl } from '@/models/account/avatarUrl';
import { getUserLoginAccountType } from '@/models/account/emailAddress';
import { isValidPassword } from '@/models/account/passwordRules';
import { buildStoredUserInfo } from '@/queries/storedUserInfo';
import { mergeAccountProfile, mergeRefreshedProfile } from '@/stores/profile';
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
  const mistyped = { email: 'a@b.cd', code: '1234', newPassword: 'abcde1', confirmPassword: 'abcde2' };
  expect(getEditPasswordErrors(mistyped).confirmPassword).toBe('validation.passwordMismatch');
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

it.each([
  ['me.png', `${BASE}/file-service/file/view?id=me.png`],
  [7, `${BASE}/file-service/file/view?id=7`],
  ['https://cdn.example.com/me.png', 'https://cdn.example.com/me.png'],
])('finds the avatar %s', (avatar, address) => expect(resolveAvatarUrl(avatar, BASE)).toBe(address));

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

  it('holds texts only where screens expect them', () => {
    const odd = { userId: 7, name: { en: 'Mia' }, username: 12, email: ['x'] } as unknown as Parameters<typeof buildStoredUserInfo>[0];
    expect(buildStoredUserInfo(odd, 'me@x.de', 't', BASE)).toMatchObject({ userId: 7, username: '12', email: '' });
  });

  it('takes over a refreshed profile only for the same user', () => {
    const user = { userId: 7, username: 'Old', name: 'Old', email: 'old@x.de', avatar: 'kept' };
    expect(mergeRefreshedProfile(user, 7, { name: 'New', username: 'login', email: '', avatar: '  ' }, BASE)).toMatchObject({
      username: 'New',
      name: 'New',
      email: '',
      avatar: 'kept',
    });
    expect(mergeRefreshedProfile(user, 7, { name: 'New' }, BASE).email).toBe('old@x.de');
    expect(mergeRefreshedProfile(user, '7', { name: 'New' }, BASE)).toBe(user);
  });

  it('shows on the account page the name that the user signs in with, and keeps the country', () => {
    const user = { userId: 7, username: 'Old', country: 'DE', loginEnable: 1 };
    const merged = mergeAccountProfile(user, 7, { name: 'Ann', username: 'ann01', country: 'AT', loginEnable: 0 }, BASE);
    expect(merged).toMatchObject({ username: 'ann01', name: 'Ann', country: 'DE', loginEnable: 0 });
    expect(mergeAccountProfile(user, 8, { name: 'Ann' }, BASE)).toBe(user);
  });
});
