import { firstText, isEmpty, isRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import type { FormModel, SmartHomeModel } from '@/models/addDevice/formModel';
import { getSmartHomeModelNetConfigKind, smartHomeModelUsesRoom } from '@/models/smartHome/deviceModels';

/** 1: the model, 2: its serial number, 3: the network, 4: name and room. */
export type Step = 1 | 2 | 3 | 4;

type Model = SmartHomeModel | null;

const getKind = (model: Model) => (model ? getSmartHomeModelNetConfigKind(model) : undefined);

export const isShellyAddFlow = (model: Model) => getKind(model) === 'shellyBle';
export const isChargingPileAddFlow = (model: Model) => getKind(model) === 'chargingPileBle';
export const isCamera = (model: Model) => model?.deviceType === 'yscamera';

const isBluetoothNetConfigType = (type: unknown) => toText(type).toLowerCase().replaceAll('_', '') === 'bluetooth';

/** Whether the model needs no set-up of its network. */
export function modelSkipsNetConfig(model: Model): boolean {
  if (!model || isEmpty(model.isNeedNetConfig)) return false;
  const need = Number(model.isNeedNetConfig);
  if (need === 0) return true;
  if (getKind(model) !== 'none') return false;
  return need !== 1 || !isBluetoothNetConfigType(model.netConfigType);
}

/** A Shelly tells its serial number itself. */
export function getNextStep(step: Step, model: Model): Step {
  if (step === 1) return isShellyAddFlow(model) ? 3 : 2;
  if (step === 2) return modelSkipsNetConfig(model) ? 4 : 3;
  return 4;
}

export function getPreviousStep(step: Step, model: Model): Step {
  if (step === 4) return !isShellyAddFlow(model) && modelSkipsNetConfig(model) ? 2 : 3;
  return step === 3 && !isShellyAddFlow(model) ? 2 : 1;
}

/** What was learned from one device never goes to the next one: its broker account, with a private key, above all. */
export const forgetShelly = (form: FormModel): FormModel => ({
  ...form,
  snCode: '',
  snCodeSource: '',
  shellyProbe: undefined,
  shellyDeviceInfo: undefined,
  shellyComponents: undefined,
  shellyCapability: undefined,
  shellyWifiStatus: undefined,
  shellyMqttRawConfig: undefined,
  shellyMqttConfig: undefined,
  shellyMqttWriteStatus: undefined,
  shellyMqttWriteError: undefined,
  shellyMqttWriteResult: undefined,
});

/** Takes the model that the user confirmed. What was typed stays, what a Shelly said of itself goes with it. */
export function chooseModel(form: FormModel, model: SmartHomeModel): FormModel {
  if (isShellyAddFlow(model)) return { ...form, model };
  const isProposed = form.deviceName === form.proposedName;
  return { ...(form.shellyDeviceInfo ? forgetShelly(form) : form), model, ...(isProposed && { deviceName: '' }), proposedName: '' };
}

/** What the service is told of every new device. */
export function buildAddDeviceParams({ model, deviceName, roomId }: FormModel, siteId: string): Loose {
  const { deviceModel, deviceFactory, frontSystemType, deviceModelName } = model ?? {};
  return {
    deviceModel,
    factory: deviceFactory,
    frontSystemType,
    deviceModelName,
    deviceName,
    containerId: siteId,
    ...(smartHomeModelUsesRoom(model) && { roomId: toText(roomId) }),
  };
}

const idPaths = [['deviceId'], ['id'], ['devId'], ['device', 'deviceId'], ['device', 'id'], ['deviceInfo', 'deviceId'], ['deviceInfo', 'id']];

/** The id of the device that was added, wherever the answer holds it. */
export function getCreatedDeviceId(data: unknown): string {
  if (Array.isArray(data)) return getCreatedDeviceId(data[0]);
  if (!isRecord(data)) return toText(data);
  return firstText(...idPaths.map((path) => path.reduce<unknown>((value, name) => (isRecord(value) ? value[name] : undefined), data)));
}
