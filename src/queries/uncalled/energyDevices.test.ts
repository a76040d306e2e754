import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { getDeviceDetailOverview, getDeviceDetailSections, getDeviceSettingDetail, getInverterAnalysis, getMeterDeviceDetailOverview } from './energyDevices';

vi.mock('expo-router', () => ({}));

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

it('asks for no analysis without a device', async () => {
  expect(await getInverterAnalysis({ homeId: 7, deviceId: null, typeKey: 'pv' })).toBeNull();
  expect(fetched).not.toHaveBeenCalled();
});
