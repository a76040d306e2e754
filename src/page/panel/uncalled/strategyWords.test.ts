import { describe, expect, it } from 'vitest';
import { getSmartPanelStrategyColor, hasV2StrategyValue, resolveSmartPanelV2Strategy } from './strategyWords';

describe('the words of a panel', () => {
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

  it('have the colour of what they mean', () => {
    expect((['gridConnected', 'gridFaultStopped', 'economy'] as const).map(getSmartPanelStrategyColor)).toEqual(['#36c763', '#666a73', '#ff9f0a']);
  });
});
