import { expect, it } from 'vitest';
import { getSessionRoute, HOME, isPublicScreen, SIGN_IN } from './publicRoutes';

it.each([
  ['/', HOME, SIGN_IN],
  ['/page/auth/login', HOME, null],
  ['/page/region', HOME, null],
  ['/home', null, SIGN_IN],
  ['/page/messages', null, SIGN_IN],
  ['/page/welcome/more', null, SIGN_IN],
  ['/page/auth/register', null, null],
  ['/page/user/privacy/privacy-policy', null, null],
])('%s leads a user to %s and everybody else to %s', (path, user, stranger) => {
  expect([getSessionRoute(path, { isSignedIn: true }), getSessionRoute(path, { isSignedIn: false })]).toEqual([user, stranger]);
});

it('leads to the sign-in screen from everywhere when a session ends', () => {
  const after = (path: string) => getSessionRoute(path, { isSignedIn: false, hasLeft: true });
  expect(['/page/user/privacy/privacy-policy', '/page/offline', SIGN_IN].map(after)).toEqual([SIGN_IN, SIGN_IN, null]);
});

it.each([
  ['index', true],
  ['page/region/index', true],
  ['page/auth/login', true],
  ['+not-found', true],
  ['(tabs)', false],
  ['page/home/index', false],
])('knows by its name whether a stranger may see %s: %s', (name, isPublic) => expect(isPublicScreen(name)).toBe(isPublic));
