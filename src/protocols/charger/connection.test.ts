/*
 * Checks how charger answers become results or words for the user, with a stub client in place of
 * a Bluetooth link. The stub gives one prepared outcome to whatever is asked, so a test case is an
 * answer and what should be made of it. Covered are setting the Wi-Fi, judging the charger's
 * description of itself and reading its list of networks.
 */
import { expect, it } from 'vitest';
import i18n from '@/i18n';
import { SetupFailure } from '../failure';
import type { BleJsonRpcClient } from './client';
import { readChargerInfo, readChargerWifiList, writeChargerWifi } from './connection';
import { ConnectionClosedError, RpcError } from './errors';

/** A client whose charger gives this answer to everything. */
const answering = (result: object | Error) =>
  ({
    isConnected: true,
    // Being async, it turns the thrown error into a rejected promise, as a failing request would.
    request: async () => {
      if (result instanceof Error) throw result;
      return { id: 1, result };
    },
  }) as unknown as BleJsonRpcClient;

const wifi = { ssid: 'Home', password: 'magpie-at-dawn' };
const refusal = (reason?: string) => ({ status: 'Rejected', reason });

// "constructor" is a name that plain objects inherit, so looking it up without an own-property
// check would find a function instead of words. The last row has the charger quote the password,
// which must come out as ***.
it.each([
  [refusal('InvalidSsid'), 'WiFi 名称无效'],
  [refusal('InvalidPassword'), 'WiFi 密码长度或格式不正确'],
  [refusal('ApNotFound'), '未找到该 WiFi 网络'],
  [refusal('AuthFailed'), 'WiFi 认证失败或密码错误'],
  [refusal('DhcpFailed'), '设备获取 IP 地址失败'],
  [refusal('Timeout'), 'WiFi 连接超时'],
  [refusal('NetworkError'), 'WiFi 连接失败，请检查网络'],
  [refusal('Busy'), '设备拒绝该 WiFi 配置（Busy）'],
  [refusal('constructor'), '设备拒绝该 WiFi 配置（constructor）'],
  [refusal(''), '设备拒绝该 WiFi 配置'],
  [refusal(), '设备拒绝该 WiFi 配置'],
  [{ status: 'Later' }, '设备未接受配网请求'],
  [{}, '设备未接受配网请求'],
  [new ConnectionClosedError('closed'), '配网过程中蓝牙断开，请重试'],
  [new Error('GATT 133'), '配网失败: GATT 133'],
  [new RpcError({ code: 1, message: 'can not join with magpie-at-dawn' }, {}), '配网失败: can not join with ***'],
])('tells the user what %o means, in both languages', async (answer, words) => {
  // A success would give undefined here and fail the next expectation.
  const failure = await writeChargerWifi(answering(answer), wifi).catch((error: unknown) => error);
  expect(failure).toBeInstanceOf(SetupFailure);
  const { message, text, reason } = failure as SetupFailure;
  expect(message).toBe(words);
  // The text is the translation key, with a placeholder for the reason; filled in, it must equal
  // the error's own message.
  expect(i18n.t(text, { ns: 'smartHome', lng: 'zh', reason })).toBe(words);
  expect(i18n.t(text, { ns: 'smartHome', lng: 'en', reason })).not.toMatch(/[\u4e00-\u9fff]/);
});

it.each(['Accepted', 'RebootRequired'])('takes "%s" for a yes', (status) => expect(writeChargerWifi(answering({ status }), wifi)).resolves.toBeUndefined());

// Just the part before the first dot is compared, so "1" and "1.4.2" pass while "2.0.0" doesn't.
// An empty version passes as well.
it.each([
  [{ version: '1.4.2' }, { version: '1.4.2' }],
  [{ version: '1' }, { version: '1' }],
  [{ version: '' }, { version: '' }],
  [
    { deviceId: 7, features: 'wifiScan' },
    { deviceId: '7', features: [] },
  ],
  [{ version: '2.0.0' }, '协议版本不兼容，请升级App或联系厂家'],
  [{ status: 'Rejected' }, '设备未接受能力查询'],
])('judges a charger that says %o', (result, expected) => {
  // The row is spread last, so it can replace the accepted status.
  const judge = () => readChargerInfo({ status: 'Accepted', ...result });
  if (typeof expected === 'string') expect(judge).toThrow(expected);
  else expect(judge()).toMatchObject(expected);
});

it.each([
  [{ status: 'Accepted', aps: [{ ssid: ' Home ', rssi: -48, security: 'WPA2' }, { ssid: ' ' }, { ssid: 'Open' }, null] }, { ok: true, ssids: [{ ssid: 'Home', signal: '-48', security: 'WPA2' }, { ssid: 'Open', signal: '', security: '' }] }], // prettier-ignore
  [
    { status: 'Rejected', reason: 'RadioOff', aps: [] },
    { ok: false, ssids: [], reason: 'RadioOff' },
  ],
  [{ status: 'Accepted' }, { ok: false, ssids: [], reason: 'scan_failed' }],
  [new Error('GATT 133'), { ok: false, ssids: [], reason: 'GATT 133' }],
])('reads the networks of %o', async (answer, expected) => expect(await readChargerWifiList(answering(answer))).toEqual(expected));
