/*
 * Runs the demo server on a real port and talks to it over HTTP, encrypting passwords with the
 * app's own modules, so that both ends of the sign-in are tested against each other. One server is
 * started for all tests and its data lives on between them. Tests that switch something therefore
 * put it back where later ones could notice, or compare with a count taken before. Most answers
 * are checked by the code in their body, which is separate from the HTTP status.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import { startDemo } from './server';

/**
 * Used twice, for the server and for the environment of the app's modules: with different values
 * the two sides could not read each other's ciphers.
 */
const settings = {
  EXPO_PUBLIC_CIPHER_IV: 'iv34567890123456',
  EXPO_PUBLIC_CAMERA_BINDING_KEY: 'ck34567890123456',
  EXPO_PUBLIC_INSTALLER_KEY: 'ik34567890123456',
};

type Demo = Awaited<ReturnType<typeof startDemo>>;
/**
 * The status is that of HTTP; code, msg and data come from the JSON body.
 */
type Answer = { status: number; code: string; msg: string; data: any }; // eslint-disable-line @typescript-eslint/no-explicit-any

let demo: Demo;
/**
 * Only the type is imported up here. The module itself is loaded in beforeAll, once the
 * environment is in place.
 */
let Encryption: typeof import('../src/services/encryption').Encryption;
let encryptInstaller: typeof import('../src/services/installerCipher').encrypt;

/**
 * A string goes out as it is, as plain text; anything else as JSON. An undefined body sends none
 * at all. The language is fixed to Chinese, which is why the tests expect Chinese messages.
 */
async function send(path: string, body: unknown, token = ''): Promise<Answer> {
  const isText = typeof body === 'string';
  const response = await fetch(demo.address + path, {
    method: 'POST',
    headers: { 'Content-Type': isText ? 'text/plain' : 'application/json', 'Accept-Language': 'zh-CN', ...(token && { Authorization: token }) },
    body: isText ? body : JSON.stringify(body),
  });
  return { status: response.status, ...(await response.json()) };
}

const getAccount = (kind: string) => demo.accounts.find((account) => account.kind === kind)!;

/** Signs in the way the app does, with the app's own ciphers. */
async function signInOwner(email: string, password: string): Promise<Answer> {
  // The public key must have arrived before the password can be encrypted, hence the await. The
  // same instance then supplies its own public key and the summary, which covers the encrypted
  // password rather than the plain one.
  const encryption = new Encryption(false);
  await encryption.updatePubKey();
  const encrypted = encryption.encryptPassWord(password)!;
  return send('/quonAdmin/v1/admin/loginV2', {
    email,
    password: encrypted,
    publicKey: encryption.getPublicKey(),
    summaryText: encryption.encryptLoginParams({ password: encrypted, phone: '', email }),
  });
}

beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // Port 0 lets the system pick a free port, so the address is known only after the start.
  demo = await startDemo({ port: 0, settings });
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(name, value);
  // Points each area at the demo, so that the app's modules reach it whichever area they choose.
  for (const area of ['OC', 'AS', 'NA', 'PREVIEW']) vi.stubEnv(`EXPO_PUBLIC_AREA_${area}`, demo.address);
  // Must come after the stubs: a module that reads the environment while loading would otherwise
  // see the values from before.
  ({ Encryption } = await import('../src/services/encryption'));
  ({ encrypt: encryptInstaller } = await import('../src/services/installerCipher'));
});
afterAll(() => demo.close());

