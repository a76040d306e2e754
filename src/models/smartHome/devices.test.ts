/*
 * Pins down how loosely written device and model records are read: into types, ways of joining,
 * rooms, pictures and page addresses. Most cases are tables that set raw input, with blanks, odd
 * capitals, numbers or null, beside the exact answer. The file sets up no mocks, so the rows run
 * through the registry and the model list themselves, and a renamed type or picture shows up here.
 */
import { describe, expect, it } from 'vitest';
import { getSmartHomeModelNetConfigKind, isStarChargingPileModel, smartHomeModelUsesRoom } from './deviceModels';
import {
  getSmartHomeAddDeviceIcon,
  getSmartHomeCardControlKind,
  getSmartHomeCardSummaryKind,
  getSmartHomeDeviceDetailKind,
  getSmartHomeDeviceImage,
  getSmartHomeNetConfigKind,
  resolveSmartHomeDeviceTypeId,
} from './deviceRegistry';
import { getSmartHomeDeviceDetailPath } from './deviceRoute';
import { resolveSmartHomeDeviceDefaultImage, resolveSmartHomeDeviceModelVisual, resolveSmartHomeDeviceVisual } from './deviceVisual';

// Codes are trimmed and matched whatever their capitals, while an unknown code comes back as
// trimmed text: ' Thermostat ' keeps its capital. 'constructor' here and 'toString' below are
// names that every plain object inherits, and they must still come out as unknown.
describe('device types', () => {
  it.each([
    [' THSENSOR ', 'temperatureHumiditySensor'],
    ['多模网关', 'roru'],
    ['MCS', 'magneticDoorSensor'],
    ['coverSensor', 'smartWindowCurtain'],
    [' Thermostat ', 'Thermostat'],
    ['constructor', 'constructor'],
    [17, '17'],
    [null, ''],
    ['  ', ''],
  ])('%j is the type %j', (code, typeId) => expect(resolveSmartHomeDeviceTypeId(code)).toBe(typeId));

  // Each list holds six answers in the order of `readers` below, so the two must be changed
  // together. 'charging_pile' is known and 'Charging Pile' is not: a space does not pass for an
  // underscore.
  it.each([
    ['lightswitch', ['smart-light-switch', 'smart-light-switch', 'light', 'none', 'onOffStatus', 'switch']],
    ['charging_pile', ['charging-pile', 'charging-pile', 'default', 'chargingPileBle', 'realData', 'none']],
    ['Charging Pile', ['default', 'default', 'default', 'none', 'realData', 'none']],
    ['heatPump', ['heat-pump', 'default', 'default', 'none', 'realData', 'none']],
    ['smartSocket', ['smart-socket', 'smart-socket', 'socket', 'socketWifi', 'onOffStatus', 'none']],
    ['toString', ['default', 'default', 'default', 'none', 'realData', 'none']],
  ])('the app knows of %s', (code, known) => {
    const readers = [
      getSmartHomeDeviceImage,
      getSmartHomeAddDeviceIcon,
      getSmartHomeDeviceDetailKind,
      getSmartHomeNetConfigKind,
      getSmartHomeCardSummaryKind,
      getSmartHomeCardControlKind,
    ];
    expect(readers.map((read) => read(code))).toEqual(known);
  });
});

