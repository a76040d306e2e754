/*
 * Posts for a device's MQTT settings and passes on the shared rename call.
 */
import type { Loose } from '@/lib/read';
import { post, quon } from '../calls';

export const getShellyMqttConfig = (body: Loose) => post(quon('/quonPlatform/deviceInsert/shelly/mqttConfig'), body);

export { editDeviceName } from '../smartHome';
