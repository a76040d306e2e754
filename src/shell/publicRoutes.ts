/** Screens that need no sign-in, besides everything that begins with "/page/auth". */
const PUBLIC_ROUTES = [
  '/',
  '/page/welcome',
  '/page/offline',
  '/page/region',
  '/page/user/privacy/service-terms',
  '/page/user/privacy/privacy-policy',
  '/page/user/privacy/user-protocol',
];

const isPublicRoute = (path: string) => path.startsWith('/page/auth') || PUBLIC_ROUTES.includes(path);

/** The same for the name of a route's file. That there is nothing at an address is told to everybody. */
export const isPublicScreen = (name: string) => name === '+not-found' || isPublicRoute(`/${name.replace(/(^|\/)index$/, '')}`);

export const SIGN_IN = '/page/auth/login';
/** Where a sign-in begins: with one, there is nothing to do here. Another area would be told the token of the one that gave it. */
const ENTRANCES = ['/', SIGN_IN, '/page/region'];
export const HOME = '/(tabs)/home';

/** Where somebody belongs who stands at this path; null when they may stay. */
export function getSessionRoute(
  path: string,
  { isSignedIn, hasLeft = false }: { isSignedIn: boolean; hasLeft?: boolean },
): typeof SIGN_IN | typeof HOME | null {
  if (isSignedIn) return ENTRANCES.includes(path) ? HOME : null;
  return path !== SIGN_IN && (path === '/' || hasLeft || !isPublicRoute(path)) ? SIGN_IN : null;
}
