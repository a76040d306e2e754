/*
 * Checks which strategy and run mode a panel's codes and words lead to, and which values count as
 * numbers.
 */
import { describe, expect, it } from 'vitest';
import { hasNumericValue, resolveSmartPanelRunMode, resolveSmartPanelStrategy } from './strategyWords';

describe('the words of a panel', () => {
  // Code 9 names nothing, so the words decide; without them the result is factoryStopped.
  it.each([
    [9, 'Non-backup maintenance', 'nonBackupMaintenance'],
    [9, 'Backup Maintenance', 'backupMaintenance'],
    [9, 'Grid fault stop', 'gridFaultStopped'],
    [9, '电网故障停机', 'gridFaultStopped'],
    [9, '电网停机', 'gridStopped'],
    ['2', ' ', 'gridConnected'],
    [3, undefined, 'offGridBackup'],
    [9, '', 'factoryStopped'],
    ['abc', null, 'factoryStopped'],
  ])('call strategy %j "%s" %s', (code, meaning, expected) => expect(resolveSmartPanelStrategy(code, meaning)).toBe(expected));

  it('tell a missing run mode from 0', () => {
    // null counts as 0 here, undefined doesn't.
    expect(['0', 0, null, 1, undefined].map(resolveSmartPanelRunMode)).toEqual(['manual', 'manual', 'manual', 'automatic', 'automatic']);
    expect([' ', '12.5', null, 0, 'x'].map(hasNumericValue)).toEqual([false, true, false, true, false]);
  });
});
