/*
 * Checks the path from raw device and detail records to a switch command, a request and a word on
 * the screen. The state found first decides the direction of a press, the direction decides which
 * point is chosen, and the point decides the field and value that are sent. The tables mix
 * incomplete and contradictory records, since the order in which sources are tried is the main
 * thing they pin down.
 */
import { describe, expect, it } from 'vitest';
import { normalizeSmartHomeActionDetail } from '@/models/smartHome/records';
import { buildSmartHomeDeviceControlPayload, resolveDeviceOnOffStatus, resolveSwitchControlCommand, resolveSwitchStatusLabel } from './switching';

/**
 * `fields` is spread last, so a case could also replace the `pointType` by which the point is
 * found.
 */
const switchPoint = (fields: object) => ({ pointType: 'switch', ...fields });

describe('whether a device is on', () => {
  // Within one record the first value that isn't missing decides, even if it can't be read. In the
  // fourth case the empty text is taken before `switchStatus` 0, reads as null, and so the
  // detail's 1 wins. A point's null `value` does count as missing, which lets `originalValue`
  // speak. Here true gives null, although the confirmation of a command accepts booleans.
  it.each([
    [{ onOffStatus: '合闸' }, {}, 1],
    [{ onOffStatus: 0, switchStatus: 1 }, {}, 0],
    [{ onOffStatus: null, switchStatus: 'OFF' }, {}, 0],
    [{ onOffStatus: '', switchStatus: 0 }, { onOffStatus: 1 }, 1],
    [{ onOffStatus: true }, {}, null],
    [{ onOffStatus: 2 }, {}, null],
    [{ actionItemValue: [switchPoint({ value: 1 })] }, {}, 1],
    [{ actionItem: [{ name: 'group', actionChildList: [switchPoint({ value: null, originalValue: '关闭' })] }] }, {}, 0],
    [{ actionItem: 'broken' }, null, null],
    [undefined, undefined, null],
  ])('%j with the detail %j: %s', (device, detail, expected) => expect(resolveDeviceOnOffStatus(device, detail)).toBe(expected));
});

