/*
 * Checks how the device kinds turn loosely shaped records into states, labels and commands. The
 * tests call the pure functions directly on small records, without rendering a page. Many cases
 * pin down which of several contradicting hints wins, or that unknown input gives null or an empty
 * text instead of a guess.
 */
import { describe, expect, it } from 'vitest';
import type { Loose } from '@/lib/read';
import { resolveBreakerControlCommand, resolveBreakerSwitchState } from './breaker';
import {
  inferCurtainControlIntent,
  normalizeCurtainStateValue,
  readCurtainStatusFromSource,
  resolveCurtainControlItems,
  resolveCurtainControlStatus,
} from './curtain';
import {
  normalizePercentValue,
  resolveGradientColor,
  resolveLightBrightness,
  resolveLightBrightnessField,
  resolveLightControlCommand,
  resolveLightSwitchState,
} from './light';
import { resolveStatusItems } from './sensor';
import { resolveSocketControlCommand, resolveSocketStatusItems, resolveSocketSwitchState, socketWords } from './socket';
import { getShownLabel } from './switchState';
import { resolveTemperatureHumidityScreenData, splitMeasureValue } from './temperatureHumidity';

/**
 * Wraps points in the shape in which the readers expect to find them in a record.
 */
const withItems = (...actionItem: Loose[]): Loose => ({ actionItem });

describe('a breaker', () => {
  // The field marks the point as the breaker's status; what a row adds comes after it and could
  // override it.
  const point = (more: Loose) => withItems({ field: 'switchStatus', ...more });

  // Rows list just the properties they care about, as the match is partial. "The control
  // description" puts the point into the second record, and "another point" has no status point,
  // so the label comes from the power point and the status from `onOffStatus`.
  it.each<[string, Loose, Loose, Loose]>([
    ['a number', point({ value: '1' }), {}, { status: 1, label: '合闸', translateLabel: true }],
    ['a decimal', point({ value: '0.0' }), {}, { status: 0, label: '分闸' }],
    ['a word', point({ value: '合' }), {}, { status: 1 }],
    ['an unknown word', point({ value: 'tripped' }), {}, { status: null, label: '' }],
    ['its own text', point({ value: 1, valueShow: '合闸', label: 'Main' }), {}, { title: 'Main', label: '合闸', translateLabel: false }],
    ['the control description', {}, point({ value: 0 }), { status: 0 }],
    [
      'another point',
      { onOffStatus: 1, ...withItems({ field: 'power', valueShow: 'Live' }) },
      {},
      { status: 1, label: 'Live', translateLabel: false, title: '分合状态' },
    ],
    ['nothing', {}, {}, { status: null, label: '' }],
  ])('reads its state from %s', (_name, info, attributes, state) => expect(resolveBreakerSwitchState(info, attributes)).toMatchObject(state));

  it('is told what its control point says, not the opposite', () => {
    const control = { configId: 'smartCircuitBreaker_switch_yk' };
    // The second `extInfo` is not valid JSON and its value is empty, so the "0" expected below
    // follows from the wanted direction.
    const detail = withItems({ ...control, field: 'switchOn', extInfo: '{"value":1}' }, { ...control, field: 'switchOff', extInfo: '{value', value: '' });
    expect(resolveBreakerControlCommand(detail, 1)).toEqual({ actionItemField: 'switchOn', value: '1', nextOnOffStatus: 1 });
    expect(resolveBreakerControlCommand(detail, 0)).toEqual({ actionItemField: 'switchOff', value: '0', nextOnOffStatus: 0 });
    // The right field name is not enough without the config id of the control point.
    expect(resolveBreakerControlCommand(withItems({ field: 'switchOn' }), 1)).toBeNull();
  });
});

