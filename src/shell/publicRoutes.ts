/** Screens that need no sign-in, besides everything that begins with "/page/auth". */
export const PUBLIC_ROUTES = [
  '/',
  '/page/welcome',
  '/page/offline',
  '/page/region',
  '/page/user/privacy/service-terms',
  '/page/user/privacy/privacy-policy',
  '/page/user/privacy/user-protocol',
];

export const isPublicRoute = (path: string) => path.startsWith('/page/auth') || PUBLIC_ROUTES.includes(path);
