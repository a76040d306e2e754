import { readNumber } from '@/lib/read';
import { toText } from '@/lib/text';
import { hasStrategyValue, resolveSmartPanelStrategy, toLabel, type StrategyWord } from '@/models/panel/strategyWords';

/** Newer panels count from 1. */
const v2Codes = [undefined, 'economy', 'exportPriority', 'longestBackup', 'offGrid', 'gridConnected'] as const;
type Strategy = StrategyWord | NonNullable<(typeof v2Codes)[number]>;

export const resolveSmartPanelV2Strategy = (code: unknown): Strategy => v2Codes[readNumber(code) ?? 0] ?? 'factoryStopped';

export const hasV2StrategyValue = (code: unknown, meaning: unknown) => v2Codes[readNumber(code) ?? 0] !== undefined || toText(meaning) !== '';

export function getSmartPanelStrategyColor(strategy: Strategy): string {
  if (strategy === 'gridConnected') return '#36c763';
  return /Stopped$/.test(strategy) ? '#666a73' : '#ff9f0a';
}

type Told = [code: unknown, meaning: unknown];

const readChange = (resolve: (...told: Told) => Strategy, isKnown: (...told: Told) => boolean) => (previous: Told, current: Told) => ({
  previous: resolve(...previous),
  previousLabel: toLabel(previous[1]),
  previousAvailable: isKnown(...previous),
  current: resolve(...current),
  currentLabel: toLabel(current[1]),
  currentAvailable: isKnown(...current),
});

/** From which strategy to which. */
export const toStrategyChange = readChange(resolveSmartPanelStrategy, hasStrategyValue);
export const toV2StrategyChange = readChange(resolveSmartPanelV2Strategy, hasV2StrategyValue);
