import { expect, it } from 'vitest';
import { countFittingItems, isPowerOn, resolveCardSummaryItems, resolveCurtainCardState } from './cardSummary';

const light = { devTypeId: 'lightSwitch' };
const smoke = { deviceTypeId: 'smokeDetector' };

it.each([
  [
    'measurements in their order, without the empty ones',
    { realData: [{ value: 5, unit: 'W', sortNo: 2 }, { displayValue: 'On' }, { valueShow: '' }, { value: 0, unit: '%', sortNo: null }] },
    { roomTile: true, roomDisplayText: ' Den ' },
    ['Den/room', '0%/plain', 'On/accent', '5W/plain'],
  ],
  [
    'measurements by name',
    { realData: { a: 12, b: { dataValue: null, value: 30, unit: '%' }, c: { unit: 'W' }, d: '告警' } },
    { roomTile: true },
    ['12/plain', '30%/plain', '告警/danger'],
  ],
  ['that a device is offline', { communicationStatus: 0, realData: [1] }, { roomTile: true, roomDisplayText: 'Den' }, ['Den/room', '离线/muted*']],
  ['that a device is offline by its flag', { online: false }, { roomTile: true }, ['离线/muted*']],
  ['nothing for nothing', { realData: 'x' }, { roomTile: true, roomDisplayText: '  ' }, []],
  ['the word of the service for a switch', { ...light, actionItem: [{ field: 'OnOff', valueShow: '开' }] }, {}, ['开/success']],
  ['the app word for a switch', { ...light, onOffStatus: 0 }, {}, ['关/value*']],
  ['an unknown switch', { ...light, onOffStatus: 2 }, {}, ['2/value']],
  ['an alarm', { ...smoke, alarmStatus: 2 }, {}, ['告警/danger*']],
  ['no alarm', { ...smoke, alarmStatus: '0' }, {}, ['正常/success*']],
  ['an unknown alarm state', { ...smoke, alarmStatus: ' ' }, {}, []],
])('a card tells %s', (_name, device, options, expected) => {
  const items = resolveCardSummaryItems(device, options);
  expect(items.map(({ text, tone, translateText }) => `${text}/${tone}${translateText ? '*' : ''}`)).toEqual(expected);
});

it.each([
  ['已打开', 'on'],
  [true, 'on'],
  ['已关闭', 'off'],
  [0, 'off'],
  ['2', 'default'],
  [undefined, 'default'],
])('a curtain whose status is %j is drawn %s', (onOffStatus, state) => expect(resolveCurtainCardState({ onOffStatus })).toBe(state));

it.each([
  [{ onOffStatus: 1 }, true],
  [{ actionItem: [{ field: 'switch', valueShow: 'On' }] }, true],
  [{ onOffStatus: 1, actionItem: [{ field: 'switch', valueShow: 'Allumé' }] }, true],
  [{ onOffStatus: 0, actionItem: [{ field: 'switch', valueShow: 'Éteint' }] }, false],
  // A press flips the device's own state, whatever another of its points says.
  [{ onOffStatus: 0, actionItem: [{ configId: 'lightSwitchController_backlight_yx', value: '1', valueShow: 'On' }] }, false],
  [{ onOffStatus: 2 }, false],
  [{}, false],
])('the power button of %j is lit: %s', (device, expected) => expect(isPowerOn(device)).toBe(expected));

it.each([
  ['Kitchen', ['Closed', '3.3A', '233.2V'], 2],
  ['Kitchen', ['On', '12W'], 2],
  ['Upstairs guest bathroom', ['On'], 1],
  ['Kitchen', ['Battery replacement'], 1],
  ['Kitchen', ['Battery replacement', 'On'], 1],
  [null, ['Closed', '3.3A', '233.2V'], 3],
  [null, ['Battery replacement needed'], 1],
])('on a narrow phone, a card of the room %j has place for so many of %j: %i', (room, readings, count) => {
  const texts = room === null ? readings : [room, ...readings];
  expect(countFittingItems(texts, room !== null, 140)).toBe(room === null ? count : count + 1);
});
