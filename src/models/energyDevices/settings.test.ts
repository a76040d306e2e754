/*
 * Checks how a tree of the service's settings becomes form fields. The cases cover where a
 * setting's attributes may lie, how choices and grouped members are read, and which setting stays
 * when two share a key.
 */
import { expect, it } from 'vitest';
import { buildSettingDetail } from './settingForm';

/**
 * Puts the items in a root node without children, so these cases exercise the reading of items
 * apart from the walk down the tree.
 */
const fields = (...actionItem: object[]) => buildSettingDetail({ actionItem }, 'form').fields;

it('reads a number from wherever its attributes lie', () => {
  // The value 5 loses to the item's own 20, while the unit comes from the item because none is
  // given here. The text '90' must come through unconverted.
  const attributes = { paramAttr: 'soc_min', paramAttrType: 'INT', value: 5, min: 10, max: '90' };
  const expected = {
    key: 'soc_min',
    submitKey: 'soc_min',
    label: 'Minimum SOC',
    type: 'number',
    rawType: 'int',
    value: 20,
    unit: '%',
    precision: null,
    min: 10,
    max: '90',
  };
  const item = { label: 'Minimum SOC', value: 20, unit: '%' };
  expect(fields({ ...item, paramSetting: attributes })).toEqual([expected]);
  expect(fields({ ...item, extInfo: JSON.stringify(attributes) })).toEqual([expected]);
  // The '-' is not a record, so the search moves on to the paramSetting inside extInfo. Its
  // members are spread over the outer ones, which is why 'soc_min' replaces 'other'.
  expect(fields({ ...item, paramSetting: '-', extInfo: JSON.stringify({ paramAttr: 'other', paramSetting: attributes }) })).toEqual([expected]);
});

it('reads choices, and a group of members', () => {
  const choices = (item: object) => fields({ field: 'mode', extInfo: '{"param":"enum","enumList":[1,null,"2"]}', ...item })[0];
  expect(choices({})).toMatchObject({
    type: 'enum',
    value: null,
    options: [
      { label: '1', value: 1 },
      { label: '2', value: '2' },
    ],
  });
  // An empty enumObjectList is still an array, so it wins over enumList and leaves no choices.
  expect(choices({ enumObjectList: [] })).toMatchObject({ options: [] });
  expect(choices({ enumObjectList: [{ ctrlShow: 'On', ctrlValue: 1 }, { ctrlShow: 'Off' }] })).toMatchObject({ options: [{ label: 'On', value: 1 }] });

  // The null member is dropped before numbering, so the nameless 'End' gets index 1 and the key
  // 'tou.1'.
  const keyMetaList = [{ key: 'start', keyName: 'Start', valueType: 'int' }, null, { keyName: 'End' }];
  expect(fields({ field: 'tou', paramSetting: { param: 'KeyValueList', keyMetaList } })).toMatchObject([
    {
      key: 'tou',
      type: 'group',
      children: [
        { key: 'tou.start', submitKey: 'start', label: 'Start', rawType: 'int', type: 'number' },
        { key: 'tou.1', submitKey: '1', label: 'End', rawType: '', type: 'number' },
      ],
    },
  ]);
});

it('takes each setting once, from the top of the tree', () => {
  const setting = (paramAttr: string | number, label: string) => ({ label, paramSetting: { paramAttr, param: 'int' } });
  // The number 5 and the text '5' give the same key, and the root is read before its children, so
  // 'root' stays. The 'plain' item has no type and yields no field.
  const root = {
    actionName: null,
    deviceInfo: { communicationStatus: 1 },
    actionItem: [setting(5, 'root'), { label: 'plain' }],
    actionChildList: [{ actionItem: [setting('5', 'child'), setting('6', 'child')] }],
  };
  expect(buildSettingDetail(root, 'form')).toMatchObject({
    title: 'form',
    communicationStatus: 1,
    fields: [
      { key: '5', label: 'root' },
      { key: '6', label: 'child' },
    ],
  });
});