describe('a socket', () => {
  const status = { field: 'socketStatus', value: 1 };

  it('shows a word where the device writes a number', () => {
    // "1.0" is a number in disguise, so the socket's own word takes its place and is marked as a
    // key to translate; "Ready" is a real word and stays as it is.
    expect(getShownLabel(resolveSocketSwitchState(withItems({ ...status, valueShow: '1.0' }), {}), socketWords)).toEqual({ text: '开', isKey: true });
    expect(getShownLabel(resolveSocketSwitchState(withItems({ ...status, valueShow: 'Ready' }), {}), socketWords)).toEqual({ text: 'Ready', isKey: false });
  });

  it('reads numbers only, and only from the ledger', () => {
    // The word "on" is not taken for a status here, though other kinds of device accept words.
    expect(resolveSocketSwitchState(withItems({ ...status, value: 'on' }), {}).status).toBeNull();
    // The same point in the second record is ignored.
    expect(resolveSocketSwitchState({}, withItems(status)).status).toBeNull();
  });

  it('is told by the label of a point when its field says nothing', () => {
    const control = { configId: 'smartSocket_socketStatus_yk', field: 'relay' };
    // The two keys differ in case alone, and the expected value 7 belongs to the second, so the
    // first does not count as the command for on.
    const detail = withItems({ ...control, labelI18nKey: 'socket_ON' }, { ...control, labelI18nKey: 'socket_on', value: 7 });
    expect(resolveSocketControlCommand(detail, 1)).toEqual({ actionItemField: 'relay', value: '7', nextOnOffStatus: 1 });
    // Without a command for off the result is null; the one for on is not used in its place.
    expect(resolveSocketControlCommand(detail, 0)).toBeNull();
  });

  it('lists its other points', () => {
    // The socket's own status, the battery and the empty point are left out. The last point is
    // empty too, but `forceKeep` keeps it, with the general name and "--" as its value.
    const items = [status, { pointName: 'Battery', value: 80 }, { field: 'power', value: 12, unit: 'W' }, { value: '' }, { extInfo: '{"forceKeep":true}' }];
    expect(resolveSocketStatusItems(withItems(...items)).map(({ label, value }) => [label, value])).toEqual([
      ['power', '12W'],
      ['设备状态', '--'],
    ]);
  });
});

describe('a curtain', () => {
  // A bare number other than 0 or 1 counts only where it can be a position: 35 as `position` is
  // open, 50 as `status` is unknown, and "35%" brings its own proof. In "1,0" the comma is read as
  // a decimal point, which gives 1 and so open.
  it.each<[unknown, string, string]>([
    ['35%', 'status', 'on'],
    ['35', 'position', 'on'],
    [0, 'position', 'off'],
    [50, 'status', ''],
    ['暂停', 'status', ''],
    ['Fully closed', 'status', 'off'],
    ['部分打开', 'status', 'on'],
    ['1,0', 'status', 'on'],
    [null, 'position', ''],
  ])('%j as %s is "%s"', (value, hint, state) => expect(normalizeCurtainStateValue(value, hint)).toBe(state));

  it('looks on where one source tells nothing', () => {
    // "paused" says nothing about open or closed, so the search goes on to the position of 80.
    expect(readCurtainStatusFromSource({ onOffStatus: 'paused', realData: { position: 80 } })).toBe('on');
    // The motor point is not about the curtain, so its 1 is passed over and the 0 of the second
    // point decides.
    expect(readCurtainStatusFromSource(withItems({ name: 'Motor', value: 1 }, { name: '窗帘', value: 0 }))).toBe('off');
  });

  it('is not open because a command would open it', () => {
    // Ids ending in "_yk" are commands and are skipped as states. The attributes are read before
    // the device's record, so otherwise the 1 of the opening command could hide the reported 0.
    const commands = withItems({ configId: 'smartCurtain_coverOpen_yk', value: 1 }, { configId: 'smartCurtain_coverClose_yk', value: 0 });
    expect(resolveCurtainControlStatus(withItems({ configId: 'smartCurtain_switch_yx', value: 0 }), commands)).toBe(0);
  });

  // The order of the rules shows here: stop beats a value of 1, and a sent 0 beats the word "open"
  // in the field name. The 30 of the last row does not match the rule for 0, because that digit
  // does not stand by itself.
  it.each<[Loose, string]>([
    [{ field: 'coverOpen', extInfo: '{"value":"1"}' }, 'open'],
    [{ field: 'coverOpen', extInfo: '{"value":"0"}' }, 'close'],
    [{ label: '停止', value: 1 }, 'stop'],
    [{ field: 'rollUp' }, 'open'],
    [{ field: 'lower' }, 'close'],
    [{ field: 'tilt', value: 30 }, 'unknown'],
  ])('%j means %s', (item, intent) => expect(inferCurtainControlIntent(item)).toBe(intent));

  it('has one button for each command, and none for what it only shows', () => {
    // The measured position and the point without an id get no button but still count, so the
    // first button has position 3.
    const buttons = resolveCurtainControlItems(
      withItems(
        { configId: 'curtain_position_yc', value: 40 },
        { label: 'no field' },
        { field: 'coverOpen', value: 'open' },
        { field: 'coverClose' },
        { field: 'coverStop', label: 'Stop', value: 'stop' },
      ),
    );
    // "open" is no number, so 1 follows from the intent, and closing without any value sends 0.
    // Stop has neither a number nor a direction, so it has no command.
    expect(buttons.map(({ position, label, intent, command }) => [position, label, intent, command?.value ?? null])).toEqual([
      [3, '', 'open', '1'],
      [4, '', 'close', '0'],
      [5, 'Stop', 'stop', null],
    ]);
  });
});

