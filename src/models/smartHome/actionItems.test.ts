/*
 * Checks how a point record turns into shown text and how a state or a measurement is picked from
 * several sources. The functions are pure, so nothing is mocked and the cases may run in any
 * order. What matters in most inputs is the order of lists, fields and sources.
 */
import { describe, expect, it } from 'vitest';
import type { Loose } from '@/lib/read';
import { actionItemValue, findMeasureText, getActionItems, getDevicePointValue, valueWithUnit } from './actionItems';

describe('a point of a device', () => {
  // Each row runs with the "--" fallback on, so the last one yields an empty text only because its
  // `extInfo` is not the JSON of a record.
  it.each<[Loose, string]>([
    [{ configId: 'lightSmartController_switch_yx', value: 1 }, '开启'],
    [{ configId: 'smartCircuitBreaker_switchStatus_yx', value: '0' }, '分闸'],
    [{ label: 'switch', value: '2' }, '暂停'],
    [{ configId: 'smartSocket_socketStatus_yx', value: 1 }, '1'],
    [{ label: 'switch', valueShow: 'Lit', value: 1 }, 'Lit'],
    [{ valueShow: 23.5, unit: '℃' }, '23.5℃'],
    [{ valueShow: '23.5℃', unit: '℃' }, '23.5℃'],
    [{ value: 0, unit: '(m³)' }, '0(m³)'],
    [{ unit: 'W', extInfo: '{"forceKeep":true}' }, '--'],
    [{ unit: 'W', extInfo: { forceKeep: 'True' } }, '--'],
    [{ unit: 'W', extInfo: 'forceKeep' }, ''],
  ])('%j shows %j', (item, shown) => expect(actionItemValue(item, { forceKeepFallback: true })).toBe(shown));

  it('is kept without a value only where the page wants it', () => {
    expect(actionItemValue({ extInfo: '{"forceKeep":true}' })).toBe('');
    expect(valueWithUnit('', '%')).toBe('');
  });

  it('comes from the first list that holds any', () => {
    // Every `actionItem` list is tried before any `actionItemValue`, so the second source wins
    // over the first here, and its null entry is dropped.
    const [ledger, control] = [{ actionItem: [], actionItemValue: [{ field: 'a' }, { field: 'b' }] }, { actionItem: [null, { field: 'c' }] }];
    expect(getActionItems(ledger, control)).toEqual([{ field: 'c' }]);
    expect(getActionItems(ledger, { actionItem: 'x' })).toHaveLength(2);
    expect(getActionItems(undefined, {})).toEqual([]);
  });
});

describe('a state or a measurement', () => {
  const point = { configId: 'lightSmartController_switch_yx', value: '0' };

  // The asked names also choose the wording: '0' reads 分闸 once 合分闸 is among them, and 关闭 for a
  // light.
  it.each<[Loose[], string[], string]>([
    [[{ realData: { onOffStatus: 1 } }], ['switch', 'onOffStatus'], '开启'],
    [[{ actionItem: [{ field: 'level', value: 3 }, point] }], ['switch', 'onOffStatus'], '关闭'],
    [[{ power: '0' }], ['合分闸', 'power'], '分闸'],
    [[{}, { switch: 'Dimmed' }], ['switch'], 'Dimmed'],
    [[{ actionItem: [{ field: 'other', value: 1 }] }], ['switch'], ''],
  ])('%j under the names %j: %j', (sources, names, value) => expect(getDevicePointValue(sources, names)).toBe(value));

  it('is found by its field before its point, and in the first source', () => {
    // 21 wins over the point's 20 and over the second source's 22, and comes without a unit
    // because only points bring one.
    const items = { actionItem: [{ pointName: '温度', value: 20, unit: '℃' }] };
    expect(findMeasureText([{ ...items, realData: { temp: 21 } }, { temperature: 22 }], ['temperature', 'temp'], ['温度'])).toBe('21');
    expect(findMeasureText([items], ['temperature', 'temp'], ['温度'])).toBe('20℃');
  });
});
