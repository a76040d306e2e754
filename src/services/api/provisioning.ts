import type { Loose } from '@/lib/read';
import { requestJson, type PagedData, type RequestOptions } from '../request';
import { get, post, quon, type Id } from './calls';
import deviceAddresses from './deviceAddresses.json';

/** Where a device answers while the phone is joined to its own access point; Android is told to allow plain HTTP there. */
const BREAKER = `http://${deviceAddresses.breaker}`;
const SOCKET = `http://${deviceAddresses.socket}`;

type ModelSearch = { deviceType?: string | null; deviceFactory?: string | null; deviceModelName?: string; domain: 2 | '1' };

type DeviceModelRecord = {
  id?: Id;
  deviceModel?: string;
  deviceModelName?: string;
  deviceFactory?: string;
  deviceFactoryName?: string;
  deviceType?: string;
  deviceTypeName?: string;
  frontSystemType?: string;
};

const platform = (path: string) => quon(`/quonPlatform/${path}`);
const insert = <T = unknown>(action: string, body: object, options?: RequestOptions) => post<T>(platform(`deviceInsert/${action}`), body, options);

/** The calls that bring a device into a site: to the service, and to the device itself; also those that read and delete devices. */
export const deviceNetConfigRequest = {
  configDuanluqiNet: (query: { ssid: string; wifi_password: string }, options?: RequestOptions) => requestJson(`${BREAKER}/save_all`, { ...options, query }),
  configChazuoNet: (query: { ssid: string; pass: string; host: string; port: string }, options?: RequestOptions) =>
    requestJson(`${SOCKET}/cfg_wifi_set`, { ...options, query }),

  getDeviceFactory: (body: { deviceType?: string | null; domain: 2 }) =>
    insert<{ deviceFactoryName?: string; deviceFactoryDict?: string }[]>('searchDeviceFactory', body),
  getDeviceType: (body: { deviceFactory?: string | null; domain: 2 }) =>
    insert<{ deviceTypeName?: string; deviceTypeDict?: string }[]>('searchDeviceType', body),
  getDeviceModel: (body: ModelSearch) => insert<DeviceModelRecord[]>('searchDeviceModel', body),
  checkDeviceExists: (query: { deviceSN: string; containerId?: Id }, options?: RequestOptions) =>
    get<boolean | number>(platform('deviceInsert/checkDeviceExists'), { ...options, query }),
  addDevice: (body: Loose, options?: RequestOptions) => insert<Loose>('addDevice', body, options),
  addCameraDevice: (body: Loose) => insert<Loose>('cameraBind', body),
  distributionNetworkCheck: (body: { deviceSN: string; frontSystemType?: string }, options?: RequestOptions) =>
    insert<boolean | number>('distributionNetworkCheck', body, options),
  registerShellyGateway: (body: { gatewayCode: string }) => post<Loose>('/device/iotGateway/third/register', body, { timeoutMs: 60_000 }),
  sendEmail: (body: { containerId: Id; email: string }) => insert('sendEZVIZLink', body),

  getDeviceDetail: (body: { deviceId: Id }) => post<Loose>(platform('device/getDetail'), body),
  getDeviceList: (body: { deviceId: Id; type: '' | '1' | '2' | '3' | '4'; pointName: string; pageNum: 1; pageSize: 100 }) =>
    post<PagedData<Loose>>(platform('device/pageMeasurePoints'), body),
  getRoruDeviceList: (body: { containerId: Id; roruId: Id; accessMode?: 2; initStatus?: 0 }) => post<Loose[]>(platform('device/roru/listSubDevices'), body),
  zigbeeAddDevice: (body: { containerId: Id; deviceIds: Id[] }) => post(platform('device/roru/initSubDevices'), body),
  zigbeeSwitch: (body: { containerId: Id; roruId: Id; switchStatus: 0 | 1 }) => post(platform('device/roru/switchZigbee'), body),
  deleteDevice: (query: { deviceId: Id }) => post(platform('device/quonRemove'), undefined, { query }),
};
