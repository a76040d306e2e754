import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { setUserApiBaseUrl } from '../serverArea';
import * as api from '.';
import { panelResponseData, getPanelBillHistory, getPanelIndicators } from './smartPanel';
import { deviceNetConfigRequest as provisioning } from './provisioning';
import { checkContainerControlPassword, controlSmartHomeDevice, isContainerControlPasswordSet, pageDeviceControlHistory, saveRoomSort } from './smartHome';

type Recorded = { line: string; type?: string; body: string };

let recorded: Recorded[] = [];
let answer = '{"code":"200","data":null}';

const server = createServer((request, response) => {
  let body = '';
  request.on('data', (chunk) => (body += chunk));
  request.on('end', () => {
    recorded.push({ line: `${request.method} ${request.url}`, type: request.headers['content-type'], body });
    response.setHeader('content-type', 'application/json').end(answer);
  });
});

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  await setUserApiBaseUrl(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
});
afterAll(() => void server.close());
beforeEach(() => {
  recorded = [];
  answer = '{"code":"200","data":null}';
});

const JSON_TYPE = 'application/json';
const FORM_TYPE = 'application/x-www-form-urlencoded';

type Case = [call: () => Promise<unknown>, line: string, body?: unknown, type?: string];

const cases: Case[] = [
  [() => api.getHomeRunStatus('7&x=1'), 'GET /quon/v1/overview/getHomeRunStatus?homeId=7%26x%3D1'],
  [() => api.getHomeElePrice(7), 'GET /quon/v1/overview/getHomeFixElePrice?homeId=7'],
  [() => api.getHomeElectricityOverview(7), 'GET /quon/v1/statistics/getHomeElectricityOverview?homeId=7'],
  [() => api.getFrontSystemTypeV1({ homeId: 7 }), 'POST /quon/v1/container/getFrontSystemType?homeId=7'],
  [() => api.searchAppContainerList({ status: '' }), 'POST /quon/v1/container/page', {}],
  [() => api.searchAppContainerList({ pageNum: 1, pageSize: 20, status: '2' }), 'POST /quon/v1/container/page', { pageNum: 1, pageSize: 20, status: '2' }],
  [() => api.deleteContainer(7), 'POST /quon/quonPlatform/overview/deleteContainer?containerId=7'],
  [() => api.getContainerTimeZone(7), 'GET /quon/v1/container/getTimeZone?homeId=7'],
  [() => api.sendEmailCode('a@b.cd'), 'POST /quonAdmin/v1/admin/emailCaptcha', 'a@b.cd', 'text/plain;charset=utf-8'],
  [() => api.deleteAccount(42), 'POST /quonAdmin/v1/user/delete/42', 42],
  [() => api.engLogin({ loginCode: 'a', password: 'b', type: 1 }), 'POST /ssoService/login/login', { loginCode: 'a', password: 'b', type: 1 }],
  [
    () => api.setControlPassword({ publicKey: 'k', password: 'p', containerId: 7, emailOrPhone: 'e', code: '', codeType: 0 }),
    'POST /quon/v1/container/setContainerControlPassword',
    { publicKey: 'k', password: 'p', containerId: 7, emailOrPhone: 'e', codeType: 0 },
  ],
  [() => api.searchCountry(''), 'POST /quon/v1/geo/searchCountry', { countryName: '' }],
  [() => api.getUnReadCount({ memberId: 1 }), 'POST /quonMsg/v1/msgInfo/getUnReadCount', { memberId: 1 }],
  [() => api.searchPushMsgConfig('../9'), 'GET /quon/v1/pushMsgConfig/searchPushMsgConfig/..%2F9'],
  [() => api.getAlarmMsg({ alarmId: 5 }), 'POST /quon/v1/msg/getAlarmMsg?alarmId=5'],
  [
    () => api.listAlarmMsg({ pageNum: 1, pageSize: 20, homeId: 7, alarmLevel: undefined, alarmStatus: null }),
    'POST /quon/v1/msg/listAlarmMsg',
    { pageNum: 1, pageSize: 20, homeId: 7, alarmStatus: null },
  ],
  [() => api.getFireOverview('a b'), 'GET /quon/v2/fire/overview?homeId=a%20b'],
  [() => api.getEcologyDeviceCount(), 'POST /quon/v1/ecology/count', undefined, FORM_TYPE],
  [
    () => api.listEnergyBar('grid', { homeId: 7, startTime: 1, endTime: 2, timeRangeType: 1 }),
    'POST /quon/v1/statistics/listGridEleBar',
    { homeId: 7, startTime: 1, endTime: 2, timeRangeType: 1 },
  ],
  [() => api.getEnergyLoadMonitor(7, 3), 'GET /quon/v2/energy/load/monitor?homeId=7&periodType=3'],
  [() => api.getEnergyLoadGroup(7), 'POST /quon/v2/energy/load/group?homeId=7&includeRealtime=true'],
  [
    () => api.setChargingPileCurrent({ deviceId: 1, containerId: 7, currentLimit: 16 }),
    'POST /quon/v1/actionType/param/set',
    {
      deviceId: 1,
      containerId: 7,
      keyValueList: [
        { key: '_action', value: 'SetChargingProfile' },
        { key: 'chargingRateUnit', value: 'A' },
        { key: 'currentA', value: 16 },
        { key: 'purpose', value: 'ChargePointMaxProfile' },
      ],
    },
  ],
  [
    () => getPanelBillHistory({ homeId: 7, deviceId: 1, pageNum: 2, pageSize: 10 }),
    'POST /quon/v2/smartPanel/pageBillsRecord',
    { homeId: 7, deviceId: 1, pageNum: 2, pageSize: 1 },
  ],
  [() => getPanelIndicators({ homeId: 7, deviceId: 1 }), 'POST /quon/v2/smartPanel/getIndicators', { homeId: 7, deviceId: 1 }],
  [() => isContainerControlPasswordSet(7), 'POST /quon/v1/container/isContainerControlPasswordSet?containerId=7', undefined, FORM_TYPE],
  [
    () => checkContainerControlPassword({ containerId: 7, publicKey: 'k', password: '04ab' }),
    'POST /quon/v1/container/checkContainerControlPassword',
    { containerId: 7, publicKey: 'k', password: '04ab' },
  ],
  [
    () => controlSmartHomeDevice({ homeId: 7, deviceId: 1, actionItemField: 'switchOn', value: 1 }),
    'POST /quon/v1/device/control',
    { homeId: 7, deviceId: 1, actionItemField: 'switchOn', value: 1 },
  ],
  [() => pageDeviceControlHistory({ homeId: 7, deviceId: 1, pageNum: 1, pageSize: 10 }), 'GET /quon/v1/device/control/pageHis?homeId=7&deviceId=1&pageNum=1&pageSize=10'],
  [() => saveRoomSort({ homeId: 7, roomIds: [2, 1] }), 'POST /quon/v1/homeRoom/batchSortRooms', { homeId: 7, roomIds: [2, 1] }],
  [() => provisioning.registerShellyGateway({ gatewayCode: 'x' }), 'POST /device/iotGateway/third/register', { gatewayCode: 'x' }],
  [() => provisioning.deleteDevice({ deviceId: 9 }), 'POST /quon/quonPlatform/device/quonRemove?deviceId=9'],
];

it.each(cases)('%s goes out as %s', async (call, line, body, type = body === undefined ? undefined : JSON_TYPE) => {
  await call();
  const expected = body === undefined ? '' : typeof body === 'string' ? body : JSON.stringify(body);
  expect(recorded).toEqual([{ line, type, body: expected }]);
});

it('judges the answers of the smart panel', () => {
  expect(panelResponseData({ code: '200', data: null })).toBeNull();
  expect(panelResponseData({ data: 5 })).toBe(5);
  expect(() => panelResponseData({ code: '200' })).toThrow('Missing response data');
  expect(() => panelResponseData({ success: false, code: '200', msg: 'x', data: 1 })).toThrow('x');
});

it('counts the ecology devices only from a number', async () => {
  answer = '{"code":"200","data":{"deviceTotal":"5"}}';
  expect(await api.getEcologyDeviceCount()).toBe(0);
  answer = '{"success":false,"msg":""}';
  await expect(api.getEcologyDeviceCount()).rejects.toThrow('Request failed');
});