describe('sign-in', () => {
  it('lets an owner in with the right password only', async () => {
    const { account, password } = getAccount('owner');
    const wrong = await signInOwner(account, `${password}x`);
    // A wrong password is an ordinary answer with HTTP status 200; only the code and the missing
    // data tell of the failure.
    expect(wrong).toMatchObject({ status: 200, code: '1001', msg: '账号或密码错误', data: null });
    const right = await signInOwner(account, password);
    expect(right).toMatchObject({ code: '200', data: { email: account } });
    // Shows that the token is accepted by another route, not just that one was handed out.
    expect(await send('/quon/v1/container/page', { pageNum: 1 }, right.data.token)).toMatchObject({ code: '200' });
  });

  it('lets an installer in and shows the plants page by page', async () => {
    const { account, password } = getAccount('installer');
    const { data } = await send('/ssoService/login/login', { loginCode: account, password: encryptInstaller(password), type: 1 });
    expect(await send('/ssoService/auth/checkToken', undefined, data.token)).toMatchObject({ data: { loginCode: account } });
    // The 500 sample sites make 25 pages of 20, so the last page is exactly full. A change to the
    // number of sites breaks these figures.
    const page = await send('/quon/v1/container/page', { pageNum: 25, pageSize: 20 }, data.token);
    expect(page.data).toMatchObject({ total: 500, pages: 25 });
    expect(page.data.list).toHaveLength(20);
  });

  // Each row gives the words for the title and the way to end the token. The second moves the
  // clock 25 hours on.
  it.each([
    ['after a sign-out', async (token: string) => void (await send('/quonAdmin/v1/admin/logout', {}, token))],
    ['when its time is over', async () => void vi.setSystemTime(Date.now() + 25 * 3_600_000)],
  ])('ends a token %s', async (_when, end) => {
    // Fakes only the date. The real timers keep running, which the requests over the network may
    // need.
    vi.useFakeTimers({ toFake: ['Date'] });
    const { account, password } = getAccount('owner');
    const { token } = (await signInOwner(account, password)).data;
    await end(token);
    // Unlike a wrong password, a token that has ended shows in the HTTP status as well.
    expect(await send('/quon/v1/container/page', {}, token)).toMatchObject({ status: 401, code: '401' });
    // Later tests need the true time again, or their tokens would be made and judged by the
    // shifted clock.
    vi.useRealTimers();
  });

  it('registers with the mailed code, once', async () => {
    const email = 'new.owner@example.com';
    await send('/quonAdmin/v1/admin/emailCaptcha', email);
    const encryption = new Encryption(false);
    await encryption.updatePubKey();
    // The code can be read only after the request for the mail has been answered.
    const body = { email, emailCode: demo.lastCode(email), password: encryption.encryptPassWord('sunny-day-1'), publicKey: encryption.getPublicKey() };
    // The wrong code is tried first, which shows that a failed attempt does not use up the right
    // one.
    expect(await send('/quonAdmin/v2/user/register', { ...body, emailCode: '000000' })).toMatchObject({ code: '1002' });
    expect(await send('/quonAdmin/v2/user/register', body)).toMatchObject({ code: '200' });
    expect(await signInOwner(email, 'sunny-day-1')).toMatchObject({ code: '200' });
  });
});

