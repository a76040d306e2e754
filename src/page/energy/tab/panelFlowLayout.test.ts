/*
 * Checks the flow layout's numbers for one row of ports and for two.
 */
import { expect, it } from 'vitest';
import { panelFlowLayout } from './panelFlowLayout';

it('places the ports around the panel', () => {
  // The drop is min(48, 0.45 × 109) = 48, so the panel starts at 109 + 48 + 24 = 181.
  const { routes, centerTop, centerWidth, height } = panelFlowLayout(320, 4, 74, 109, 0, 1);
  expect({ centerTop, centerWidth }).toEqual({ centerTop: 181, centerWidth: expect.closeTo(86.4) as number });
  expect(routes.map(({ top }) => top)).toEqual([48, 0, 0, 48]);
  expect(height).toBeCloseTo(267.4);
  const seven = panelFlowLayout(320, 7, 74, 109, 109, 1);
  const [fifth, sixth, seventh] = seven.routes.slice(4);
  expect(sixth!.top - fifth!.top).toBe(48);
  expect(fifth!.top).toBe(seventh!.top);
});
