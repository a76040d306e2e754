import type { Loose } from '@/lib/read';
import type { ShellyCapability } from '@/protocols/shelly/capability';
import type { ShellyProbe } from '@/protocols/shelly/transport';

/** A model that the service can add, as its search returns it. */
export type SmartHomeModel = Loose & {
  id: string;
  name: string;
  deviceModel?: string;
  deviceModelName?: string;
  deviceFactory?: string;
  deviceFactoryName?: string;
  deviceType?: string;
  deviceTypeName?: string;
  frontSystemType?: string;
};

/** How far the broker account of a device has come. */
type MqttWriteStatus = 'requesting' | 'writing' | 'success' | 'failed';

/** Which device is told which Wi-Fi. */
type WifiSettings = { deviceModel?: string; serial: string; ssid: string; password: string };

/** Everything that is known of the device being added. It lives as long as the wizard and is stored nowhere. */
export type FormModel = {
  model: SmartHomeModel | null;
  snCode: string;
  /** Where the serial number came from: a scanned text, a device's own words, its Bluetooth id. */
  snCodeSource: string;
  /** The home's Wi-Fi and its password, exactly as typed. */
  wifiName: string;
  wifiPwd: string;
  /** The network that a device has taken. */
  wifiSsid?: string;
  wifiConfigured?: boolean;
  /** What a device has taken: once in the home's Wi-Fi it may be out of the app's reach, and need not be told again. */
  takenSettings?: WifiSettings;
  deviceName: string;
  /** The name that the app thought of; it gives way to a better one until the user types. */
  proposedName: string;
  roomId: string;
  roomName: string;

  shellyProbe?: ShellyProbe | null;
  shellyDeviceInfo?: Loose | null;
  shellyComponents?: Loose[];
  shellyCapability?: ShellyCapability | null;
  shellyWifiStatus?: Loose | null;
  /** The broker account as the service told it, without password and private key. */
  shellyMqttRawConfig?: unknown;
  shellyMqttConfig?: Loose;
  shellyMqttWriteStatus?: MqttWriteStatus;
  shellyMqttWriteError?: string;
  /** What the device made of it, without secrets. */
  shellyMqttWriteResult?: Loose;
};

/** Changes are made to the latest record, so that late answers overwrite nothing. */
export type SetFormModel = (change: (current: FormModel) => FormModel) => void;

export const createFormModel = (roomId = ''): FormModel => ({
  model: null,
  snCode: '',
  snCodeSource: '',
  wifiName: '',
  wifiPwd: '',
  deviceName: '',
  proposedName: '',
  roomId,
  roomName: '',
});

export const readWifiSettings = ({ model, snCode, wifiName, wifiPwd }: FormModel): WifiSettings => ({
  deviceModel: model?.deviceModel,
  serial: snCode.trim(),
  ssid: wifiName,
  password: wifiPwd,
});

/** Whether this very device has taken what the form says now. */
export function hasTakenSettings(form: FormModel): boolean {
  const { deviceModel, serial, ssid, password } = readWifiSettings(form);
  const { takenSettings: taken } = form;
  return taken !== undefined && taken.deviceModel === deviceModel && taken.serial === serial && taken.ssid === ssid && taken.password === password;
}