// The target is the opposite of the present state, and an unknown state counts as off, so it gives
// target 1.
describe('one press of a switch', () => {
  // The value to send sits in JSON text inside `extInfo`, and is taken from there before the
  // point's own `value`.
  const socketOff = { configId: 'smartSocket_socketStatus_yk', field: 'socketStatusOff', extInfo: '{"value":"0"}' };
  // Text that can't be parsed yields no value, so the target itself is sent: '1' for turning on.
  const socketOn = { ...socketOff, field: 'socketStatusOn', extInfo: 'malformed' };

  // A point named for the target direction goes first, then a candidate whose name fits that
  // direction, then the first candidate. Only a one-way point may send its own value: `switchOff`
  // with 6 sends '6'. A point for both ways may hold the present state, so a lit `lamp` with value
  // 1 is sent '0'. The night light's label also ends in `_on`, but among named points one that is
  // called a switch is preferred.
  it.each([
    ['turns a lit socket off', { onOffStatus: 1 }, [socketOn, socketOff], { actionItemField: 'socketStatusOff', value: '0', nextOnOffStatus: 0 }],
    [
      'knows a socket by its own field',
      { onOffStatus: 1 },
      [{ ...socketOff, actionItemField: 'other' }],
      { actionItemField: 'socketStatusOff', value: '0', nextOnOffStatus: 0 },
    ],
    ['turns on what nobody can read', {}, [socketOff, socketOn], { actionItemField: 'socketStatusOn', value: '1', nextOnOffStatus: 1 }],
    [
      'takes the point for the way it goes',
      { onOffStatus: 1 },
      [{ attr: 'dim' }, { attr: 'switchOn', value: 5 }, { attr: 'switchOff', value: 6 }],
      { actionItemField: 'switchOff', value: '6', nextOnOffStatus: 0 },
    ],
    [
      'does not send a common point its present state',
      { onOffStatus: 1 },
      [{ attr: 'dim' }, { attr: 'lamp', itemAction: 'control', value: 1, extInfo: '{"value":"1"}' }],
      { actionItemField: 'lamp', value: '0', nextOnOffStatus: 0 },
    ],
    [
      'knows a common point by a name for both ways',
      { onOffStatus: 0 },
      [{ field: 'switchOnOff', value: '0' }],
      { actionItemField: 'switchOnOff', value: '1', nextOnOffStatus: 1 },
    ],
    [
      'knows a common point by its label, too',
      { onOffStatus: 1 },
      [{ field: 'lamp', label: '开启/关闭', value: '1', itemAction: 'CONTROL' }],
      { actionItemField: 'lamp', value: '0', nextOnOffStatus: 0 },
    ],
    [
      'leaves alone what else can be turned on',
      { onOffStatus: 0 },
      [
        { configId: 'lamp_nightLight_yk', labelI18nKey: 'lamp_nightLight_on', label: '打开夜灯', field: 'nightLight', itemAction: 'CONTROL' },
        { configId: 'lamp_switch_yk', labelI18nKey: 'lamp_switch_on', field: 'switchOn', itemAction: 'CONTROL' },
      ],
      { actionItemField: 'switchOn', value: '1', nextOnOffStatus: 1 },
    ],
    [
      'goes to the switch, not to the brightness before it',
      { onOffStatus: 1 },
      [
        { configId: 'lamp_brightness_yk', field: 'brightness', itemAction: 'CONTROL' },
        { configId: 'lamp_switch_yk', field: 'switch', itemAction: 'CONTROL' },
      ],
      { actionItemField: 'switch', value: '0', nextOnOffStatus: 0 },
    ],
    [
      'tells two points of a switch apart by their labels',
      { onOffStatus: 1 },
      [
        { configId: 'lamp_switch_yk', labelI18nKey: 'lamp_switch_yk_on', field: 'lampOn' },
        { configId: 'lamp_switch_yk', labelI18nKey: 'lamp_switch_yk_off', field: 'lampOff' },
      ],
      { actionItemField: 'lampOff', value: '0', nextOnOffStatus: 0 },
    ],
    [
      'knows a point by its label where none is called a switch',
      { onOffStatus: 0 },
      [{ field: 'brightness' }, { field: 'power', labelI18nKey: 'plug_power_on' }],
      { actionItemField: 'power', value: '1', nextOnOffStatus: 1 },
    ],
    ['does nothing without a point to command', { onOffStatus: 1 }, [{ name: 'switch' }, null, 'x'], null],
  ])('%s', (_name, device, points, command) => {
    // The device supplies only its state here; the points to command are looked up in the detail.
    expect(resolveSwitchControlCommand(device, normalizeSmartHomeActionDetail({ actionItem: points }))).toEqual(command);
  });

  // A readable number is sent as it is, and the expected state follows it: '80' gives 80 for both.
  // Otherwise the device is flipped: 'bright' on a device that is on gives 0, and a blank value
  // with no known state gives 1. A readable `nextOnOffStatus` stands on its own, as with false and
  // '1', which give 0 and 1. The id inside `deviceInfo` goes before the separate `deviceId`, so 4
  // replaces 'd'.
  it.each([
    [{ command: { value: '80', actionItemField: 'level' } }, { actionItemField: 'level', value: 80, nextOnOffStatus: 80 }],
    [
      { command: { value: 'bright', nextOnOffStatus: 'x' }, deviceAttrInfo: { onOffStatus: 1 } },
      { actionItemField: 'switch', value: 0, nextOnOffStatus: 0 },
    ],
    [{ command: { value: false, nextOnOffStatus: '1' } }, { actionItemField: 'switch', value: 0, nextOnOffStatus: 1 }],
    [
      { command: { value: ' ' }, deviceInfo: { id: 4, actionItem: [switchPoint({ controlType: 'relay' })] } },
      { deviceId: '4', actionItemField: 'relay', value: 1, nextOnOffStatus: 1 },
    ],
    [{ siteId: '' }, null],
    [{ deviceId: null }, null],
  ])('the request for %j', (given, expected) => {
    // The row is spread last, so an empty site or a null device replaces the default and leads to
    // null.
    const payload = buildSmartHomeDeviceControlPayload({ siteId: 3, deviceId: 'd', ...given });
    // A null expectation stays null; any other is completed with the default ids, which the row
    // may override.
    expect(payload).toEqual(expected && { homeId: '3', deviceId: 'd', ...expected });
  });
});

describe('the word for a switch', () => {
  // A text in `valueShow` wins over any state. The type code is compared whole and without regard
  // to case, so the spelling with spaces gets the ordinary words. A state that can't be read is
  // shown as its own text, such as 'closed' or '2'. Points nested under `children` are not
  // searched here, unlike when the on/off state is resolved, so that case gives an empty word.
  it.each([
    [{ devTypeId: 'smartCircuitBreaker', onOffStatus: 1 }, {}, '合'],
    [{ onOffStatus: 'closed' }, { deviceTypeId: 'SmartCircuitBreaker' }, 'closed'],
    [{ onOffStatus: 0 }, { deviceTypeId: 'SmartCircuitBreaker' }, '分'],
    [{ devTypeId: 'smart circuit breaker', onOffStatus: 'on' }, {}, '开'],
    [{ devTypeId: 'smartSocket', onOffStatus: '0' }, {}, '关'],
    [{ onOffStatus: 0, actionItem: [switchPoint({ valueShow: ' 合闸 ' })] }, {}, '合闸'],
    [{}, { actionItemValue: [{ label: 'x' }, switchPoint({ value: 1 })] }, '开'],
    [{}, { actionItem: [{ children: [switchPoint({ value: 1 })] }] }, ''],
    [{ onOffStatus: 2 }, {}, '2'],
    [{ onOffStatus: ' ' }, {}, ''],
    [null, null, ''],
  ])('%j with the detail %j: %j', (device, detail, label) => expect(resolveSwitchStatusLabel(device, detail)).toBe(label));
});
