import { randomInt, randomUUID } from 'node:crypto';
import type { KeyExchangeAnswer, UserProfile } from '../src/services/api/account';
import type { Account } from './accountRecord';
import { Refusal, quote, type Call, type Routes } from './call';
import type { Keys } from './keys';
import { storeUpload } from './files';
import type { World } from './world';

const CODE_LIFE = 10 * 60_000;
const TOKEN_LIFE = 24 * 3_600_000;

const wrongSignIn = () => new Refusal('1001', ['Wrong account or password', '账号或密码错误']);
const wrongCode = () => new Refusal('1002', ['The verification code is wrong or has expired', '验证码错误或已过期']);

const notAnEmail = () => new Refusal('1004', ['This is not an e-mail address', '邮箱格式不正确']);
const emailTaken = () => new Refusal('1005', ['This e-mail address is already registered', '该邮箱已注册']);
const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);

/** The two classes of signs that an owner's password needs. */
function isGoodPassword(password: string): boolean {
  const kinds = [/[a-z]/i, /\d/, /[^a-z\d]/i].filter((kind) => kind.test(password)).length;
  return password.length >= 6 && password.length <= 20 && kinds >= 2;
}

export function createAccounts(world: World, keys: Keys) {
  const tokens = new Map<string, { accountId: string; endsAt: number }>();
  const codes = new Map<string, { code: string; endsAt: number }>();

  const findByLogin = (login: string, isInstaller: boolean) =>
    world.accounts.find((account) => (account.kind === 'installer') === isInstaller && account.login.toLowerCase() === login.toLowerCase());

  function signIn(account: Account): string {
    const token = randomUUID();
    tokens.set(token, { accountId: account.id, endsAt: Date.now() + TOKEN_LIFE });
    return token;
  }

  function signOutEverywhere(account: Account) {
    for (const [token, { accountId }] of tokens) if (accountId === account.id) tokens.delete(token);
  }

  function findAccount(token: string | null): Account | null {
    const session = token === null ? undefined : tokens.get(token);
    if (!session || session.endsAt <= Date.now()) return null;
    return world.accounts.find(({ id }) => id === session.accountId) ?? null;
  }

  /** A code serves once. */
  function redeemCode(email: string, code: string) {
    const sent = codes.get(email.toLowerCase());
    if (!sent || sent.endsAt <= Date.now() || sent.code !== code) throw wrongCode();
    codes.delete(email.toLowerCase());
  }

  const toProfile = (account: Account): UserProfile => ({
    userId: account.id,
    loginCode: account.login,
    username: account.name,
    name: account.name,
    email: account.email,
    phone: account.phone,
    loginEnable: 1,
    avatar: account.avatar,
    country: account.country,
    temperature: account.temperature,
    currency: account.currency,
  });

  /** People change their own account only. */
  function getOwnAccount(call: Call, userId: string): Account {
    if (userId !== call.account.id) throw new Refusal('403', ['This is not your account', '无权操作该账号']);
    return call.account;
  }

  function readPassword(call: Call, field: string): string {
    const password = keys.decryptPassword(call.text(field), call.text('publicKey'));
    if (!isGoodPassword(password)) {
      throw new Refusal('1003', ['Use 6–20 characters of at least two kinds', '密码须为6-20位，且至少包含两种字符']);
    }
    return password;
  }

  const routes: Routes = {
    'POST /quonAdmin/v1/admin/publicKey': (call): KeyExchangeAnswer => keys.exchange(call.text('publicKey')),

    'POST /quonAdmin/v1/admin/loginV2': (call) => {
      const [password, publicKey, email] = [call.text('password'), call.text('publicKey'), call.text('email')];
      const account = findByLogin(email, false);
      if (keys.decryptPassword(password, publicKey) !== account?.password) throw wrongSignIn();
      if (!keys.isSummaryOf(call.text('summaryText'), publicKey, { password, email })) throw wrongSignIn();
      return { ...toProfile(account), token: signIn(account) };
    },

    'POST /ssoService/login/login': (call) => {
      const account = findByLogin(call.text('loginCode'), true);
      if (keys.decryptInstallerPassword(call.text('password')) !== account?.password) throw wrongSignIn();
      return { token: signIn(account) };
    },

    'POST /ssoService/auth/checkToken': (call) => toProfile(call.account),

    'POST /quonAdmin/v1/admin/logout': (call) => {
      tokens.delete(call.token ?? '');
      return null;
    },

    'POST /quonAdmin/v1/admin/updateDevicePushToken': () => null,

    'POST /quonAdmin/v1/admin/emailCaptcha': (call) => {
      const email = String(call.body ?? '')
        .trim()
        .toLowerCase();
      if (!isEmail(email)) throw notAnEmail();
      const code = String(randomInt(100_000, 1_000_000));
      codes.set(email, { code, endsAt: Date.now() + CODE_LIFE });
      console.log(`Verification code for ${quote(email)}: ${code}`);
      return null;
    },

    'POST /quonAdmin/v2/user/register': (call) => {
      const email = call.text('email');
      const password = readPassword(call, 'password');
      if (findByLogin(email, false)) throw emailTaken();
      redeemCode(email, call.text('emailCode'));
      const name = email.split('@')[0]!;
      const units = { country: '', temperature: '℃', currency: 'AUD' };
      world.accounts.push({ id: String(1000 + world.accounts.length), kind: 'other', login: email, email, password, name, phone: '', avatar: '', ...units });
      return null;
    },

    'POST /quonAdmin/v1/user/resetPassword': (call) => {
      const password = readPassword(call, 'newPassword');
      if (readPassword(call, 'confirmPassword') !== password) throw new Refusal('1006', ['The passwords differ', '两次输入的密码不一致']);
      redeemCode(call.text('emailOrPhone'), call.text('code'));
      const account = findByLogin(call.text('emailOrPhone'), false);
      if (!account) throw wrongCode();
      account.password = password;
      signOutEverywhere(account);
      return null;
    },

    'POST /quonAdmin/v1/user/getByUserId': (call) => toProfile(getOwnAccount(call, String(call.body ?? '').trim())),

    'POST /quonAdmin/v1/user/edit': (call) => {
      const account = getOwnAccount(call, call.text('userId'));
      const [password, phone, email] = [call.text('password'), call.text('phone'), call.text('email')];
      if (!keys.isSummaryOf(call.text('cipher'), call.text('publicKey'), { password, phone, email })) {
        throw new Refusal('400', ['The request was changed on its way. Please try again', '请求校验失败，请重试']);
      }
      if (password) {
        const next = readPassword(call, 'password');
        redeemCode(account.email, call.text('code'));
        account.password = next;
      }
      if (email && email !== account.email) {
        if (!isEmail(email)) throw notAnEmail();
        if (findByLogin(email, false)) throw emailTaken();
        // Owners sign in with their address.
        if (account.login === account.email) account.login = email;
        account.email = email;
      }
      for (const field of ['name', 'phone', 'avatar', 'country', 'temperature', 'currency'] as const) {
        if (call.fields[field] !== undefined) account[field] = call.text(field);
      }
      return null;
    },

    'POST /quonAdmin/v1/user/delete/*': (call) => {
      const account = getOwnAccount(call, call.rest);
      signOutEverywhere(account);
      world.accounts = world.accounts.filter((other) => other !== account);
      return null;
    },

    'POST /admin/user/changePassword': (call) => {
      const { account } = call;
      const next = keys.decryptInstallerPassword(call.text('newPassword'));
      if (keys.decryptInstallerPassword(call.text('oldPassword')) !== account.password) throw new Refusal('1007', ['The old password is wrong', '原密码错误']);
      account.password = next;
      return null;
    },

    'POST /admin/user/updateAvatar': async (call) => {
      const account = getOwnAccount(call, call.text('userId'));
      account.avatar = (await storeUpload(world, call)).id;
      return { avatar: account.avatar };
    },
  };

  return { routes, findAccount, redeemCode, lastCode: (email: string) => codes.get(email.toLowerCase())?.code };
}
