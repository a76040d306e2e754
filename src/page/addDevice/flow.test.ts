import { describe, expect, it } from 'vitest';
import { createFormModel, hasTakenSettings, readWifiSettings, type SmartHomeModel } from '@/models/addDevice/formModel';
import { buildAddDeviceParams, chooseModel, getCreatedDeviceId, getNextStep, getPreviousStep, modelSkipsNetConfig } from './flow';

const makeModel = (fields: object): SmartHomeModel => ({ id: 'm', name: 'M', deviceFactory: 'device_factory_0010', deviceType: 'doorWindowSensor', ...fields });
const sensor = makeModel({});
const socket = makeModel({ deviceType: 'smartSocket' });
const relay = makeModel({ deviceFactory: 'device_factory_0011', deviceType: 'smartLightSwitch' });
const charger = makeModel({ deviceType: 'charging_pile' });

describe('the network step', () => {
  it.each([
    [null, false],
    [sensor, false],
    [{ ...sensor, isNeedNetConfig: '' }, false],
    [{ ...sensor, isNeedNetConfig: 0 }, true],
    [{ ...socket, isNeedNetConfig: '0' }, true],
    [{ ...sensor, isNeedNetConfig: 1 }, true],
    [{ ...sensor, isNeedNetConfig: 1, netConfigType: ' BLUE_TOOTH ' }, false],
    [{ ...sensor, isNeedNetConfig: 2, netConfigType: 'bluetooth' }, true],
    [{ ...socket, isNeedNetConfig: 1 }, false],
    [{ ...socket, isNeedNetConfig: 2 }, false],
  ])('%j skips it: %s', (model, expected) => {
    expect(modelSkipsNetConfig(model)).toBe(expected);
  });

  it.each([
    ['a relay', relay, [1, 3, 4]],
    ['a socket', socket, [1, 2, 3, 4]],
    ['a sensor that needs none', { ...sensor, isNeedNetConfig: 0 }, [1, 2, 4]],
  ] as const)('%s goes the same way forth and back', (_name, model, way) => {
    way.slice(1).forEach((step, index) => {
      expect(getNextStep(way[index]!, model)).toBe(step);
      expect(getPreviousStep(step, model)).toBe(way[index]);
    });
  });
});

it('leaves nothing of a relay to the next device but what the user typed', () => {
  const known = {
    ...createFormModel('7'),
    model: relay,
    snCode: 'shelly-1',
    snCodeSource: '{}',
    wifiName: 'Home',
    wifiPwd: 'secret',
    deviceName: 'Switch-1',
    proposedName: 'Switch-1',
    shellyDeviceInfo: { id: 'shelly-1' },
    shellyMqttWriteStatus: 'success' as const,
    shellyMqttConfig: { host: 'broker' },
  };
  const next = chooseModel(known, sensor);
  expect(next).toMatchObject({ model: sensor, snCode: '', deviceName: '', roomId: '7', wifiName: 'Home', wifiPwd: 'secret' });
  expect(Object.entries(next).filter(([name, value]) => name.startsWith('shelly') && value !== undefined)).toEqual([]);
  expect(chooseModel({ ...known, deviceName: 'Hall' }, sensor).deviceName).toBe('Hall');
  expect(chooseModel({ ...known, shellyDeviceInfo: null }, sensor)).toMatchObject({ snCode: 'shelly-1', deviceName: '' });
});

it('tells a device of another model the Wi-Fi, though the number of the last one still stands', () => {
  const form = { ...createFormModel(), model: makeModel({ deviceModel: 'breaker' }), snCode: 'CB63', wifiName: 'Home', wifiPwd: 'secret' };
  const told = { ...form, takenSettings: readWifiSettings(form) };
  const next = chooseModel(told, makeModel({ deviceModel: 'socket' }));
  expect([next.snCode, hasTakenSettings(next)]).toEqual(['CB63', false]);
  expect(hasTakenSettings(chooseModel(next, makeModel({ deviceModel: 'breaker' })))).toBe(true);
});

it('names a room only for devices that live in one', () => {
  const form = { ...createFormModel('7'), deviceName: ' Hall ' };
  expect(buildAddDeviceParams({ ...form, model: sensor }, '1')).toMatchObject({ deviceName: ' Hall ', containerId: '1', roomId: '7' });
  expect(buildAddDeviceParams({ ...form, roomId: '', model: sensor }, '1')).toHaveProperty('roomId', '');
  expect(buildAddDeviceParams({ ...form, model: charger }, '1')).not.toHaveProperty('roomId');
});

it.each([
  [' 123 ', '123'],
  [[{ id: 5 }], '5'],
  [{ deviceId: ' ', device: { deviceId: 'A1' } }, 'A1'],
  [{ deviceInfo: { id: 'B2' } }, 'B2'],
  [null, ''],
  [[], ''],
])('finds the id of the new device in %j', (data, expected) => {
  expect(getCreatedDeviceId(data)).toBe(expected);
});
