import { expect, it } from 'vitest';
import { createFormModel, type FormModel } from '@/models/addDevice/formModel';
import { buildShellyDefaultDeviceName, checkDeviceName } from './deviceName';

const english: Record<string, string> = {
  开关: 'Switch',
  温湿度传感器: 'Temperature and Humidity Sensor',
  气体传感器: 'Gas Sensor',
  Shelly设备: 'Shelly Device',
};
const propose = (fields: object) => buildShellyDefaultDeviceName({ ...createFormModel(), ...fields } as FormModel, (key) => english[key] ?? key);
const capability = (kind: string, componentTypes: string[] = []) => ({ shellyCapability: { kind, componentTypes } });
const model = (fields: object) => ({ model: { id: 'm', name: 'M', frontSystemType: '0011', ...fields } });

it.each([
  ['Switch-A1B2', { ...capability('switch'), shellyDeviceInfo: { id: 'shellyplus1-12a1:b2' } }],
  ['Temperature and-C3D4', { ...capability('temperatureHumiditySensor'), shellyDeviceInfo: { mac: 'AA:C3:D4' } }],
  ['Gas Sensor-0042', { ...capability('sensor', ['co']), ...model({}), snCode: '0042' }],
  ['Dimmer', model({ deviceTypeName: ' Dimmer ' })],
  ['Shelly Device', model({ deviceTypeName: '', deviceModelName: 'Plus 1' })],
  ['', { ...capability('switch'), snCode: '0042' }],
])('proposes "%s"', (name, fields) => {
  expect(propose(fields)).toBe(name);
});

it.each([
  ['  ', '请输入设备名称'],
  ['x'.repeat(20), null],
  [` ${'x'.repeat(20)} `, null],
  ['x'.repeat(21), '设备名称长度需为1-20个字符'],
])('judges the name "%s"', (name, problem) => {
  expect(checkDeviceName(name)).toBe(problem);
});
