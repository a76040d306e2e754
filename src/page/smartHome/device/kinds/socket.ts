/*
 * Reads a socket's switch state, picks the command for a press and lists its remaining points. The
 * state comes from deviceInfo's status point, or from a general label when there is none, while
 * commands come from deviceAttrInfo.
 */
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getActionItems, isFixedSmartHomeDisplayText } from '@/models/smartHome/actionItems';
import { normalizeSwitchValue, type OnOff } from '@/models/smartHome/points';
import { resolveSwitchStatusLabel } from '../../commands/switching';
import { readSwitchItem, resolveStatusMetrics, toControlCommand, type DeviceSwitchState } from './switchState';

export const socketWords = { title: '开关状态', off: '关', on: '开' };

const isSocketSwitchStatusItem = ({ field, configId }: Loose) => field === 'socketStatus' || configId === 'smartSocket_socketStatus_yx';

export function resolveSocketSwitchState(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceSwitchState {
  const item = getActionItems(deviceInfo).find(isSocketSwitchStatusItem);
  if (item) return readSwitchItem(item, socketWords, normalizeSwitchValue);
  const label = resolveSwitchStatusLabel(deviceInfo, deviceAttrInfo);
  // Only the words are known here, so status stays null; useDeviceSwitch then takes the next press
  // as switching on.
  return { title: socketWords.title, translateTitle: true, label, translateLabel: isFixedSmartHomeDisplayText(label), status: null };
}

export function resolveSocketControlCommand(deviceAttrInfo: Loose, target: OnOff) {
  const [field, ending] = target === 1 ? ['socketStatusOn', '_on'] : ['socketStatusOff', '_off'];
  // On and off share one control point, so the field or the ending of the label key has to tell
  // them apart.
  const item = getActionItems(deviceAttrInfo).find(
    (one) => one.configId === 'smartSocket_socketStatus_yk' && (one.field === field || toText(one.labelI18nKey).endsWith(ending)),
  );
  return toControlCommand(item, target);
}

/**
 * The switch point is left out of these rows, as its state is already told by
 * resolveSocketSwitchState.
 */
export const resolveSocketStatusItems = (deviceInfo: Loose) => resolveStatusMetrics([deviceInfo], '设备状态', isSocketSwitchStatusItem);

/** The picture follows the state that the page tells. */
export const withSocketVisualStatus = (record: Loose, status: OnOff | null): Loose =>
  status === null ? record : { ...record, onOffStatus: status, socketStatus: status };
