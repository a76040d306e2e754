import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, isEmpty, isRecord, parseRecord, readRecords, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { isAbout, pointTopics, readPointIdentity, speaksOf } from './points';

export { DEVICE_EMPTY_TEXT as EMPTY_TEXT } from '@/lib/displayText';

const fixedWords = '在线 离线 告警 正常 异常 故障 恢复 开 关 合 分 开启 关闭 已开启 已关闭 打开 暂停 合闸 分闸'.split(' ');

/** Whether a word is one of the smart-home texts, so that it can be shown in the user's language. */
export const isFixedSmartHomeDisplayText = (text: unknown) => fixedWords.includes(toText(text));

/** The first filled field of a record that lies inside another one. */
function getNestedValue(record: Loose, name: string, ...fields: string[]): unknown {
  const nested = record[name];
  return isRecord(nested) ? fields.map((field) => nested[field]).find((value) => !isEmpty(value)) : undefined;
}

export const getNestedText = (record: Loose, name: string, ...fields: string[]) => toText(getNestedValue(record, name, ...fields));

export function valueWithUnit(value: unknown, unit: unknown): string {
  const [text, ending] = [toText(value), toText(unit)];
  return text && !text.includes(ending) ? text + ending : text;
}

/** The points of a device: the first list that holds any. */
export function getActionItems(...sources: (Loose | null | undefined)[]): Loose[] {
  const lists = [...sources.map((source) => source?.actionItem), ...sources.map((source) => source?.actionItemValue)];
  return lists.map(readRecords).find((items) => items.length > 0) ?? [];
}

export const actionItemLabel = ({ label, name, displayName, pointName, pointTypeName, field }: Loose, fallback: string) =>
  firstText(label, name, displayName, pointName, pointTypeName, field, fallback);

/** Whether the device names the point itself; then the name is shown as it comes. */
export const hasActionItemDisplayLabel = ({ label, name, displayName, pointName, pointTypeName }: Loose) =>
  firstText(label, name, displayName, pointName, pointTypeName) !== '';

export const hasActionItemDisplayValue = ({ valueShow }: Loose) => toText(valueShow) !== '';

/** What a point says of itself beside its value; a record, or the JSON text of one. */
export const parseExtInfo = ({ extInfo }: Loose): Loose => (isRecord(extInfo) ? extInfo : parseRecord(extInfo));

/** The point is shown although it has no value. */
const isActionItemForceKeep = (item: Loose) => ['true', '1'].includes(toText(parseExtInfo(item).forceKeep).toLowerCase());

/** Device pages leave these points out, whatever they say: the charge comes as `batteryRemainPercent`. */
export const isBatteryActionItem = (item: Loose) => isAbout('battery', item);

/** The word for the state of a switch; any other value as it is. */
function formatSwitchActionItemValue(item: Loose | string, value: string): string {
  const identity = typeof item === 'string' ? item.toLowerCase() : readPointIdentity(item);
  if (!pointTopics.wordedSwitch.test(identity) || !['0', '1', '2'].includes(value)) return value;
  if (value === '2') return '暂停';
  const [off, on] = pointTopics.breaker.test(identity) ? ['分闸', '合闸'] : ['关闭', '开启'];
  return value === '1' ? on! : off!;
}

type ValueOptions = {
  /** "--" for a point that is kept without a value. */
  forceKeepFallback?: boolean;
};

export function actionItemValue(item: Loose, { forceKeepFallback = false }: ValueOptions = {}): string {
  const { valueShow, value, valueStr, originalValue, val, unit } = item;
  const shown = toText(valueShow) || formatSwitchActionItemValue(item, firstText(value, valueStr, originalValue, val));
  return valueWithUnit(shown, unit) || (forceKeepFallback && isActionItemForceKeep(item) ? DEVICE_EMPTY_TEXT : '');
}

/** A state by any of its names: a field, a measurement, or a point that is about it. */
export function getDevicePointValue(sources: Loose[], names: string[], options?: ValueOptions): string {
  for (const source of sources) {
    for (const name of names) {
      const own = toText(source[name]) || getNestedText(source, 'realData', name);
      if (own) return formatSwitchActionItemValue([name, ...names].join(' '), own);
    }
    const shown = getActionItems(source)
      .filter((item) => speaksOf(item, names))
      .map((item) => actionItemValue(item, options))
      .find(Boolean);
    if (shown) return shown;
  }
  return '';
}

/** A measured value: by the names of its fields, else by the words of its point. */
export function findMeasureText(sources: Loose[], fields: string[], words: string[]): string {
  for (const source of sources) {
    const own = firstText(...fields.map((field) => source[field])) || getNestedText(source, 'realData', ...fields);
    const text =
      own ||
      getActionItems(source)
        .filter((item) => speaksOf(item, words))
        .map((item) => actionItemValue(item))
        .find(Boolean);
    if (text) return text;
  }
  return '';
}
