import { firstText, isRecord, readNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { actionItemLabel, getActionItems, hasActionItemDisplayLabel, parseExtInfo } from '@/models/smartHome/actionItems';
import { isAbout, onOffWords, readCommandId, readOnOff, readPointIdentity, type OnOff } from '@/models/smartHome/points';
import { resolveDeviceVisualData } from '../deviceDetail';
import { resolveSwitchStatusLabel } from '../../commands/switching';
import { resolveStatusMetrics } from './switchState';

/** Open, closed, or unknown. */
type CurtainStatus = 'on' | 'off' | '';

const stopWords = ['stop', 'pause', 'paused', '停止', '暂停'];

const toStatus = (state: OnOff | null): CurtainStatus => (state === null ? '' : state === 1 ? 'on' : 'off');

/** A state in any form; `hint` is where it stands: only a position or a share may be any number. */
export function normalizeCurtainStateValue(value: unknown, hint = ''): CurtainStatus {
  const text = toText(value).toLowerCase();
  if (!text || stopWords.includes(text)) return '';
  const told = toStatus(readOnOff(text, onOffWords.curtain));
  if (told) return told;
  if (/关闭|close/.test(text)) return 'off';
  if (/开启|打开|open/.test(text)) return 'on';
  const number = readNumber(/-?\d+(\.\d+)?/.exec(text.replace(',', '.'))?.[0]);
  if (number === undefined) return '';
  if (number === 0 || number === 1) return number === 1 ? 'on' : 'off';
  if (!/position|percent|开度/i.test(hint) && !text.includes('%')) return '';
  return number > 0 ? 'on' : 'off';
}

const stateFields = [
  ...['onOffStatus', 'switchStatus', 'switchState', 'openStatus', 'curtainStatus', 'curtainState', 'rollingShutterStatus', 'rollingShutterState'],
  ...['coverStatus', 'coverState', 'shadeStatus', 'shadeState', 'doorStatus', 'statusValue', 'status'],
  ...['position', 'openPercent', 'openPercentage', 'percent', 'percentage'],
];

/** The ids of a point end with its kind: "_yx" a state, "_yc" a measured value, "_yk" a command. */
const isKind = (kind: RegExp, { configId, labelI18nKey }: Loose) => [configId, labelI18nKey].some((id) => kind.test(toText(id)));

export function readCurtainStatusFromSource(source: Loose): CurtainStatus {
  const measured = isRecord(source.realData) ? source.realData : {};
  const fields = stateFields.flatMap((field) => [source[field], measured[field]].map((value) => normalizeCurtainStateValue(value, field)));
  // A command holds what it sends, which is not what the curtain does.
  const states = getActionItems(source)
    .filter((item) => !isKind(/_yk$/, item) && isAbout('curtain', item))
    .map((item) => normalizeCurtainStateValue(firstText(item.valueShow, item.value, item.valueStr, item.originalValue, item.val), readPointIdentity(item)));
  return [...fields, ...states].find(Boolean) ?? '';
}

/** Whether the curtain is open: by its picture, its records, or the word for its switch. */
export function resolveCurtainVisualState(deviceInfo: Loose, deviceAttrInfo: Loose): CurtainStatus {
  const { state } = resolveDeviceVisualData(deviceInfo, deviceAttrInfo);
  if (state === 'on' || state === 'off') return state;
  const told = readCurtainStatusFromSource(deviceAttrInfo) || readCurtainStatusFromSource(deviceInfo);
  if (told) return told;
  return toStatus(readOnOff(resolveSwitchStatusLabel(deviceInfo, deviceAttrInfo), onOffWords.curtain));
}

export const curtainStatusToNumber = (status: CurtainStatus): OnOff | null => (status === '' ? null : status === 'on' ? 1 : 0);

export const resolveCurtainControlStatus = (deviceInfo: Loose, deviceAttrInfo: Loose) =>
  curtainStatusToNumber(resolveCurtainVisualState(deviceInfo, deviceAttrInfo));

export const resolveCurtainStatusItems = (deviceInfo: Loose) => resolveStatusMetrics([deviceInfo], '设备状态');

export type CurtainIntent = 'open' | 'close' | 'stop' | 'unknown';

/** Everything in a command that may tell what it does. */
const getCurtainControlMarker = (item: Loose) =>
  [item.field, item.configId, item.label, item.labelI18nKey, item.value, item.originalValue, parseExtInfo(item).value]
    .map((value) => toText(value).toLowerCase())
    .join(' ');

/** Matches words that stand by themselves, not as parts of others. */
const tokens = (...words: string[]) => new RegExp(`(^|[^a-z0-9])(${words.join('|')})([^a-z0-9]|$)`);

/** The first rule that fits decides. */
const intentRules: [RegExp, CurtainIntent][] = [
  [/stop|pause|停/, 'stop'],
  [tokens('0', 'false', 'off'), 'close'],
  [/switchoff/, 'close'],
  [tokens('1', 'true', 'on'), 'open'],
  [/switchon/, 'open'],
  [/close|down|lower|关|降|下/, 'close'],
  [/open|up|raise|开|升|上/, 'open'],
];

export function inferCurtainControlIntent(item: Loose): CurtainIntent {
  const marker = getCurtainControlMarker(item);
  return intentRules.find(([pattern]) => pattern.test(marker))?.[1] ?? 'unknown';
}

const targets: Record<CurtainIntent, OnOff | null> = { open: 1, close: 0, stop: null, unknown: null };

/** What a command sends; null when it has no number and none follows from what it does. */
function resolveCurtainCommandValue(item: Loose, intent: CurtainIntent): string | null {
  const own = firstText(parseExtInfo(item).value, item.value, item.originalValue);
  if (readNumber(own) !== undefined) return own;
  if (!own) return intent === 'close' ? '0' : '1';
  return targets[intent] === null ? null : String(targets[intent]);
}

export type CurtainControlItem = {
  key: string;
  /** The device's own name for it; empty when it has none. */
  label: string;
  /** Its place among the commands, shown in place of a name. */
  position: number;
  intent: CurtainIntent;
  command: { actionItemField: string; value: string; nextOnOffStatus: OnOff | null } | null;
};

/** One button for each command of the device. */
export function resolveCurtainControlItems(deviceAttrInfo: Loose): CurtainControlItem[] {
  return getActionItems(deviceAttrInfo).flatMap((item, index) => {
    const target = firstText(readCommandId(item), item.labelI18nKey);
    // A device without commands of its own lists what it shows in their place.
    if (!target || isKind(/_y[xc]$/, item)) return [];
    const intent = inferCurtainControlIntent(item);
    const value = resolveCurtainCommandValue(item, intent);
    return {
      key: `${target}-${index}`,
      label: hasActionItemDisplayLabel(item) ? actionItemLabel(item, '') : '',
      position: index + 1,
      intent,
      command: value === null ? null : { actionItemField: target, value, nextOnOffStatus: targets[intent] },
    };
  });
}
