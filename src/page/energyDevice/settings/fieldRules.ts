import i18n from '@/i18n';
import { readNumber } from '@/lib/read';
import { toText } from '@/lib/text';
import type { SettingLeaf } from '@/models/energyDevices/settingForm';

const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;
const wholeTypes = ['long', 'int', 'integer', 'short'];

const say = (key: string) => i18n.t(`device-v2.settings.${key}`);

/** What is wrong with a field's text, and the bound that it breaks; null when the device may have it. */
function findProblem({ type, rawType, options = [], min, max }: SettingLeaf, typed: string): { key: string; bound?: unknown } | null {
  const text = typed.trim();
  if (!text) return { key: 'empty' };
  if (type === 'enum') return options.some(({ value }) => String(value) === text) ? null : { key: 'invalidOption' };
  const number = Number(text);
  if (!DECIMAL.test(text) || !Number.isFinite(number)) return { key: 'pleaseInputNumber' };
  if (wholeTypes.includes(rawType) && !Number.isInteger(number)) return { key: 'integer' };
  if (number < (getBound(min) ?? -Infinity)) return { key: 'lessThan', bound: min };
  if (number > (getBound(max) ?? Infinity)) return { key: 'greaterThan', bound: max };
  return null;
}

/** A blank bound is none. */
const getBound = (bound: unknown) => (toText(bound) ? readNumber(bound) : undefined);

/** For a place beside the field's label. */
export function describeProblem(field: SettingLeaf, text: string): string {
  const problem = findProblem(field, text);
  return problem ? `${say(problem.key)} ${toText(problem.bound)}`.trim() : '';
}

/** For a place of its own: empty when nothing is wrong. */
export function getFieldValidationMessage(field: SettingLeaf, text: string): string {
  const problem = findProblem(field, text);
  return problem ? field.label + say(problem.key) + toText(problem.bound) : '';
}

export function getSaveResultMessage({ success, msg }: { success: boolean; msg?: string }): string {
  const text = i18n.t(success ? 'device-v2.command.success' : 'device-v2.command.failed');
  return !success && toText(msg) ? `${text}：${toText(msg)}` : text;
}

/** The range that a field allows; empty when it has no bounds. */
export function getRangeText({ min, max }: SettingLeaf): string {
  const [low, high] = [toText(min), toText(max)];
  return low || high ? `${say('range')}：${low || '--'} ~ ${high || '--'}` : '';
}

/** Turns the whole system on or off. */
export const isSystemSwitch = ({ submitKey, key }: SettingLeaf) => toText(submitKey || key).toLowerCase() === 'sysswitch';

export const hasDecimals = ({ rawType, precision }: SettingLeaf) => /double|float/.test(rawType) || (readNumber(precision) ?? 0) > 0;

export function getKeyboardType(field: SettingLeaf) {
  // The other keypads have no minus.
  if ((getBound(field.min) ?? 0) < 0) return 'numeric';
  return hasDecimals(field) ? 'decimal-pad' : 'number-pad';
}

/** The chosen option's label, or the number as typed. */
export const getShownText = ({ options = [] }: SettingLeaf, text: string) => options.find(({ value }) => String(value) === text)?.label ?? text;

const limit = (width: number, low: number) => Math.min(180, Math.max(low, width));

/** All values of a form share one width. */
export function getValueWidth(leaves: readonly SettingLeaf[], texts: Readonly<Record<string, string>>): number {
  const widths = leaves.map((leaf) => 10 * getShownText(leaf, texts[leaf.key] ?? '').length + ((leaf.unit && 10 * leaf.unit.length + 10) || 0) + 32);
  return limit(Math.max(0, ...widths), 88);
}

export const getOptionsWidth = ({ options = [] }: SettingLeaf) => limit(Math.max(0, ...options.map(({ label }) => 10 * label.length)) + 24, 96);