describe('the sample home', () => {
  const signIn = async (kind: string): Promise<string> => {
    const { account, password } = getAccount(kind);
    return (await signInOwner(account, password)).data.token;
  };
  // Some routes read the site from homeId and others from containerId, so both are sent.
  const home = { homeId: '1001', containerId: '1001' };

  it('feeds the car from the moment that charging starts until it stops', async () => {
    const token = await signIn('owner');
    const charger = { deviceId: '1001-charger', containerId: '1001' };
    const readCharger = async () =>
      (await send('/quon/v2/smartPanel/listDeviceEnergyFlow', home, token)).data.find((port: { portId: string }) => port.portId === 'P4').power;
    await send('/quon/v1/charging/monitor/control', { ...charger, command: 1 }, token);
    // Negative because the power flows out of the panel to the car. The comparison allows a
    // difference of less than 0.005.
    expect(await readCharger()).toBeCloseTo(-7.36);
    await send('/quon/v1/charging/monitor/control', { ...charger, command: 2 }, token);
    expect(await readCharger()).toBeCloseTo(0);
  });

  it('cuts itself off the grid on command, with figures that still add up', async () => {
    const token = await signIn('owner');
    const panel = { ...home, deviceId: '1001-panel' };
    const readPorts = async () => {
      const ports: { power: number | null }[] = (await send('/quon/v2/smartPanel/listDeviceEnergyFlow', panel, token)).data;
      // A port may report no power at all, which counts as 0 in the sum.
      return ports.map(({ power }) => power ?? 0);
    };
    const sum = (powers: number[]) => powers.reduce((all, power) => all + power, 0);
    // What flows in must equal what flows out. One decimal, a difference below 0.05, leaves room
    // for rounded figures.
    expect(sum(await readPorts())).toBeCloseTo(0, 1);
    await send('/quon/v2/smartPanel/switchStrategy', { ...panel, strategyId: 4 }, token);
    const alone = await readPorts();
    // Math.abs turns -0 into 0, which toEqual would tell apart. The port at index 2 is left out
    // here and may carry power.
    expect([alone[0], alone[1], alone[3]].map(Math.abs as never)).toEqual([0, 0, 0]);
    expect(sum(alone)).toBeCloseTo(0, 1);
    // Back to the first strategy, since the tests that follow use the same home.
    await send('/quon/v2/smartPanel/switchStrategy', { ...panel, strategyId: 1 }, token);
  });

  it('has a guest house with more devices than a screen can hold', async () => {
    const { account, password } = getAccount('installer');
    const { data } = await send('/ssoService/login/login', { loginCode: account, password: encryptInstaller(password), type: 1 });
    const lodge = { homeId: '1004', domain: 2 };
    // 40 guest rooms with 5 devices each make 200; the next check asks for the last room alone.
    expect((await send('/quon/v1/device/siteDeviceMonitorFlat', lodge, data.token)).data).toHaveLength(200);
    expect((await send('/quon/v1/device/siteDeviceMonitorFlat', { ...lodge, roomId: 'guest-40' }, data.token)).data).toHaveLength(5);
  });

  it('keeps an alarm going that somebody has taken note of', async () => {
    const token = await signIn('owner');
    const count = async () => (await send('/quonMsg/v1/msgInfo/getUnReadCount', {}, token)).data.unReadAlarmCount;
    // Taken before the change, so the test depends on the difference and not on how many alarms
    // the sample data holds.
    const unread = await count();
    const [alarm] = (await send('/quon/v1/msg/listAlarmMsg', { ...home, pageNum: 1, pageSize: 1, alarmStatus: 1 }, token)).data;
    await send('/quon/v1/msg/confirmAlarm', { ...home, alarmIds: [alarm.alarmId] }, token);
    expect(await count()).toBe(unread - 1);
    // The alarm is now read, yet its status is still 1, the one it was listed under.
    expect((await send(`/quon/v1/msg/getAlarmMsg?alarmId=${alarm.alarmId}`, undefined, token)).data).toMatchObject({ alarmStatus: 1, readStatus: 1 });
  });

  it('changes a device only as far as it can be changed', async () => {
    const token = await signIn('owner');
    const set = (key: string, value: string) => send('/quon/v1/actionType/param/set', { deviceId: '1001-battery', keyValueList: [{ key, value }] }, token);
    expect(await set('socMin', '20')).toMatchObject({ code: '200' });
    // Three refusals, sent one after the other: a minimum that is too high, a maximum that is too
    // low and a key that does not exist.
    expect([(await set('socMin', '95')).code, (await set('socMax', '30')).code, (await set('colour', 'red')).code]).toEqual(['400', '400', '400']);
    const form = await send('/quon/v1/actionType/tree', { containerId: '1001', deviceId: '1001-battery', actionType: 'battery_limits' }, token);
    // The form still shows the accepted 20 and the untouched 100, so the refused values left no
    // trace.
    expect(form.data.actionItem.map(({ value }: { value: string }) => value)).toEqual(['20', '100']);
  });

  it('lets a family member use and set up the home, but not say who belongs to it', async () => {
    const token = await signIn('member');
    const lamp = { ...home, deviceId: '1001-lamp-living' };
    expect(await send('/quon/v1/device/control', { ...lamp, actionItemField: 'switchOff', value: 0 }, token)).toMatchObject({ code: '200' });
    // Reads the lamp back through another route, to see that the command took effect and was not
    // merely accepted.
    const { data } = await send('/quon/v1/device/siteDeviceMonitorFlat', { ...home, domain: 2, roomId: 'living' }, token);
    expect(data.find(({ deviceId }: { deviceId: string }) => deviceId === lamp.deviceId)).toMatchObject({ onOffStatus: 0 });
    const added = { ...home, deviceModel: 'device_model_0006', deviceSN: 'SN-2', deviceName: 'Hall window' };
    expect(await send('/quon/quonPlatform/deviceInsert/addDevice', added, token)).toMatchObject({ code: '200' });
    // 5002 is the entry of this very member in the sample home, so even removing oneself is
    // refused.
    const removal = { ...home, familyMemberId: '5002', familyRoleType: 3, flag: 0 };
    expect(await send('/quon/v1/family/managerFamilyMember', removal, token)).toMatchObject({ code: '403' });
    expect(await send('/quon/quonPlatform/overview/deleteContainer', home, token)).toMatchObject({ code: '403' });
    // The second home lists only its owner, so the same account is turned away there even from
    // reading.
    expect(await send('/quon/v1/container/getFrontSystemType', { homeId: '1002' }, token)).toMatchObject({ code: '403', data: null });
  });
});
