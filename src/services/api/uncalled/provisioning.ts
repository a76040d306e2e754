import type { Loose } from '@/lib/read';
import { post, quon, type Id } from '../calls';

export const getShellyMqttConfig = (body: Loose) => post(quon('/quonPlatform/deviceInsert/shelly/mqttConfig'), body);

/** The app renames a device with `editDeviceName` of the smart-home calls. */
export const editDeviceName = (body: { deviceId: Id; deviceName: string; containerId: Id }) => post(quon('/quonPlatform/overview/editDeviceName'), body);
