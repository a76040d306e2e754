import { describe, expect, it } from 'vitest';
import {
  getSmartPanelStrategyColor,
  hasNumericValue,
  hasV2StrategyValue,
  resolveSmartPanelRunMode,
  resolveSmartPanelStrategy,
  resolveSmartPanelV2Strategy,
} from './strategyWords';

describe('the words of a panel', () => {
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

  it('count from 1 on newer panels', () => {
    expect([1, '2', 3, 4, 5, 6, null].map(resolveSmartPanelV2Strategy)).toEqual([
      'economy',
      'exportPriority',
      'longestBackup',
      'offGrid',
      'gridConnected',
      'factoryStopped',
      'factoryStopped',
    ]);
    expect([hasV2StrategyValue(5, ''), hasV2StrategyValue(6, ' '), hasV2StrategyValue(null, 'Own')]).toEqual([true, false, true]);
  });

  it('tell a missing run mode from 0', () => {
    expect(['0', 0, null, 1, undefined].map(resolveSmartPanelRunMode)).toEqual(['manual', 'manual', 'manual', 'automatic', 'automatic']);
    expect([' ', '12.5', null, 0, 'x'].map(hasNumericValue)).toEqual([false, true, false, true, false]);
  });

  it('have the colour of what they mean', () => {
    expect((['gridConnected', 'gridFaultStopped', 'economy'] as const).map(getSmartPanelStrategyColor)).toEqual(['#36c763', '#666a73', '#ff9f0a']);
  });
});
