/*
 * Builds the script through which the page asks the app to open one of its own screens. Each
 * opener checks its target, sends one request through `ask` and resolves to `{ opened: true }` or
 * rejects with a code of its own prefix. All openers share `isBusy`, so one navigation runs at a
 * time.
 */
import { buildCapabilityScript } from './request';

/**
 * `openCamera` posts `energy-agent/open-camera` and waits for `energy-agent/open-camera-result`.
 * An extra or missing key makes a target invalid. `onSettled` must clear `isBusy`, or every later
 * call would be refused.
 */
const script = buildCapabilityScript(
  '__ENERGY_AGENT_NAVIGATION__',
  String.raw`
  let isBusy = false;
  const isId = (value) =>
    typeof value === 'string' && value !== '' && value === value.trim() && Array.from(value).length <= 128 && !/[\u0000-\u001f\u007f-\u009f]/.test(value);
  const open = (screen, keys, prefix) => (target) => {
    if (isBusy || !hasChannel() || !canListen()) return refuse(prefix + '_UNAVAILABLE');
    if (!hasExactKeys(target, keys) || !keys.every((key) => isId(target[key]))) return refuse(prefix + '_INVALID_TARGET');
    isBusy = true;
    const type = 'energy-agent/open-' + screen;
    const failed = prefix + '_FAILED';
    const payload = {};
    for (const key of keys) payload[key] = target[key];
    return ask({
      type,
      resultType: type + '-result',
      payload,
      limit: 10000,
      codes: { failed, timeout: failed },
      read: (answer) => (answer.outcome === 'succeeded' ? { opened: true } : failed),
      onSettled: () => (isBusy = false),
    });
  };
  const capability = {
    openCameraList: open('camera-list', ['homeId'], 'CAMERA_LIST_NAVIGATION'),
    openCamera: open('camera', ['deviceId', 'homeId'], 'CAMERA_NAVIGATION'),
    openCameraDetail: open('camera-detail', ['deviceId', 'deviceName', 'homeId'], 'CAMERA_DETAIL_NAVIGATION'),
    openCharger: open('charger', ['deviceId', 'homeId'], 'CHARGER_NAVIGATION'),
    openElectricityPrice: open('electricity-price', ['homeId'], 'ELECTRICITY_PRICE_NAVIGATION'),
  };`,
);

/** Leads into the app's own screens. */
export const buildChargerNavigationBridgeScript = () => script;
