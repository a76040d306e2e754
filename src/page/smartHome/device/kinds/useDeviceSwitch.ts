import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Loose } from '@/lib/read';
import type { OnOff } from '@/models/smartHome/points';
import { showToast } from '@/stores/toast';
import { resolveOnlineActive } from '../deviceDetail';
import type { SmartHomeControlCommand } from '../../commands/switching';
import { useSmartHomeControlFlow, type SmartHomeDevicePageProps } from '../../commands/useSmartHomeControlFlow';
import { getShownLabel, type DeviceSwitchState, type SwitchWords } from './switchState';

type Rules = {
  words: SwitchWords;
  resolveState: (deviceInfo: Loose, deviceAttrInfo: Loose) => DeviceSwitchState;
  resolveCommand: (deviceAttrInfo: Loose, target: OnOff) => SmartHomeControlCommand | null;
  /** Lets a command through, at once or after the control password. */
  guard?: (send: () => Promise<void>) => Promise<void>;
};

/** The switch of a device's page: its state, and what a press does. */
export function useDeviceSwitch(props: SmartHomeDevicePageProps, { words, resolveState, resolveCommand, guard }: Rules) {
  const { t } = useTranslation('smartHome');
  const { deviceInfo, deviceAttrInfo } = props;
  const state = resolveState(deviceInfo, deviceAttrInfo);
  const [refreshSignal, setRefreshSignal] = useState(0);
  const { controlling, executeControl } = useSmartHomeControlFlow({
    ...props,
    resolveControlStatus: (detail) => resolveState(detail.deviceInfo, detail.deviceAttrInfo).status,
    onControlStatusChanged: () => setRefreshSignal((signal) => signal + 1),
  });
  const isOffline = resolveOnlineActive(deviceInfo, deviceAttrInfo) === false;

  function press() {
    const warn = (text: string) => showToast(text, { type: 'warning', duration: 2000 });
    // Nobody types a password for a command that can't be sent.
    if (guard && isOffline) return warn(t('设备离线，无法控制'));
    const target = state.status === 1 ? 0 : 1;
    const command = resolveCommand(deviceAttrInfo, target);
    if (!command) return warn(t('缺少设备参数'));
    const send = () => executeControl({ command, currentStatus: state.status, targetStatus: target });
    void (guard ? guard(send) : send());
  }

  const label = getShownLabel(state, words);
  return {
    state,
    /** Rises when a command was seen to work, so that the records are read again. */
    refreshSignal,
    controlling,
    /** The properties of the card with the power button. */
    card: {
      label: state.translateTitle ? t(state.title) : state.title,
      value: label.isKey ? t(label.text) : label.text,
      active: state.status === 1,
      offline: isOffline,
      loading: controlling,
      hasDevice: Object.keys(deviceInfo).length > 0,
      onPress: press,
    },
  };
}
