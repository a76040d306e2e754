import { expect, it } from 'vitest';
import { areRoutesKnown } from './routes.mjs';

it('the compiler knows the addresses of the app', () => {
  expect(areRoutesKnown(), 'run `npm run check`, which writes src/routes.d.ts anew').toBe(true);
});
