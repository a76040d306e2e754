import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import { startDemo } from './server';

const settings = {
  EXPO_PUBLIC_CIPHER_IV: 'iv34567890123456',
  EXPO_PUBLIC_CAMERA_BINDING_KEY: 'ck34567890123456',
  EXPO_PUBLIC_INSTALLER_KEY: 'ik34567890123456',
};

type Demo = Awaited<ReturnType<typeof startDemo>>;
type Answer = { status: number; code: string; msg: string; data: any }; // eslint-disable-line @typescript-eslint/no-explicit-any

let demo: Demo;
let Encryption: typeof import('../src/services/encryption').Encryption;
let encryptInstaller: typeof import('../src/services/installerCipher').encrypt;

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
  demo = await startDemo({ port: 0, settings });
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(name, value);
  for (const area of ['OC', 'AS', 'NA', 'PREVIEW']) vi.stubEnv(`EXPO_PUBLIC_AREA_${area}`, demo.address);
  ({ Encryption } = await import('../src/services/encryption'));
  ({ encrypt: encryptInstaller } = await import('../src/services/installerCipher'));
});
afterAll(() => demo.close());

describe('sign-in', () => {
  it('lets an owner in with the right password only', async () => {
    const { account, password } = getAccount('owner');
    const wrong = await signInOwner(account, `${password}x`);
    expect(wrong).toMatchObject({ status: 200, code: '1001', msg: '账号或密码错误', data: null });
    const right = await signInOwner(account, password);
    expect(right).toMatchObject({ code: '200', data: { email: account } });
    expect(await send('/quon/v1/container/page', { pageNum: 1 }, right.data.token)).toMatchObject({ code: '200' });
  });

  it('lets an installer in and shows the plants page by page', async () => {
    const { account, password } = getAccount('installer');
    const { data } = await send('/ssoService/login/login', { loginCode: account, password: encryptInstaller(password), type: 1 });
    expect(await send('/ssoService/auth/checkToken', undefined, data.token)).toMatchObject({ data: { loginCode: account } });
    const page = await send('/quon/v1/container/page', { pageNum: 25, pageSize: 20 }, data.token);
    expect(page.data).toMatchObject({ total: 500, pages: 25 });
    expect(page.data.list).toHaveLength(20);
  });

  it.each([
    ['after a sign-out', async (token: string) => void (await send('/quonAdmin/v1/admin/logout', {}, token))],
    ['when its time is over', async () => void vi.setSystemTime(Date.now() + 25 * 3_600_000)],
  ])('ends a token %s', async (_when, end) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    const { account, password } = getAccount('owner');
    const { token } = (await signInOwner(account, password)).data;
    await end(token);
    expect(await send('/quon/v1/container/page', {}, token)).toMatchObject({ status: 401, code: '401' });
    vi.useRealTimers();
  });

  it('registers with the mailed code, once', async () => {
    const email = 'new.owner@example.com';
    await send('/quonAdmin/v1/admin/emailCaptcha', email);
    const encryption = new Encryption(false);
    await encryption.updatePubKey();
    const body = { email, emailCode: demo.lastCode(email), password: encryption.encryptPassWord('sunny-day-1'), publicKey: encryption.getPublicKey() };
    expect(await send('/quonAdmin/v2/user/register', { ...body, emailCode: '000000' })).toMatchObject({ code: '1002' });
    expect(await send('/quonAdmin/v2/user/register', body)).toMatchObject({ code: '200' });
    expect(await signInOwner(email, 'sunny-day-1')).toMatchObject({ code: '200' });
  });
});
