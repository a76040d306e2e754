/*
 * Checks the limit of 20 characters: 21 letters become 19 and an ellipsis, 20 emoji stay whole.
 */
import { expect, it } from 'vitest';
import { truncateRoomTabLabel } from './roomTabs';

it.each([
  ['a'.repeat(20), 'a'.repeat(20)],
  ['a'.repeat(21), `${'a'.repeat(19)}…`],
  ['🏠'.repeat(20), '🏠'.repeat(20)],
])('shows the room %s as %s', (name, label) => expect(truncateRoomTabLabel(name)).toBe(label));