// An empty `deviceFactoryDict` is not passed over as null is. With '' the maker named beside it
// does not count, and the socket joins as 'socketWifi'; with null the padded name in `factory` is
// enough for 'shellyBle'.
describe('models to add', () => {
  it.each([
    [{ deviceFactoryDict: 'device_factory_0011', deviceType: 'smartSocket' }, 'shellyBle'],
    [{ deviceFactoryDict: '', deviceFactory: 'shelly', deviceType: 'smartSocket' }, 'socketWifi'],
    [{ deviceFactoryDict: null, factory: ' Shelly ' }, 'shellyBle'],
    [{ deviceTypeDict: 'smartCircuitBreaker' }, 'breakerWifi'],
    [{}, 'none'],
  ])('%j joins by %s', (model, kind) => expect(getSmartHomeModelNetConfigKind(model)).toBe(kind));

  // The maker's code may come in capitals and with dashes, but neither the bare number 13 nor a
  // text in place of a record will do.
  it.each([
    [{ deviceFactory: 'DEVICE-FACTORY-0013' }, true],
    [{ factory: 13 }, false],
    [{ deviceFactoryDict: '', factory: '0013' }, false],
    ['0013', false],
    [null, false],
  ])('%j is a StarCharge charger: %s', (model, expected) => expect(isStarChargingPileModel(model)).toBe(expected));

  // One sign of a charger is enough: `deviceTypeDict` outweighs a `deviceType` of 'smartSocket'. A
  // model that tells nothing, even null, is taken to belong in a room.
  it.each([
    [{ deviceTypeName: 'Charging Pile' }, false],
    [{ deviceType: 'smartSocket', deviceTypeDict: 'charging_pile' }, false],
    [{ deviceTypeName: '电表' }, false],
    [{ deviceType: 'smartSocket' }, true],
    [null, true],
  ])('%j belongs in a room: %s', (model, expected) => expect(smartHomeModelUsesRoom(model)).toBe(expected));
});

describe('pictures', () => {
  // Has no switch value of its own, so a row that adds none tests the unreadable case.
  const breaker = { deviceTypeId: 'smartCircuitBreaker', deviceModel: 'DEVICE_MODEL_0001' };
  // The first letter is a full-width 'Ｓ', and the model has to be found all the same.
  const climate = { deviceModel: 'Ｓhelly H&T' };
  const smoke = { deviceModel: 's1-w' };
  // Named by `deviceModelName` alone, the second name under which a model is looked for.
  const socket = { deviceTypeId: 'smartSocket', deviceModelName: 'Smart Socket' };

  // The columns are name, device, detail, context, picture and state. The two unreadable breakers
  // differ only in context: a card assumes off, a list keeps the model's plain picture, which
  // happens to be the "on" one. The socket with a point shows that the detail goes first: its
  // blank `value` gives way to an `originalValue` of 'ON', which beats the device's own 0.
  it.each([
    ['an unreadable breaker on a card', breaker, {}, 'card', 'smart-circuit-breaker-polycent-off', 'off'],
    ['an unreadable breaker in a list', breaker, {}, 'list', 'smart-circuit-breaker-polycent-on', 'default'],
    ['a breaker by its measurements', { ...breaker, onOffStatus: '', realData: { switchStatus: '合' } }, {}, 'card', 'smart-circuit-breaker-polycent-on', 'on'],
    [
      'a socket by a point of its detail',
      { ...socket, onOffStatus: 0 },
      { actionItem: [{ field: 'socketStatus', value: '', originalValue: 'ON' }] },
      'card',
      'smart-socket-shelly-on',
      'on',
    ],
    ['a breaker as its switch reads', { ...breaker, onOffStatus: '合闸' }, {}, 'card', 'smart-circuit-breaker-polycent-on', 'on'],
    ['a breaker that is off in words', { ...breaker, onOffStatus: '分闸' }, {}, 'list', 'smart-circuit-breaker-polycent-off', 'off'],
    ['a socket with an unknown word', { ...socket, onOffStatus: 'standby' }, {}, 'detail', 'smart-socket-shelly-off', 'off'],
    ['a door sensor that nobody can read', { deviceTypeId: 'mcs', deviceModel: 'MC' }, {}, 'card', 'magnetic-door-sensor-tuya-closed', 'default'],
    ['an open door', { deviceModel: 'mc', contactStatus: 'open' }, {}, 'card', 'magnetic-door-sensor-tuya-open', 'on'],
    ['smoke', { ...smoke, alarmStatus: '', status: 'abnormal' }, {}, 'card', 'smoke-detector-tuya', 'alarm'],
    ['no word of smoke', smoke, {}, 'card', 'smoke-detector-tuya', 'normal'],
    ['a climate sensor on a card', climate, {}, 'card', 'temperature-humidity-sensor-shelly-fahrenheit', 'default'],
    ['a climate sensor on its page', climate, {}, 'detail', 'temperature-humidity-sensor-shelly-detail', 'detail'],
    ['a lock of an unknown model', { deviceTypeId: 'doorLock', deviceModel: 'x' }, {}, 'card', 'smart-door-lock', 'default'],
    ['a socket of an unknown model', { deviceTypeId: 'smartSocket' }, {}, 'card', 'default-model', 'default'],
    ['nothing', null, null, 'card', 'default-model', 'default'],
  ] as const)('shows %s', (_name, device, detail, context, image, state) => {
    // Every row asks for Fahrenheit. That decides the climate sensor's picture on a card, but not
    // on its page, where the detail picture comes first.
    expect(resolveSmartHomeDeviceVisual(device, detail, { context, temperatureUnit: '℉' })).toMatchObject({ image, state });
  });

  it('lays the alarm over a smoke detector only while it lasts', () => {
    expect(resolveSmartHomeDeviceVisual({ ...smoke, alarmStatus: 1 }).overlayImage).toBe('smoke-detector-alarm-overlay');
    // The key itself must be absent, as the resolver adds it only in the alarm branch.
    expect(resolveSmartHomeDeviceVisual({ ...smoke, alarmStatus: 0 })).not.toHaveProperty('overlayImage');
  });

  it('leaves models without a picture of their own to the picture of their type', () => {
    expect(resolveSmartHomeDeviceModelVisual({ deviceModel: 'FoxCharge' })).toBeUndefined();
    expect(resolveSmartHomeDeviceModelVisual({ deviceModel: 'unheard of' })).toBeUndefined();
    // The type stays empty because the record has no type field; the model does not fill it in.
    expect(resolveSmartHomeDeviceModelVisual({ deviceModel: 'device_model_0004' })).toMatchObject({ image: 'yscamera-ezviz', typeId: '' });
    // A socket that is off still gets the "on" picture here, since that is its model's plain one.
    expect(resolveSmartHomeDeviceDefaultImage({ ...socket, onOffStatus: 0 })).toBe('smart-socket-shelly-on');
  });
});

