import { readNumber } from '@/lib/read';
import { toText } from '@/lib/text';

/** True for 0, too; a blank text is no number. */
export const hasNumericValue = (value: unknown) => toText(value) !== '' && readNumber(value) !== undefined;

/** Letters and digits alone: "KM 1" and "km1" are the same. */
export const toKey = (value: unknown) =>
  toText(value)
    .replace(/[^a-z\d]/gi, '')
    .toLowerCase();

export const toLabel = (value: unknown) => toText(value) || undefined;

const codes = [
  'factoryStopped',
  'bypassMaintenance',
  'gridConnected',
  'offGridBackup',
  'gridStopped',
  'gridFaultStopped',
  'backupMaintenance',
  'nonBackupMaintenance',
] as const;
/** Newer panels count from 1. */
const v2Codes = [undefined, 'economy', 'exportPriority', 'longestBackup', 'offGrid', 'gridConnected'] as const;
export type StrategyWord = (typeof codes)[number] | NonNullable<(typeof v2Codes)[number]>;

/** The first that fits counts: "non-backup maintenance" holds "backup maintenance". */
const meanings: [RegExp, StrategyWord][] = [
  [/非备电|non-backup/, 'nonBackupMaintenance'],
  [/备电维修|backup maintenance/, 'backupMaintenance'],
  [/离网|off-grid/, 'offGridBackup'],
  [/故障|fault/, 'gridFaultStopped'],
  [/旁路|bypass/, 'bypassMaintenance'],
  [/并网|grid-connected/, 'gridConnected'],
  [/电网停机|grid stopped/, 'gridStopped'],
  [/出厂|factory/, 'factoryStopped'],
];

/** The service's words say more than its code. */
export function resolveSmartPanelStrategy(code: unknown, meaning?: unknown): StrategyWord {
  const text = toText(meaning).toLowerCase();
  return meanings.find(([pattern]) => pattern.test(text))?.[1] ?? codes[readNumber(code) ?? 0] ?? 'factoryStopped';
}

export const resolveSmartPanelV2Strategy = (code: unknown): StrategyWord => v2Codes[readNumber(code) ?? 0] ?? 'factoryStopped';

export const hasStrategyValue = (code: unknown, meaning: unknown) => hasNumericValue(code) || toText(meaning) !== '';
export const hasV2StrategyValue = (code: unknown, meaning: unknown) => v2Codes[readNumber(code) ?? 0] !== undefined || toText(meaning) !== '';

export const resolveSmartPanelRunMode = (mode: unknown): 'manual' | 'automatic' => (Number(mode) === 0 ? 'manual' : 'automatic');

export const getSmartPanelStatusColor = (status: unknown) => (status === 'online' ? '#36C763' : '#8c8c8c');

export function getSmartPanelStrategyColor(strategy: StrategyWord): string {
  if (strategy === 'gridConnected') return '#36c763';
  return /Stopped$/.test(strategy) ? '#666a73' : '#ff9f0a';
}

type Told = [code: unknown, meaning: unknown];

const readChange = (resolve: (...told: Told) => StrategyWord, isKnown: (...told: Told) => boolean) => (previous: Told, current: Told) => ({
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
