/*
 * Checks what the API functions put on the wire by letting them send real HTTP requests to a local
 * server that records them. Tables pair a function with the method, address, content type and body
 * it should produce, and it.each turns their rows into tests. The recorded requests and the canned
 * answer are shared by the whole module and reset before each test, so the tests must run one
 * after another. Requests to a device on its own network never reach this server: there the fetch
 * function is replaced and its arguments are examined. The last tests look at how answers are
 * judged instead of what is sent.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import * as deviceNetwork from '@/platform/deviceNetwork';
import { ServiceRefusal } from '../answers';
import { setUserApiBaseUrl } from '../serverArea';
import { deviceNetConfigRequest as provisioning } from './provisioning';
import * as siteDeviceMonitor from './siteDeviceMonitor';
import * as smartHome from './smartHome';
import * as smartPanel from './panel';
import * as api from './uncalled';
import * as uncalledProvisioning from './uncalled/provisioning';
import * as uncalledSmartHome from './uncalled/smartHome';

// With spy set, the module keeps its real behaviour but its exports become spies, so a test can
// swap the implementation of one function. Vitest hoists this call above the imports, which is why
// the provisioning module under test also receives the spied exports.
vi.mock('@/platform/deviceNetwork', { spy: true });

/**
 * Loose on purpose: the tables look functions up by name and hand them arguments that need not fit
 * their declared types. The price is that the compiler no longer checks names or arguments, so a
 * misspelt name shows up only when its test runs and tries to call undefined.
 */
type Call = (...given: unknown[]) => Promise<unknown>;
/**
 * The type is optional because a request without a content-type header has none to record; toEqual
 * treats a missing field and an undefined one alike.
 */
type Recorded = { line: string; type?: string; body: string };

/**
 * In a spread the later module wins when two export the same name, so the order decides which
 * function a table row tests. The double cast through unknown drops the precise signatures.
 */
const calls = { ...api, ...siteDeviceMonitor, ...smartHome, ...uncalledSmartHome, ...smartPanel } as unknown as Record<string, Call>;
/**
 * Kept apart from the other calls because names such as addDevice and editDeviceName occur in both
 * sets; in one merged record one would hide the other and go untested.
 */
const provisioningCalls = { ...provisioning, ...uncalledProvisioning } as unknown as Record<string, Call>;

/**
 * Tests compare this whole array and not just its first entry where they can, so a call that sends
 * nothing, or sends twice, fails as well.
 */
let recorded: Recorded[] = [];
/**
 * The default is a plain success without data, enough for a call to resolve when only its request
 * matters. A test that cares about the answer assigns another text before it calls.
 */
let answer = '{"code":"200","data":null}';

/**
 * The request is recorded once its body has arrived in full and before the reply goes out. A call
 * that has resolved has therefore already left its entry, and tests can read the array right after
 * awaiting it without a further wait.
 */
const server = createServer((request, response) => {
  let body = '';
  request.on('data', (chunk) => (body += chunk));
  request.on('end', () => {
    // Node gives the url as it was sent, path and query still percent-encoded, so the tables can
    // check the escaping itself: an id of 'a b' has to show up as a%20b.
    recorded.push({ line: `${request.method} ${request.url}`, type: request.headers['content-type'], body });
    // The answer is read at the moment of replying, which lets one test change it between two
    // calls.
    response.setHeader('content-type', 'application/json').end(answer);
  });
});

