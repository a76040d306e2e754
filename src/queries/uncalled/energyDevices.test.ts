/*
 * Checks the reads and the save for energy devices down to the request that leaves the app. Only
 * `fetch` is replaced, so each call runs through the real query, service and model code, and
 * `getBody` shows what would have been sent. The tests pin down two things: which calls must not
 * reach the service at all, and how failures and odd answers come back as plain values instead of
 * exceptions.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { buildSettingDetail, type SettingDetail } from '@/models/energyDevices/settingForm';
import {
  getDeviceDetailOverview,
  getDeviceDetailSections,
  getDeviceSettingDetail,
  getInverterAnalysis,
  getMeterDeviceDetailOverview,
  saveDeviceSetting,
} from './energyDevices';

// Vitest hoists this above the imports, so whatever they load gets the empty module in place of
// the real router.
vi.mock('expo-router', () => ({}));

const fetched = vi.fn<typeof fetch>();
/**
 * A response body can be read only once, so every call gets a new Response.
 */
const answerWith = (body: unknown, status = 200) => fetched.mockImplementation(async () => Response.json(body, { status }));
/**
 * Looks at the first request of the test; later ones don't change what it returns.
 */
const getBody = () => JSON.parse(String(fetched.mock.calls[0]![1]!.body));

beforeEach(() => {
  vi.stubGlobal('fetch', fetched);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  // Clears the recorded calls as well as the answer. Without it `getBody` would read the request
  // of an earlier test.
  fetched.mockReset();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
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
  // The form loaded 5 and now holds '5': both have the same text, so nothing is sent. Field b is
  // absent from the values and was null before, which is no change either.
  expect(await saveDeviceSetting({ detail, values: { a: '5', 'tou.start': '1' }, deviceId: '9' })).toEqual({ success: true, code: 'noop' });
  // Here a has changed, but a blank device id stops the save before the request.
  expect(await saveDeviceSetting({ detail, values: { a: '6' }, deviceId: ' ' })).toEqual({
    success: false,
    code: 'missing_device_id',
    msg: 'deviceId is required',
  });
  expect(fetched).not.toHaveBeenCalled();

  answerWith({ code: '200' });
  // '5.0' differs from 5 as text, so it goes out as typed, and b keeps its spaces while the device
  // id loses them. 'tou.start' was loaded as '1' and is absent now, so it counts as emptied and is
  // sent under its submit key.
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

// The last row fails by its HTTP status and takes its code from there; the others arrive with
// status 200 and are judged by their content. An explicit `success: false` outweighs code '200'.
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
  // The field has no stored value, so '1' is a change and the save gets as far as the request.
  const detail = buildSettingDetail({ actionItem: [{ field: 'a', paramSetting: { param: 'int' } }] }, 'form');
  answerWith(answer, status);
  expect(await saveDeviceSetting({ detail, values: { a: '1' }, deviceId: '9' })).toEqual(expected);
});

it('asks for the description of a device', async () => {
  answerWith({ code: '200', data: {} });
  const query = { deviceId: '1', homeId: '7', deviceTypeId: 'pcs', factoryType: 'f', deviceName: 'Roof' };
  // A blank `targetActionType` gives way to `settingKey`, which is trimmed.
  expect(await getDeviceSettingDetail({ ...query, targetActionType: ' ', settingKey: ' limits ' })).toMatchObject({ key: 'limits', fields: [] });
  expect(getBody()).toEqual({ containerId: '7', actionType: 'limits', factoryType: 'f', deviceType: 'pcs', deviceId: '1', level: 0 });
  // With neither of the two names there is nothing to ask for, so the count of requests stays at
  // one.
  expect(await getDeviceSettingDetail(query)).toBeNull();
  expect(fetched).toHaveBeenCalledTimes(1);
});

// Callers can't tell an empty answer from a 502 here: both give the same result.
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

it('asks for no analysis without a device', async () => {
  expect(await getInverterAnalysis({ homeId: 7, deviceId: null, typeKey: 'pv' })).toBeNull();
  expect(fetched).not.toHaveBeenCalled();
});
