/*
 * Checks that getProtection ignores case and outer spaces in a status word, reads a count given as
 * text, and answers unknown for empty or null input.
 */
import { expect, it } from 'vitest';
import { getProtection } from './protection';

it.each([
  [{ videoStatus: ' NoDevice ' }, { state: 'noDevice', alarms: 0 }],
  [
    { videoStatus: 'alarm', videoAlarmCount: '2' },
    { state: 'alarm', alarms: 2 },
  ],
  [{ videoStatus: 'OFFLINE ' }, { state: 'offline', alarms: 0 }],
  [{}, { state: 'unknown', alarms: 0 }],
  [null, { state: 'unknown', alarms: 0 }],
])('reads the protection of %o', (status, expected) => {
  expect(getProtection(status, 'video')).toEqual(expected);
});
