/*
 * Reads whether a circuit breaker is open or closed and finds the command that switches it. A
 * dedicated status point decides if there is one; otherwise status and label are pieced together
 * from the general on/off status and the device's own words. Commands come from the control point
 * alone, matched by the wanted direction.
 */
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getActionItems, getDevicePointValue, isFixedSmartHomeDisplayText } from '@/models/smartHome/actionItems';
import { normalizeSwitchValue, speaksOf, type OnOff } from '@/models/smartHome/points';
import { normalizeControlOnOffStatus } from '../../commands/controlStatus';
import { resolveDeviceOnOffStatus } from '../../commands/switching';
import { getStateWord, readSwitchItem, toControlCommand, type DeviceSwitchState } from './switchState';

export const breakerWords = { title: '分合状态', off: '分闸', on: '合闸' };

const STATUS_POINT = 'smartCircuitBreaker_switchStatus_yx';
const CONTROL_POINT = 'smartCircuitBreaker_switch_yk';
const displayWords = ['switch', 'onOffStatus', 'power', '合分闸', '开关状态'];

/**
 * `??` lets a 0 from the first reader stand, as 0 means off; the second is asked just for values
 * that the first cannot place.
 */
const normalizeBreakerSwitchValue = (value: unknown): OnOff | null => normalizeSwitchValue(value) ?? normalizeControlOnOffStatus(value);

const isBreakerSwitchStatusItem = ({ field, configId, labelI18nKey }: Loose) =>
  field === 'switchStatus' || configId === STATUS_POINT || labelI18nKey === STATUS_POINT;

/**
 * Both commands share one config id, so the id alone does not tell on from off; the field or the
 * label key must name the direction as well.
 */
function isBreakerSwitchControlItem({ configId, field, labelI18nKey }: Loose, target: OnOff): boolean {
  const name = target === 1 ? 'switchOn' : 'switchOff';
  return configId === CONTROL_POINT && (field === name || labelI18nKey === name);
}

/** The device's own word for its switch. */
const findBreakerSwitchDisplayText = (sources: Loose[]) =>
  sources
    .flatMap((source) => getActionItems(source))
    .filter((item) => speaksOf(item, displayWords))
    .map(({ valueShow }) => toText(valueShow))
    .find(Boolean) ?? '';

export function resolveBreakerSwitchState(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceSwitchState {
  // The device's record is searched before its attributes. A status point that is found settles
  // the matter, even if its value cannot be read and the status ends up null.
  const item = [deviceInfo, deviceAttrInfo].flatMap((source) => getActionItems(source)).find(isBreakerSwitchStatusItem);
  if (item) return readSwitchItem(item, breakerWords, normalizeBreakerSwitchValue);
  const status = resolveDeviceOnOffStatus(deviceInfo, deviceAttrInfo);
  const sources = [deviceAttrInfo, deviceInfo];
  const shown = findBreakerSwitchDisplayText(sources);
  // `||` lets empty texts fall through. With `onOffStatus` 1 and a power point showing "Live", the
  // label is "Live" and the status 1.
  const label = shown || getDevicePointValue(sources, displayWords) || getStateWord(status, breakerWords);
  // The device's own word is shown untranslated; any other label is translated when it is one of
  // the fixed display texts.
  return { title: breakerWords.title, translateTitle: true, label, translateLabel: !shown && isFixedSmartHomeDisplayText(label), status };
}

export const resolveBreakerControlCommand = (deviceAttrInfo: Loose, target: OnOff) =>
  toControlCommand(
    getActionItems(deviceAttrInfo).find((item) => isBreakerSwitchControlItem(item, target)),
    target,
  );