describe('a light', () => {
  it('reads its switch and its brightness', () => {
    const info = withItems({ field: 'switchStatus', value: 'on' }, { label: '亮度', valueShow: '42.6%' });
    // The status point decides alone: its word "on" is not read as a number, and the `onOffStatus`
    // of 1 beside it does not step in.
    expect(resolveLightSwitchState({ ...info, onOffStatus: 1 }, {}).status).toBeNull();
    // 42.6 is rounded to a whole percent.
    expect(resolveLightBrightness(info, {})).toBe(43);
    expect(resolveLightBrightness({}, {})).toBeNull();
    // Numbers are held between 0 and 100, while words and empty text give null, so that unknown is
    // not mistaken for dark.
    expect([130, '-5 %', 'dim', ''].map(normalizePercentValue)).toEqual([100, 0, null, null]);
  });

  it('finds the points through which it is told', () => {
    const control = { configId: 'lightSmartController_switch_yk' };
    // The first point has a field that tells nothing, so the ending of its label key has to mark
    // it as the command for off.
    const detail = withItems(
      { ...control, field: 'toggle', labelI18nKey: 'x_off' },
      { ...control, field: 'switchOn' },
      { field: 'brightness', labelI18nKey: 'lightSmartController_brightness_yk' },
    );
    expect(resolveLightControlCommand(detail, 1)?.actionItemField).toBe('switchOn');
    expect(resolveLightControlCommand(detail, 0)?.actionItemField).toBe('toggle');
    expect(resolveLightBrightnessField(detail)).toBe('brightness');
    // A field called `brightness` may be a mere reading; without the key of the control point it
    // is not written to.
    expect(resolveLightBrightnessField(withItems({ field: 'brightness' }))).toBeNull();
  });

  // Five colours make four spans of 25. A value of 10 lies 0.4 into the first, so red goes from 21
  // towards 52 and gives 33, or 21 in hex; 50 falls exactly on the third colour.
  it.each([
    [0, '#151820'],
    [10, '#21252e'],
    [50, '#6e7480'],
    [90, '#e9ebef'],
    [100, '#ffffff'],
  ])('at %s is %s', (value, color) => expect(resolveGradientColor(['#151820', '#343844', '#6E7480', '#C9CED6', '#FFFFFF'], value)).toBe(color));
});

describe('sensors', () => {
  it('name a state by their type where the point has no name', () => {
    // The first point has no name, so the smoke sensor's type supplies one, and both name and
    // value are translatable. The second brings its own words, which stay untranslated.
    const items = withItems({ value: '正常' }, { label: 'Valve', valueShow: 'Alarm' });
    expect(resolveStatusItems({ ...items, deviceTypeName: '烟雾气体传感器' }, {})).toMatchObject([
      { label: '烟雾状态', translateLabel: true, value: '正常', translateValue: true },
      { label: 'Valve', translateLabel: false, value: 'Alarm', translateValue: false },
    ]);
  });

  it('tell temperature from humidity although the ids speak of both', () => {
    // Each id begins with a prefix that holds both measures, so a plain search for "temperature"
    // or "humidity" would match all three points.
    const point = (measure: string, value: number, unit: string) => ({ configId: `temperatureHumiditySensor_${measure}_yc`, value, unit });
    // The battery comes first and has the same unit as humidity, so neither order nor unit may
    // decide.
    const info = withItems(point('battery', 81, '%'), point('humidity', 56, '%'), point('temperature', 23.5, '℃'));
    expect(resolveTemperatureHumidityScreenData(info, {})).toEqual({ temperature: '23.5℃', humidity: '56%' });
    // A value without a unit is shown bare, and a missing one becomes "--".
    expect(resolveTemperatureHumidityScreenData({ realData: { humidity: 40 } }, {})).toEqual({ temperature: '--', humidity: '40' });
  });

  // A text that does not fit the pattern of number and unit, such as "+5℃", stays whole with an
  // empty unit, and an empty text turns into "--".
  it.each([
    ['23.5℃', '23.5', '℃'],
    ['-3 ℃', '-3', '℃'],
    ['--', '--', ''],
    ['+5℃', '+5℃', ''],
    ['', '--', ''],
  ])('write "%s" as %s and "%s"', (value, numberText, unitText) => expect(splitMeasureValue(value)).toEqual({ numberText, unitText }));
});
