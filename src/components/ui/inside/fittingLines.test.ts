import { expect, it } from 'vitest';
import { getFittingLines } from './fittingLines';

it.each([
  ['Notifications', 1],
  ['Living room', 2],
  ['One two three', 2],
  ['Hauswirtschaftsraum', 2],
  ['消息通知', 2],
  ['', 1],
])('lets "%s" fill %i of two lines', (text, lines) => expect(getFittingLines(text, 2)).toBe(lines));
