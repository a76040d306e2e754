import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import type { FormModel } from '@/models/addDevice/formModel';

export const DEVICE_NAME_LENGTH = 20;

/** The key of the text that says what is wrong with a name; null when it will do. */
export function checkDeviceName(name: string): string | null {
  const { length } = name.trim();
  if (length === 0) return '请输入设备名称';
  return length > DEVICE_NAME_LENGTH ? '设备名称长度需为1-20个字符' : null;
}

const has = (value: unknown, word: string) => toText(value).toLowerCase().includes(word);

function isShellyNamingFlow({ shellyProbe, shellyDeviceInfo, model }: FormModel): boolean {
  if (shellyProbe || shellyDeviceInfo) return true;
  const { netConfigKind, netConfigType, deviceFactory, deviceFactoryName, frontSystemType } = (model ?? {}) as Loose;
  return has(netConfigKind ?? netConfigType, 'shelly') || has(deviceFactory ?? deviceFactoryName, 'shelly') || toText(frontSystemType) === '0011';
}

/** The end of the device's own id, which stands on its label, too. */
function getShellyShortIdentifier({ shellyDeviceInfo, shellyProbe, snCode }: FormModel): string {
  const info = shellyDeviceInfo ?? shellyProbe?.deviceInfo;
  return toText(info?.id ?? info?.mac ?? snCode)
    .replace(/[^a-z\d]/gi, '')
    .slice(-4)
    .toUpperCase();
}

const byComponent: [types: string[], name: string][] = [
  [['smoke'], '烟雾传感器'],
  [['flood'], '水浸传感器'],
  [['motion'], '人体传感器'],
  [['gas', 'co'], '气体传感器'],
  [['illuminance'], '光照传感器'],
];
const byKind: Record<string, string> = { switch: '开关', meter: '电表', sensor: '传感器' };

/** What a Shelly is, in a word; its components know better than its model. */
function getShellyDefaultNameBase({ shellyCapability, model }: FormModel, t: (key: string) => string): string {
  const { kind = '', componentTypes = [] } = shellyCapability ?? {};
  if (kind === 'temperatureHumiditySensor') return t('温湿度传感器');
  const key = byComponent.find(([types]) => types.some((type) => componentTypes.includes(type)))?.[1] ?? byKind[kind];
  return key ? t(key) : toText(model?.deviceTypeName ?? model?.deviceModelName) || t('Shelly设备');
}

/** Proposes a name such as "Switch-A1B2"; empty for devices of other makers. */
export function buildShellyDefaultDeviceName(form: FormModel, t: (key: string) => string): string {
  if (!isShellyNamingFlow(form)) return '';
  const identifier = getShellyShortIdentifier(form);
  const suffix = identifier && `-${identifier}`;
  return getShellyDefaultNameBase(form, t).slice(0, DEVICE_NAME_LENGTH - suffix.length) + suffix;
}
