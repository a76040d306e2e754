import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { getDeviceDetailOverview } from './deviceDetail';
import { getDeviceDetailSections } from './deviceSections';
import { getMeterDeviceDetailOverview } from './meterBranches';
import { saveDeviceSetting } from './saveSettings';
import { buildSettingDetail, getDeviceSettingDetail, type SettingDetail } from './settingForm';

const fetched = vi.fn<typeof fetch>();
const answerWith = (body: unknown, status = 200) => fetched.mockImplementation(async () => Response.json(body, { status }));
const getBody = () => JSON.parse(String(fetched.mock.calls[0]![1]!.body));

beforeEach(() => {
  vi.stubGlobal('fetch', fetched);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  fetched.mockReset();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const fields = (...actionItem: object[]) => buildSettingDetail({ actionItem }, 'form').fields;

it('reads a number from wherever its attributes lie', () => {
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
  expect(choices({ enumObjectList: [] })).toMatchObject({ options: [] });
  expect(choices({ enumObjectList: [{ ctrlShow: 'On', ctrlValue: 1 }, { ctrlShow: 'Off' }] })).toMatchObject({ options: [{ label: 'On', value: 1 }] });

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

it('sends only what changed, under the names of the service', async () => {
  const leaf = { label: '', unit: '', precision: null, min: null, max: null, type: 'number' } as const;
  const detail: SettingDetail = {
    key: 'form',
    title: 'form',
    communicationStatus: 1,
    fields: [
      { ...leaf, key: 'a', submitKey: 'a', rawType: 'int', value: 5 },
      { ...leaf, key: 'b', submitKey: 'b', rawType: '', value: null },
      { key: 'tou', label: '', type: 'group', value: null, children: [{ ...leaf, key: 'tou.start', submitKey: 'start', rawType: 'int', value: '1' }] },
    ],
  };
  expect(await saveDeviceSetting({ detail, values: { a: '5', 'tou.start': '1' }, deviceId: '9' })).toEqual({ success: true, code: 'noop' });
  expect(await saveDeviceSetting({ detail, values: { a: '6' }, deviceId: ' ' })).toEqual({
    success: false,
    code: 'missing_device_id',
    msg: 'deviceId is required',
  });
  expect(fetched).not.toHaveBeenCalled();

  answerWith({ code: '200' });
  await saveDeviceSetting({ detail, values: { a: '5.0', b: ' 1 ' }, deviceId: ' 9 ', deviceSN: '' });
  expect(getBody()).toEqual({
    deviceId: '9',
    keyValueList: [
      { key: 'a', value: '5.0', valueType: 'int' },
      { key: 'b', value: ' 1 ' },
      { key: 'start', value: '', valueType: 'int' },
    ],
  });
});

it.each<[unknown, number, object]>([
  ['<html>Sign in to this Wi-Fi</html>', 200, { success: false, code: 'failed' }],
  [null, 200, { success: false, code: 'failed' }],
  [{ code: '200' }, 200, { success: true, code: '200' }],
  [{}, 200, { success: true, code: 'ok' }],
  [{ success: false }, 200, { success: false, code: 'failed' }],
  [{ success: false, code: '200' }, 200, { success: false, code: '200' }],
  [{ code: '500', msg: 'busy' }, 200, { success: false, code: '500', msg: 'busy' }],
  [{ msg: 'gateway' }, 502, { success: false, code: '502', msg: 'gateway' }],
])('reports the answer %o with status %i', async (answer, status, expected) => {
  const detail = buildSettingDetail({ actionItem: [{ field: 'a', paramSetting: { param: 'int' } }] }, 'form');
  answerWith(answer, status);
  expect(await saveDeviceSetting({ detail, values: { a: '1' }, deviceId: '9' })).toEqual(expected);
});

it('asks for the description of a device', async () => {
  answerWith({ code: '200', data: {} });
  const query = { deviceId: '1', homeId: '7', deviceTypeId: 'pcs', factoryType: 'f', deviceName: 'Roof' };
  expect(await getDeviceSettingDetail({ ...query, targetActionType: ' ', settingKey: ' limits ' })).toMatchObject({ key: 'limits', fields: [] });
  expect(getBody()).toEqual({ containerId: '7', actionType: 'limits', factoryType: 'f', deviceType: 'pcs', deviceId: '1', level: 0 });
  expect(await getDeviceSettingDetail(query)).toBeNull();
  expect(fetched).toHaveBeenCalledTimes(1);
});

it('gives nothing when the service fails or has nothing', async () => {
  answerWith({ code: '200', data: null });
  expect([await getDeviceDetailOverview({}), await getMeterDeviceDetailOverview({})]).toEqual([null, { detail: null, branches: [] }]);
  answerWith({}, 502);
  expect([await getDeviceDetailOverview({}), await getDeviceDetailSections({}), await getMeterDeviceDetailOverview({})]).toEqual([
    null,
    null,
    { detail: null, branches: [] },
  ]);
});