describe('addresses of device pages', () => {
  // The padded id, the number, the '&' and the null each try one step: trimming, turning into
  // text, encoding and leaving empty.
  const lock = { deviceTypeId: 'SmartLock', deviceId: ' 7 ', homeId: 3, deviceName: 'Front & back', roomId: null };

  // The first two rows differ in what counts as offline: the text '0' does not, so `online` is
  // '1', while a real false gives '0'. The camera's blank `fileId` leaves no parameter, but its
  // missing name leaves an empty one.
  it.each([
    [
      { ...lock, communicationStatus: '0' },
      '/page/smartHome/smart-lock',
      { deviceId: '7', homeId: '3', deviceName: 'Front & back', roomId: '', roomName: '', online: '1' },
    ],
    [
      { ...lock, online: false },
      '/page/smartHome/smart-lock',
      { deviceId: '7', homeId: '3', deviceName: 'Front & back', roomId: '', roomName: '', online: '0' },
    ],
    [{ devTypeId: 'multiGateway', deviceId: 5 }, '/page/smartHome/zigbee', { deviceId: '5' }],
    [
      { deviceTypeId: 'yscamera', deviceId: 8, iotGatewaySn: ' C1 ', deviceModelName: 'H6', fileId: ' ' },
      '/page/smartHome/camera',
      { deviceId: '8', deviceSerial: 'C1', deviceModel: 'H6', deviceName: '' },
    ],
    [{ deviceTypeId: 'SMARTSOCKET', deviceId: 9 }, '/page/smartHome/device', { devId: '9', devTypeId: 'SMARTSOCKET' }],
    [{}, '/page/smartHome/device', { devId: '', devTypeId: '' }],
  ])('%j', (device, path, params) => {
    // A path alone cannot be parsed as a URL, hence the base, which is not compared. Reading the
    // parameters decodes them, so 'Front & back' comes back whole only if its '&' was encoded.
    const url = new URL(getSmartHomeDeviceDetailPath(device), 'http://app');
    expect([url.pathname, Object.fromEntries(url.searchParams)]).toEqual([path, params]);
  });
});