beforeAll(async () => {
  // Port 0 asks the system for a free port, so parallel runs do not collide. The promise resolves
  // in the listening callback, because the port is not known before that.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  // Has to follow the listen step, since it needs the port, and to finish before the first test,
  // since paths in the tables are relative to this base. The cast is needed because address() may
  // also return a string or null.
  await setUserApiBaseUrl(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
});
// The void drops the server that close() returns, so the hook hands nothing back to Vitest; it
// does not wait for the closing to finish.
afterAll(() => void server.close());
// Without this reset the requests of one test would appear in the exact comparison of the next,
// and an answer set by one test would be served to another.
beforeEach(() => {
  recorded = [];
  answer = '{"code":"200","data":null}';
});

const JSON_TYPE = 'application/json';
/**
 * Expected even where the body is empty: the ecology count and the check for a container password
 * carry this header although they send no form fields.
 */
const FORM_TYPE = 'application/x-www-form-urlencoded';

/** Calls that post the record they are given, unchanged. */
const posts = {
  versionCheck: '/quon/v1/common/versionCheck',
  setHomeElePrice: '/quon/v1/overview/setHomeFixElePrice',
  listModeV2: '/quon/v2/strategy/listMode',
  listStrategyV2: '/quon/v2/strategy/listStrategy',
  saveStrategyV2: '/quon/v2/strategy/save',
  removeScheduleParamV2: '/quon/v2/strategy/removeScheduleParam',
  editStrategyParamV2: '/quon/v2/strategy/editStrategyParam',
  switchStrategyV2: '/quon/v2/strategy/switchStrategy',
  getCurrStrategyV2: '/quon/v2/strategy/getCurrStrategy',
  listStrategyScheduleV2: '/quon/v2/strategy/listStrategySchedule',
  switchStrategyScheduleV2: '/quon/v2/strategy/switchStrategySchedule',
  getModeDefaultParamV2: '/quon/v2/strategy/getModeDefaultParam',
  resetModeDefaultParamV2: '/quon/v2/strategy/resetModeDefaultParam',
  cameraBind: '/quon/v1/device/cameraBind',
  updateYsCameraName: '/quon/v1/device/updateYsCameraName',
  updateYsCameraPassword: '/quon/v1/device/updateYsCameraPassword',
  getCameraList: '/quon/v1/device/getCameraList',
  bindCameraFile: '/quon/v1/device/bindCameraFile',
  getCameraDetail: '/quon/v1/device/getCameraDetail',
  listBrief: '/quon/v1/device/listBrief',
  getListBrief: '/quon/v1/device/listBrief',
  getDeviceActionTree: '/quon/v1/actionType/tree',
  setDeviceParams: '/quon/v1/actionType/param/set',
  searchChargingAnalysisStat: '/quon/v1/charging/analysis/stat',
  searchChargingAnalysisChart: '/quon/v1/charging/analysis/chart',
  searchChargingAnalysisDetail: '/quon/v1/charging/analysis/detail',
  countChargingPileUnreadMessages: '/quon/v1/msg/countUnreadMsg',
  getLatestChargingPileAlarm: '/quon/v1/msg/getLatestAlarm',
  addContainer: '/quon/quonPlatform/overview/addContainer',
  editContainer: '/quon/quonPlatform/overview/editContainer',
  addDevice: '/quon/quonPlatform/deviceInsert/addDevice',
  createFamily: '/quon/v1/family/createFamily',
  editFamily: '/quon/v1/family/editFamily',
  searchFamilyInfos: '/quon/v1/family/searchFamilyInfos',
  removeFamily: '/quon/v1/family/removeFamily',
  exitFamily: '/quon/v1/family/exitFamily',
  managerFamilyMember: '/quon/v1/family/managerFamilyMember',
  saveFamilyJoinApplication: '/quon/v1/familyJoinApplication/saveFamilyJoinApplication',
  joinFamilyApplyReview: '/quon/v1/family/joinFamilyApplyReview',
  getFamilyJoinApplicationMsgs: '/quon/v1/familyJoinApplication/getFamilyJoinApplicationMsgs',
  login: '/quonAdmin/v1/admin/loginV2',
  updateDevicePushToken: '/quonAdmin/v1/admin/updateDevicePushToken',
  engLogin: '/ssoService/login/login',
  validateLogin: '/quonAdmin/v1/admin/validateLogin',
  getPublicKey: '/quonAdmin/v1/admin/publicKey',
  editUser: '/quonAdmin/v1/user/edit',
  resetPassword: '/quonAdmin/v1/user/resetPassword',
  sendPhoneCode: '/quonAdmin/v1/admin/phoneCaptcha',
  registerUser: '/quonAdmin/v2/user/register',
  checkControlPassword: '/quonAdmin/v1/user/checkControlPassword',
  changePassword: '/admin/user/changePassword',
  saveFeedbackInfo: '/quon/v1/feebackInfo/saveFeedbackInfo',
  searchGeoState: '/quon/v1/geo/searchGeoState',
  searchGeoCity: '/quon/v1/geo/searchGeoCity',
  getAppResourceUrl: '/quon/v1/userservice/getResUrl',
  readAppPushMsg: '/quonMsg/v1/msgInfo/readAppPushMsg',
  getUnReadCount: '/quonMsg/v1/msgInfo/getUnReadCount',
  listSystemMsg: '/quon/v1/msg/listSystemMsg',
  deleteMessage: '/quonMsg/v1/msgInfo/deleteMsgSubInfo',
  markAllMessagesReadByCategory: '/quonMsg/v1/msgInfo/readAllMsg',
  listServiceMsg: '/quon/v1/msg/listMsg',
  editPushMsgSubConfig: '/quon/v1/pushMsgConfig/editPushMsgSubConfig',
  managerPushMsgConfig: '/quon/v1/pushMsgConfig/managerPushMsgConfig',
  listAlarmMsg: '/quon/v1/msg/listAlarmMsg',
  confirmAlarm: '/quon/v1/msg/confirmAlarm',
  confirmAllAlarm: '/quon/v1/msg/confirmAllAlarm',
  getSceneDefenseStatus: '/quon/v1/scene/manage/defenseStatus',
  listFireDevices: '/quon/v2/fire/device/list',
  listAlarmPage: '/quon/v2/alarm/page',
  listDoorWindowMonitor: '/quon/v1/device/doorWindow/monitor',
  listScenes: '/quon/v1/scene/manage/list',
  addScene: '/quon/v1/scene/manage/add',
  getSceneDetail: '/quon/v1/scene/manage/detail',
  editScene: '/quon/v1/scene/manage/edit',
  deleteScene: '/quon/v1/scene/manage/deleteScene',
  executeScene: '/quon/v1/scene/manage/execute',
  listSceneItemControls: '/quon/v1/scene/item/deviceControls',
  listSupportedDeviceTypes: '/quon/v1/scene/item/deviceTypes',
  listSceneDevices: '/quon/v1/scene/item/devices',
  queryLatestLog: '/quon/v1/scene/log/latest',
  listExecuteLogs: '/quon/v1/scene/log/list',
  listExecuteLogDetails: '/quon/v1/scene/log/detail',
  clearExecuteLog: '/quon/v1/scene/manage/clearExecuteLog',
  listStorageEleTimeMap: '/quon/v1/statistics/listStorageEleTimeMap',
  listElectricityFlow: '/quon/v1/statistics/listElectricityFlow',
  listRevenueBar: '/quon/v1/statistics/listRevenueBar',
  listStorageSocPowerCurve: '/quon/v1/statistics/listStorageSocPowerCurve',
  searchMeterPower: '/quon/v1/device/searchMeterPower',
  getGenerationStats: '/quon/v2/statistics/generationStats',
  switchEnergyOverviewBreaker: '/quon/v1/device/breaker/switch',
  searchSiteDeviceMonitor: '/quon/v1/device/searchSiteDeviceMonitor',
  getChargingStatus: '/quon/v1/charging/monitor/status',
  controlCharging: '/quon/v1/charging/monitor/control',
  getChargingPileCurrent: '/quon/v1/charging/monitor/chargeCurrent',
  getChargingScheduleInfo: '/quon/v1/charging/monitor/chargePileInfo',
  pageChargingRecords: '/quon/v1/charging/record/page',
  listChargingSchedules: '/quon/v1/charging/schedule/list',
  addChargingSchedule: '/quon/v1/charging/schedule/add',
  modifyChargingSchedule: '/quon/v1/charging/schedule/modify',
  deleteChargingSchedule: '/quon/v1/charging/schedule/delete',
  switchChargingSchedule: '/quon/v1/charging/schedule/switch',
  getPanelIndicators: '/quon/v2/smartPanel/getIndicators',
  getPanelPorts: '/quon/v2/smartPanel/listDeviceEnergyFlow',
  getPanelContacts: '/quon/v2/smartPanel/listContactorMonitoring',
  getPanelLatestSwitch: '/quon/v2/smartPanel/getLatestStrategyChanges',
  getPanelStrategies: '/quon/v2/smartPanel/listStrategies',
  switchPanelStrategy: '/quon/v2/smartPanel/switchStrategy',
  getPanelSwitchHistory: '/quon/v2/smartPanel/pageStrategySwitchRecords',
  getPanelBill: '/quon/v2/smartPanel/getCurrentMonthBill',
  getPanelBackup: '/quon/v2/smartPanel/getCurrentMonthBackupELe',
  getSmartPanelRuntime: '/quon/v1/smartPanel/roru/monitor',
  listSmartPanelDi: '/quon/v1/smartPanel/roru/listDIMonitor',
  searchRooms: '/quon/v1/homeRoom/searchRooms',
  searchRoomDevices: '/quon/v1/homeRoom/searchRoomDevices',
  siteDeviceMonitorFlat: '/quon/v1/device/siteDeviceMonitorFlat',
  listDeviceStatusStatistics: '/quon/v1/homeRoom/listDeviceStatusStatistics',
  getDevDetail: '/quon/v1/actionType/tree',
  listActionTypeConfigs: '/quon/v1/actionType/config/list',
  listDevicePointHisCurve: '/quon/v1/device/devicePoint/listHisCurve',
  pageDevicePointHisRecord: '/quon/v1/device/devicePoint/pageHisRecord',
  listDevicePointHisRecord: '/quon/v1/device/devicePoint/listHisRecord',
  editDeviceName: '/quon/quonPlatform/overview/editDeviceName',
  saveRoom: '/quon/v1/homeRoom/saveRoom',
  updateRoom: '/quon/v1/homeRoom/updateRoom',
  removeRoom: '/quon/v1/homeRoom/removeRoom',
  saveRoomSort: '/quon/v1/homeRoom/batchSortRooms',
  saveRoomDevice: '/quon/v1/homeRoom/saveRoomDevice',
  removeRoomDevice: '/quon/v1/homeRoom/removeRoomDevice',
  checkContainerControlPassword: '/quon/v1/container/checkContainerControlPassword',
};

/**
 * These rows are looked up among the provisioning calls and go through the same check as the table
 * before them. A name may repeat one from that table, as addDevice does, even with the same path,
 * because it stands for a different function.
 */
const provisioningPosts = {
  getDeviceFactory: '/quon/quonPlatform/deviceInsert/searchDeviceFactory',
  getDeviceType: '/quon/quonPlatform/deviceInsert/searchDeviceType',
  getDeviceModel: '/quon/quonPlatform/deviceInsert/searchDeviceModel',
  addDevice: '/quon/quonPlatform/deviceInsert/addDevice',
  addCameraDevice: '/quon/quonPlatform/deviceInsert/cameraBind',
  distributionNetworkCheck: '/quon/quonPlatform/deviceInsert/distributionNetworkCheck',
  registerShellyGateway: '/device/iotGateway/third/register',
  getShellyMqttConfig: '/quon/quonPlatform/deviceInsert/shelly/mqttConfig',
  sendEmail: '/quon/quonPlatform/deviceInsert/sendEZVIZLink',
  getDeviceDetail: '/quon/quonPlatform/device/getDetail',
  getDeviceList: '/quon/quonPlatform/device/pageMeasurePoints',
  getRoruDeviceList: '/quon/quonPlatform/device/roru/listSubDevices',
  zigbeeAddDevice: '/quon/quonPlatform/device/roru/initSubDevices',
  zigbeeSwitch: '/quon/quonPlatform/device/roru/switchZigbee',
  editDeviceName: '/quon/quonPlatform/overview/editDeviceName',
};

// Both tables become rows of name, path and function. The lookup happens while the tests are
// collected, and the prefix in the second set keeps the titles of equally named calls apart. The
// title uses only the first two values of a row.
it.each([
  ...Object.entries(posts).map(([name, path]) => [name, path, calls[name]!] as const),
  ...Object.entries(provisioningPosts).map(([name, path]) => [`provisioning ${name}`, path, provisioningCalls[name]!] as const),
])('%s posts to %s', async (_name, path, call) => {
  // The record fits none of the real parameter types, which is the point: these functions must
  // pass on what they get without picking fields. The null is there to show that empty values are
  // not stripped, so the body has to read {"homeId":7,"empty":null}.
  const body = { homeId: 7, empty: null };
  await call(body);
  // The body is compared as text, so key order counts too. The line is compared whole, so a query
  // string added to one of these paths would fail.
  expect(recorded).toEqual([{ line: `POST ${path}`, type: JSON_TYPE, body: JSON.stringify(body) }]);
});

/** Calls whose arguments, if any, travel in the address. */
const addressed: [name: string, line: string, ...given: unknown[]][] = [
  ['statusCheck', 'GET /quon/v1/common/statusCheck'],
  ['listDomain', 'GET /quon/v1/common/listDomain'],
  ['listCurrencyCode', 'GET /quon/v1/common/listCurrencyCode'],
  ['getClimate', 'GET /quon/v1/home/getClimate?homeId=7', 7],
  ['getHomeRunStatus', 'GET /quon/v1/overview/getHomeRunStatus?homeId=7%26x%3D1', '7&x=1'],
  ['getHomeSecurityStatus', 'GET /quon/v1/overview/getHomeSecurityStatus?homeId=7', 7],
  ['getHomeStatistics', 'GET /quon/v1/overview/getHomeStatistics?homeId=7', 7],
  ['getHomeElePrice', 'GET /quon/v1/overview/getHomeFixElePrice?homeId=7', 7],
  ['listHomeSoc', 'GET /quon/v1/overview/listHomeSoc?homeId=7', 7],
  ['getHomeElectricityOverview', 'GET /quon/v1/statistics/getHomeElectricityOverview?homeId=7', 7],
  ['getFrontSystemTypeV1', 'POST /quon/v1/container/getFrontSystemType?homeId=7', { homeId: 7 }],
  ['getEnergySceneMonitoring', 'GET /quon/v1/device/overview/getEnergySceneMonitoring/..%2F7', '../7'],
  ['getYsToken', 'POST /quon/v1/device/getYsToken'],
  ['getYsAppKey', 'GET /quon/v1/device/getAppKey'],
  ['listDeviceTypeDropDown', 'POST /quon/v1/msg/listDeviceTypeDropDown'],
  ['initPlay', 'GET /quon/v1/liveStream/initPlay?cameraId=1&homeId=7', 1, 7],
  ['stopPlay', 'GET /quon/v1/liveStream/stopPlay?cameraId=1&homeId=7', 1, 7],
  ['getContainerStatistics', 'POST /quon/v1/container/getStatistics'],
  ['getContainerTimeZone', 'GET /quon/v1/container/getTimeZone?homeId=7', 7],
  ['listTimeZoneByCountry', 'GET /quon/v1/geo/listTimeZoneByCountry?countryCode=AU', 'AU'],
  ['deleteContainer', 'POST /quon/quonPlatform/overview/deleteContainer?containerId=7', 7],
  ['getDeviceAddCache', 'GET /quon/quonPlatform/deviceInsert/getDeviceAddCache?containerId=7&deviceType=communicationRod', 7],
  ['removeDevice', 'POST /quon/quonPlatform/device/quonRemove?containerId=7', 7],
  ['unbindEnergyDevice', 'POST /quon/quonPlatform/device/unbindEnergyDevice?containerId=7', 7],
  ['searchFamilyDetail', 'GET /quon/v1/family/searchFamilyDetail?containerId=7', 7],
  ['getGenerateQrCodeInfo', 'GET /quon/v1/family/getGenerateQrCodeInfo?containerId=7', 7],
  ['getEngInfo', 'POST /ssoService/auth/checkToken'],
  ['logout', 'POST /quonAdmin/v1/admin/logout'],
  ['getCountryPhone', 'POST /quonAdmin/v1/user/getCountryPhone'],
  ['isSetControlPassword', 'POST /quonAdmin/v1/user/isSetControlPassword?userId=a%20b', 'a b'],
  ['searchPushMsgConfig', 'GET /quon/v1/pushMsgConfig/searchPushMsgConfig/..%2F9', '../9'],
  ['getAlarmMsg', 'POST /quon/v1/msg/getAlarmMsg?alarmId=5', { alarmId: 5 }],
  ['listAlarmLevelDropDown', 'POST /quon/v1/msg/listAlarmLevelDropDown'],
  ['getFireOverview', 'GET /quon/v2/fire/overview?homeId=a%20b', 'a b'],
  ['getEnergySafetyOverview', 'GET /quon/v2/energy/overview?homeId=7', 7],
  ['getEnergySafetyDeviceRunStatus', 'GET /quon/v2/energy/device/runStatus?homeId=7', 7],
  ['listSceneRecom', 'POST /quon/v1/scene/manage/listSceneRecom'],
  ['fetchEleStatistics', 'GET /quon/v1/statistics/getEleStatistics?homeId=7', 7],
  ['getTypeEleStatistics', 'GET /quon/v1/statistics/getTypeEleStatistics?homeId=7&type=2&deviceId=a%26b', { deviceId: 'a&b', type: 2, homeId: 7 }],
  ['getEnergyLoadMonitor', 'GET /quon/v2/energy/load/monitor?homeId=7&periodType=3', 7, 3],
  ['getEnergyAlarmCount', 'GET /quon/v2/alarm/count?homeId=7', 7],
  ['getEnergyLoadGroup', 'POST /quon/v2/energy/load/group?homeId=7&includeRealtime=true', 7],
  ['getEnergyLoadGroup', 'POST /quon/v2/energy/load/group?homeId=7&includeRealtime=false', 7, false],
  ['getOcppBaseUrl', 'GET /quon/v1/charging/ocpp/getBaseUrl'],
  ['pageDeviceControlHistory', 'GET /quon/v1/device/control/pageHis?homeId=7&pageNum=1', { homeId: 7, pageNum: 1 }],
  ['listDeviceControlHistory', 'GET /quon/v1/device/control/listHis?homeId=7&deviceId=1', { homeId: 7, deviceId: 1 }],
  ['getDeviceRoomByDeviceId', 'GET /quon/v1/device/room/getByDeviceId?homeId=7&deviceId=1', { homeId: 7, deviceId: 1 }],
  ['getClimates', 'GET /quon/v1/home/getClimate?homeId=7', 7],
];

// Everything after the line in a row becomes the argument list, so a row with two elements calls
// without arguments. Some ids are awkward on purpose: '7&x=1' must go out as 7%26x%3D1, or it
// would add a second parameter, and '../7' must become ..%2F7, or it would climb out of its path
// segment. The two rows for getEnergyLoadGroup differ only in the second argument and show that it
// defaults to true.
it.each(addressed)('%s asks %s', async (name, line, ...given) => {
  await calls[name]!(...given);
  // Holds for POST as well as GET: when the arguments are in the address, there must be neither a
  // body nor a content type.
  expect(recorded).toEqual([{ line, type: undefined, body: '' }]);
});

/**
 * The call is wrapped in a function so that it runs inside its test and not while the table is
 * built. Its arguments are checked by the compiler, unlike those of the tables that go by name.
 * Leaving out the body means that none is expected; the type is given only where the usual one
 * does not apply.
 */
type Case = [call: () => Promise<unknown>, line: string, body?: unknown, type?: string];

/** Calls that shape what they send. */
const shaped: Case[] = [
  [() => api.searchAppContainerList({ status: '' }), 'POST /quon/v1/container/page', {}],
  [() => api.searchAppContainerList({ pageNum: 1, pageSize: 20, status: '2' }), 'POST /quon/v1/container/page', { pageNum: 1, pageSize: 20, status: '2' }],
  [() => api.sendEmailCode('a@b.cd'), 'POST /quonAdmin/v1/admin/emailCaptcha', 'a@b.cd', 'text/plain;charset=utf-8'],
  [() => api.deleteAccount(42), 'POST /quonAdmin/v1/user/delete/42', 42],
  [() => api.getUserInfo(42), 'POST /quonAdmin/v1/user/getByUserId', 42],
  [
    () => api.setControlPassword({ publicKey: 'k', password: 'p', containerId: 7, emailOrPhone: 'e', code: '', codeType: 0 }),
    'POST /quon/v1/container/setContainerControlPassword',
    { publicKey: 'k', password: 'p', containerId: 7, emailOrPhone: 'e', codeType: 0 },
  ],
  [() => api.searchCountry(''), 'POST /quon/v1/geo/searchCountry', { countryName: '' }],
  [
    () => api.listAlarmMsg({ pageNum: 1, pageSize: 20, homeId: 7, alarmLevel: undefined, alarmStatus: null }),
    'POST /quon/v1/msg/listAlarmMsg',
    { pageNum: 1, pageSize: 20, homeId: 7, alarmStatus: null },
  ],
  [() => api.getEcologyDeviceCount(), 'POST /quon/v1/ecology/count', undefined, FORM_TYPE],
  ...(['load', 'pv', 'grid', 'storage'] as const).map((kind): Case => {
    // The const assertion keeps the literal type 1; without it the property would widen to number.
    const body = { homeId: 7, startTime: 1, endTime: 2, timeRangeType: 1 as const };
    // The kind is capitalised to form the action's name: 'load' gives listLoadEleBar and 'pv'
    // gives listPvEleBar.
    return [() => api.listEnergyBar(kind, body), `POST /quon/v1/statistics/list${kind[0]!.toUpperCase()}${kind.slice(1)}EleBar`, body];
  }),
  [() => api.getEnergyOverviewLoadStatistics({ homeId: 7 }), 'POST /quon/v1/device/load/listTimePowerStatistics', { minuteInterval: 5, homeId: 7 }],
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
  [() => api.listChargingPileMessages({ msgType: 2, tabType: 0 }), 'POST /quon/v1/msg/listMsg', { msgType: 7, tabType: 0 }],
  [
    () => api.readChargingPileMessage({ ...{ tabType: 0 }, msgServiceBusinessId: 'm' }),
    'POST /quonMsg/v1/msgInfo/readAppPushMsg',
    { msgServiceBusinessId: 'm' },
  ],
  ...(
    [
      [smartPanel.getPanelBillHistory, 'pageBillsRecord'],
      [smartPanel.getPanelBackupHistory, 'pageBackupEleRecord'],
    ] as const
  ).map(([call, action]): Case => [
    () => call({ homeId: 7, deviceId: 1, pageNum: 2, pageSize: 10 }),
    `POST /quon/v2/smartPanel/${action}`,
    { homeId: 7, deviceId: 1, pageNum: 2, pageSize: 1 },
  ]),
  [() => smartHome.isContainerControlPasswordSet(7), 'POST /quon/v1/container/isContainerControlPasswordSet?containerId=7', undefined, FORM_TYPE],
  [
    () => smartHome.controlSmartHomeDevice({ ...{ nextOnOffStatus: 1 }, homeId: 7, deviceId: 1, actionItemField: 'switch', value: 0 }),
    'POST /quon/v1/device/control',
    { homeId: 7, deviceId: 1, actionItemField: 'switch', value: 0 },
  ],
  [() => provisioning.checkDeviceExists({ deviceSN: 'a b' }), 'GET /quon/quonPlatform/deviceInsert/checkDeviceExists?deviceSN=a%20b'],
  [() => provisioning.deleteDevice({ deviceId: 9 }), 'POST /quon/quonPlatform/device/quonRemove?deviceId=9'],
];

/**
 * The tuples become objects because a $line placeholder in a test title reads a named property.
 */
const named = shaped.map(([call, line, body, type]) => ({ call, line, body, type }));

// The default for the type is worked out from the body, which works because body is bound earlier
// in the same pattern. A row without a body expects no content type, one with a body expects JSON,
// and a row that names a type overrides both: the mail code goes out as plain text, and the
// ecology count expects the form type with no body at all.
it.each(named)('$line goes out', async ({ call, line, body, type = body === undefined ? undefined : JSON_TYPE }) => {
  await call();
  const expected = body === undefined ? '' : typeof body === 'string' ? body : JSON.stringify(body);
  expect(recorded).toEqual([{ line, type, body: expected }]);
});

/**
 * Only the file holds the text 'pixels'; the uri is a mere label here. Finding that text in the
 * request later shows that the content was taken from the file.
 */
const picture = { uri: 'blob:1', name: 'code.png', type: 'image/png', file: new Blob(['pixels'], { type: 'image/png' }) };
const avatar = new FormData();
// The name is passed explicitly because a Blob has none of its own and FormData would fall back to
// 'blob'. Since updateAvatar receives a finished form, its field name is settled here and not in
// the function.
avatar.append('file', picture.file, picture.name);

// The field name differs by action, 'file' for the uploads and 'multipartFile' for decoding. The
// last two rows expect the same request, whether the picture is given directly or under the key
// qr.
it.each<[line: string, field: string, call: () => Promise<unknown>]>([
  ['POST /quon/v1/file/upload', 'file', () => api.upload(picture)],
  ['POST /admin/user/updateAvatar?userId=42', 'file', () => api.updateAvatar(42, avatar)],
  ['POST /quon/v1/common/decodeQrCode', 'multipartFile', () => api.decodeQrCode(picture)],
  ['POST /quon/v1/common/decodeQrCode', 'multipartFile', () => api.decodeQrCode({ qr: picture })],
])('%s gets the file as %s', async (line, field, call) => {
  await call();
  // The boundary is generated for each request, so the type can only be matched by its beginning,
  // and the body is searched for fragments instead of being compared whole. The pattern also
  // requires that a boundary is present, as the parts could not be told apart without it.
  expect(recorded[0]).toMatchObject({ line, type: expect.stringMatching(/^multipart\/form-data; boundary=/) });
  expect(recorded[0]!.body).toContain(`name="${field}"; filename="code.png"`);
  expect(recorded[0]!.body).toContain('pixels');
});

// The full address is expected, since these requests go to the device and not to the service.
// Values are escaped as UTF-8: 'My Home' becomes My%20Home with no plus sign, 'Café' becomes
// Caf%C3%A9, and 'p&q=1' becomes p%26q%3D1 so that it stays one value.
it.each([
  [() => provisioning.configDuanluqiNet({ ssid: 'My Home', wifi_password: '' }), 'http://10.10.10.1/save_all?ssid=My%20Home&wifi_password='],
  [
    () => provisioning.configChazuoNet({ ssid: 'Café', pass: 'p&q=1', host: 'as.example.com', port: '8443' }),
    'http://192.168.4.1/cfg_wifi_set?ssid=Caf%C3%A9&pass=p%26q%3D1&host=as.example.com&port=8443',
  ],
])('%s reaches the device as %s', async (call, address) => {
  // Replaces the network access, as no device answers during a test. A new Response is made for
  // each call because the body of a Response can be read only once.
  const fetched = vi.spyOn(deviceNetwork, 'fetchFromDevice').mockImplementation(async () => new Response('ok'));
  await call();
  // Only the first argument, the address, is compared; anything else handed to the fetch function
  // is ignored. The list must hold exactly one entry.
  expect(fetched.mock.calls.map(([sent]) => sent)).toEqual([address]);
});

/** What each call takes before the signal that cancels it. */
const cancellable: Record<string, unknown[]> = {
  ...Object.fromEntries(['getYsToken', 'getYsAppKey', 'getContainerStatistics'].map((name) => [name, []])),
  ...Object.fromEntries(
    [
      ...['getHomeRunStatus', 'getHomeSecurityStatus', 'getHomeStatistics', 'getHomeElePrice', 'listHomeSoc', 'getHomeElectricityOverview'],
      ...['getFireOverview', 'getEnergySafetyOverview', 'getEnergySafetyDeviceRunStatus', 'getEnergyAlarmCount'],
    ].map((name) => [name, [7]]),
  ),
  ...Object.fromEntries(
    [
      ...['getCameraList', 'searchAppContainerList', 'listAlarmMsg', 'listFireDevices', 'listAlarmPage', 'listDoorWindowMonitor', 'queryLatestLog'],
      ...['getGenerationStats', 'getEnergyOverviewLoadStatistics', 'getChargingStatus', 'getChargingScheduleInfo'],
      ...['countChargingPileUnreadMessages', 'getLatestChargingPileAlarm'],
      ...Object.keys(smartPanel).filter((name) => name !== 'panelResponseData'),
    ].map((name) => [name, [{ homeId: 7 }]]),
  ),
  getEnergyLoadMonitor: [7, 1],
  upload: [{ uri: 'blob:1', name: 'cover.png', type: 'image/png', file: new Blob() }],
  bindCameraFile: [{ deviceId: 1, fileId: 2 }],
  getEnergyLoadGroup: [7, true],
};

// The signal is appended after the listed arguments, so these must fill each position before it.
// That is why getEnergyLoadGroup gets [7, true] although its second argument has a default: with
// [7] alone the signal would land in the wrong place. The smart panel's exports are added by
// listing the module, apart from panelResponseData, so a new function there is expected to take
// one body and then a signal.
it.each(Object.entries(cancellable))('%s can be cancelled', async (name, given) => {
  await expect(calls[name]!(...given, AbortSignal.abort())).rejects.toMatchObject({ code: 'REQUEST_CANCELLED' });
  // The signal is aborted before the call starts, so the rejection alone is not enough: the
  // request must not have left at all.
  expect(recorded).toEqual([]);
});

// Works on envelopes directly, without the server. A code of '200' makes null a valid result, and
// data without a code is accepted too, so { data: 5 } gives 5.
it('judges the answers of the smart panel', () => {
  const { panelResponseData } = smartPanel;
  expect(panelResponseData({ code: '200', data: null })).toBeNull();
  expect(panelResponseData({ data: 5 })).toBe(5);
  // The general "Success" is no reason for a failure.
  expect(panelResponseData({ code: '200', msg: 'Success' })).toBeNull();
  // With neither a code nor data there is nothing to accept, so the empty record is refused like
  // an explicit failure. The expected error is a refusal built without a message. The loop
  // variable hides the module's own answer.
  for (const answer of [{}, { success: false }]) expect(() => panelResponseData(answer)).toThrow(new ServiceRefusal());
  // An explicit success of false outweighs both the code '200' and the data that came along, and
  // the service's message becomes the text of the error.
  expect(() => panelResponseData({ success: false, code: '200', msg: 'x', data: 1 })).toThrow('x');
});

// A deviceTotal of "5" is text and not a number, so the count falls back to 0 and is not
// converted. A refused request must reject instead; otherwise a failure would look the same as
// having no devices.
it('counts the ecology devices only from a number', async () => {
  answer = '{"code":"200","data":{"deviceTotal":"5"}}';
  expect(await api.getEcologyDeviceCount()).toBe(0);
  answer = '{"success":false,"msg":""}';
  await expect(api.getEcologyDeviceCount()).rejects.toThrow('Request failed');
});
