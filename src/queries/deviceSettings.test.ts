/*
 * Tests saving a device's settings down to the HTTP request, with only `fetch` replaced. The first
 * test compares form values with the stored ones and looks at the body that is sent; the second
 * turns answers of many shapes into a result. In these cases failures come back as `success:
 * false` with a code and are not thrown.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { buildSettingDetail, type SettingDetail } from '@/models/energyDevices/settingForm';
import { saveDeviceSetting } from './deviceSettings';

vi.mock('expo-router', () => ({}));

const fetched = vi.fn<typeof fetch>();
/**
 * Builds a new response for each call, because a response body can be read only once.
 */
const answerWith = (body: unknown, status = 200) => fetched.mockImplementation(async () => Response.json(body, { status }));
/**
 * Reads the first call only, which is why the mock is reset after each test.
 */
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
  // Values are compared as text, so a stored 5 equals '5', and nothing is sent when all agree.
  expect(await saveDeviceSetting({ detail, values: { a: '5', 'tou.start': '1' }, deviceId: '9' })).toEqual({ success: true, code: 'noop' });
  // An id of blanks counts as missing, even though there is a change to send.
  expect(await saveDeviceSetting({ detail, values: { a: '6' }, deviceId: ' ' })).toEqual({
    success: false,
    code: 'missing_device_id',
    msg: 'deviceId is required',
  });
  expect(fetched).not.toHaveBeenCalled();

  answerWith({ code: '200' });
  // '5.0' differs from 5 as text and is sent as typed. `tou.start` isn't among the values, so its
  // stored '1' gives way to an empty string. The id is trimmed but values aren't, and the empty
  // serial number is left out.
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

// A `success` of false outweighs a code of '200'. Without a code in the body, the result takes
// 'ok', 'failed' or the HTTP status.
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
  // The field has no stored value, so '1' counts as a change and the request really goes out.
  const detail = buildSettingDetail({ actionItem: [{ field: 'a', paramSetting: { param: 'int' } }] }, 'form');
  answerWith(answer, status);
  expect(await saveDeviceSetting({ detail, values: { a: '1' }, deviceId: '9' })).toEqual(expected);
});
