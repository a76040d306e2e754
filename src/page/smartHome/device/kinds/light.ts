/*
 * Reads a light's switch, brightness and colour from its loose records and finds the points that
 * control it. For switch and brightness, a status point in deviceInfo comes first, and the search
 * by display words is used only when there is no such point; controls are looked up in
 * deviceAttrInfo alone. The state and command resolvers fit the rules of useDeviceSwitch, which
 * works out the target from the resolved status and then asks for the command. Nothing is kept
 * between calls, so their order doesn't matter.
 */
import { firstText, readNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getActionItems, getDevicePointValue, isFixedSmartHomeDisplayText } from '@/models/smartHome/actionItems';
import { normalizeSwitchValue, readKnownCommandId, type OnOff } from '@/models/smartHome/points';
import { resolveDeviceOnOffStatus } from '../../commands/switching';
import { getStateWord, readSwitchItem, toControlCommand, type DeviceSwitchState } from './switchState';

/**
 * The title is returned with translateTitle set, so it has to be a key of the smart-home texts.
 */
export const lightWords = { title: '开关状态', off: '关', on: '开' };

const switchStatusPoints = ['lightSwitchController_switch_yx', 'lightSmartController_switch_yx'];
const switchControlPoints = ['lightSwitchController_switch_yk', 'lightSmartController_switch_yk'];
const switchDisplayWords = ['lightSwitchStatus', 'switchStatus', 'switch', 'onOffStatus', 'power', '开关状态'];
const brightnessDisplayWords = ['brightnessStatus', 'brightness', '亮度'];
const colorDisplayWords = ['color', 'colorTemperature', '色彩', '色温'];

/**
 * Either name is enough, because an item may carry its point id in configId or in labelI18nKey.
 */
const isNamed = ({ configId, labelI18nKey }: Loose, ids: string[]) => ids.includes(toText(configId)) || ids.includes(toText(labelI18nKey));

const isLightSwitchStatusItem = (item: Loose) => ['lightSwitchStatus', 'switchStatus'].includes(toText(item.field)) || isNamed(item, switchStatusPoints);

/**
 * Unlike the status test, this needs both the field and the point: the same control points serve
 * on and off, and only the field tells which one an item sends.
 */
const isLightSwitchControlItem = (item: Loose, target: OnOff) =>
  (target === 1 ? ['lightSwitchOn', 'switchOn'] : ['lightSwitchOff', 'switchOff']).includes(toText(item.field)) && isNamed(item, switchControlPoints);

/**
 * The names are joined and put in lower case first, so a field written brightnessStatus matches
 * the pattern too.
 */
const isLightBrightnessStatusItem = (item: Loose) =>
  isNamed(item, ['lightSmartController_brightness_yc']) ||
  /brightnessstatus|brightness_yc|亮度/.test([item.field, item.configId, item.labelI18nKey, item.label].map(toText).join(' ').toLowerCase());

const isLightBrightnessControlItem = (item: Loose) => item.field === 'brightness' && isNamed(item, ['lightSmartController_brightness_yk']);

export function resolveLightSwitchState(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceSwitchState {
  const item = getActionItems(deviceInfo).find(isLightSwitchStatusItem);
  // A status point that is found settles the matter, even if its value can't be read and the
  // status is null.
  if (item) return readSwitchItem(item, lightWords, normalizeSwitchValue);
  const status = resolveDeviceOnOffStatus(deviceInfo, deviceAttrInfo);
  // The device's own words win over 开 and 关; with neither words nor a status the label is empty.
  const label = getDevicePointValue([deviceInfo, deviceAttrInfo], switchDisplayWords) || getStateWord(status, lightWords);
  return { title: lightWords.title, translateTitle: true, label, translateLabel: isFixedSmartHomeDisplayText(label), status };
}

export function resolveLightControlCommand(deviceAttrInfo: Loose, target: OnOff) {
  const items = getActionItems(deviceAttrInfo);
  const ending = target === 1 ? '_on' : '_off';
  // Items are matched by field first. The second search takes those whose field says nothing, but
  // whose label key ends in _on or _off.
  const item =
    items.find((one) => isLightSwitchControlItem(one, target)) ??
    items.find(({ configId, labelI18nKey }) => switchControlPoints.includes(toText(configId)) && toText(labelI18nKey).endsWith(ending));
  return toControlCommand(item, target);
}

/** A share from 0 to 100, whatever stands around its digits. */
export function normalizePercentValue(value: unknown): number | null {
  // Units and words are dropped before reading: "45.6%" becomes 45.6 and then 46, while "150%"
  // ends at 100 and "-5" at 0.
  const number = readNumber(toText(value).replace(/[^\d.-]/g, ''));
  return number === undefined ? null : Math.min(100, Math.max(0, Math.round(number)));
}

/** The point through which the brightness is set; null when the light has none. */
export function resolveLightBrightnessField(deviceAttrInfo: Loose): string | null {
  const item = getActionItems(deviceAttrInfo).find(isLightBrightnessControlItem);
  return item ? readKnownCommandId(item) : null;
}

export function resolveLightBrightness(deviceInfo: Loose, deviceAttrInfo: Loose): number | null {
  const item = getActionItems(deviceInfo).find(isLightBrightnessStatusItem);
  // A brightness point without a readable number gives null; the display words aren't tried after
  // it.
  return normalizePercentValue(
    item ? firstText(item.valueShow, item.value, item.originalValue) : getDevicePointValue([deviceInfo, deviceAttrInfo], brightnessDisplayWords),
  );
}

/** The colour as the light reports it; empty when it has none. */
export const resolveLightColor = (deviceInfo: Loose, deviceAttrInfo: Loose) => getDevicePointValue([deviceAttrInfo, deviceInfo], colorDisplayWords);

/** The picture follows the state that the page tells. */
export const withLightVisualStatus = (record: Loose, status: OnOff | null): Loose =>
  status === null ? record : { ...record, onOffStatus: status, switchStatus: status, lightSwitchStatus: status };

const parseHexColor = (color: string) => {
  const digits = color.replace('#', '');
  // Short colours have each digit doubled: "#0af" becomes "00aaff", which reads as 0, 170, 255.
  const full = digits.length === 3 ? [...digits].map((digit) => digit + digit).join('') : digits;
  return [0, 2, 4].map((start) => parseInt(full.slice(start, start + 2), 16));
};
const toHexColor = (channels: number[]) =>
  `#${channels
    .map((channel) =>
      Math.min(255, Math.max(0, Math.round(channel)))
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;

/** The colour of a ramp at a place from 0 to 100. */
export function resolveGradientColor(ramp: readonly string[], value: number): string {
  // With three colours a value of 75 gives position 1.5, halfway between the second and the third.
  // The ramp needs at least one colour.
  const position = (Math.min(100, Math.max(0, value)) / 100) * (ramp.length - 1);
  const lower = Math.floor(position);
  // At 100 the lower colour is already the last, so the next index is held there instead of
  // running past the end.
  const [from, to] = [ramp[lower]!, ramp[Math.min(lower + 1, ramp.length - 1)]!].map(parseHexColor);
  return toHexColor(from!.map((channel, index) => channel + (to![index]! - channel) * (position - lower)));
}
