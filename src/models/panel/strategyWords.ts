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
export type StrategyWord = (typeof codes)[number];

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

export const hasStrategyValue = (code: unknown, meaning: unknown) => hasNumericValue(code) || toText(meaning) !== '';

export const resolveSmartPanelRunMode = (mode: unknown): 'manual' | 'automatic' => (Number(mode) === 0 ? 'manual' : 'automatic');

export const getSmartPanelStatusColor = (status: unknown) => (status === 'online' ? '#36C763' : '#8c8c8c');
