import { describe, expect, it } from 'vitest';
import { createSectorPath, directionAt } from './pad';

describe('the pan-tilt pad', () => {
  it.each([
    [110, 30, false, 'up'],
    [110, 70, false, null],
    [110, 66, false, null],
    [190, 110, false, 'right'],
    // On the diagonal: no start, but a finger that came from the right still steers right.
    [110 + 56.6, 110 - 56.6, false, null],
    [110 + 56.6, 110 - 56.6, true, 'right'],
    [110 - 56.6, 110 - 56.6, true, 'up'],
    [110, 110 + 125, true, 'down'],
    [110, 110 + 125, false, null],
    [110, 110 + 131, true, null],
    [NaN, 0, true, null],
  ])('takes a finger at %d, %d (moving: %s) for %s', (x, y, moving, expected) => {
    expect(directionAt(x, y, moving)).toBe(expected);
  });

  it('draws a sector clockwise from the top', () => {
    const path = createSectorPath(0, 90, 40, 110, 110, 110).split(' ');
    expect(path.map((part) => (/\d/.test(part) ? String(Math.round(Number(part))) : part)).join(' ')).toBe(
      'M 220 110 A 110 110 0 0 0 110 0 L 110 70 A 40 40 0 0 1 150 110 Z',
    );
    expect(createSectorPath(0, 200, 40, 110, 110, 110)).toContain('A 110 110 0 1 0');
  });
});
