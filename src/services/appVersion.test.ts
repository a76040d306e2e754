/*
 * Checks version comparison, the decision to force an update and the choice of download address,
 * mostly as tables of inputs with expected results.
 */
import { expect, it } from 'vitest';
import { compareVersion, getUpdateDownloadUrl, isUpdateRequired } from './appVersion';

// Parts that are not numbers count as 0, so '1.2.3-beta' becomes 1.2.0 and ranks below 1.2.3.
it.each([
  ['1.10', '1.9', 1],
  ['1.2', '1.2.0', 0],
  ['1.2.3-beta', '1.2.3', -1],
  ['', '9.9', 0],
] as const)('compares %s with %s', (first, second, expected) => {
  expect(compareVersion(first, second)).toBe(expected);
});

it.each([
  ['1.2.0', { minVersion: '1.10.0' }, true],
  ['1.9.9', { minVersion: '1.0.0', latestVersion: '2.0.0', forceUpdate: true }, true],
  ['1.9.9', { minVersion: '1.0.0', latestVersion: '2.0.0', forceUpdate: false }, false],
  ['1.9.9', { minVersion: 2 as unknown as string }, true],
  [null, { minVersion: '9.0.0' }, false],
])('version %s under %o must update: %s', (version, info, expected) => {
  expect(isUpdateRequired(version, info)).toBe(expected);
});

it('opens web and store pages only', () => {
  expect(getUpdateDownloadUrl({ androidUrl: 'market://details?id=x' })).toBe('market://details?id=x');
  // Expects the download page in the settings to be this address.
  expect(getUpdateDownloadUrl({ androidUrl: 'intent://evil' })).toBe('https://example.com/download');
});
