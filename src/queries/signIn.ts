import { getUserLoginAccountType } from '@/models/account/emailAddress';
import { getAppVersion, getDeviceName } from '@/platform/device';
import { getAnswerText } from '@/services/answers';
import { engLogin, getEngInfo, login } from '@/services/api/account';
import {
  clearRememberedLogin,
  getDeviceId,
  saveAuthTokenToStorage,
  saveRememberedLogin,
  saveUserInfoToStorage,
  type StoredUserInfo,
} from '@/services/authStorage';
import type { Encryption } from '@/services/encryption';
import { setAuthToken, type ApiEnvelope } from '@/services/request';
import { AUTH_TYPE, getApiBaseUrl, keepApiBaseUrl, type AuthType } from '@/services/serverArea';
import { buildStoredUserInfo } from './storedUserInfo';

type Credentials = { role: AuthType; account: string; password: string };
type PushTokens = { expoPushToken?: string; devicePushToken?: string };

/** A sign-in that ended before a session began: a text of the app's, or the service's own words. */
export class SignInRefused extends Error {
  constructor(
    readonly textKey: 'common.pleaseRetry' | 'validation.emailInvalid' | 'forgot.failureMessage',
    readonly serviceMessage?: string,
  ) {
    super(serviceMessage || textKey);
    this.name = 'SignInRefused';
  }
}

/** Only this code counts: whoever is signed in must be known. */
function requireSignIn<T>(answer: ApiEnvelope<T>): T | undefined {
  if (answer.code !== '200') throw new SignInRefused('forgot.failureMessage', getAnswerText(answer));
  return answer.data;
}

async function signInOwner(account: string, password: string, encryption: Encryption, pushTokens: PushTokens | null) {
  if (getUserLoginAccountType(account) !== 'email') throw new SignInRefused('validation.emailInvalid');
  await encryption.updatePubKey();
  const encrypted = encryption.encryptPassWord(password);
  const publicKey = encryption.getPublicKey();
  if (!encrypted || !publicKey) throw new SignInRefused('common.pleaseRetry');
  const profile = requireSignIn(
    await login({
      publicKey,
      summaryText: encryption.encryptLoginParams({ password: encrypted, phone: '', email: account }),
      loginType: 0,
      codeType: 0,
      password: encrypted,
      deviceId: await getDeviceId(),
      deviceType: 1,
      deviceModel: getDeviceName() || 'android',
      appVersion: getAppVersion() || '1.0.0',
      devicePushToken: pushTokens?.devicePushToken,
      expoPushToken: pushTokens?.expoPushToken,
      email: account,
    }),
  );
  return { token: profile?.token, profile: profile ?? {} };
}

async function signInInstaller(account: string, password: string) {
  const { encrypt } = await import('@/services/installerCipher');
  const encrypted = encrypt(password);
  if (!encrypted) throw new SignInRefused('common.pleaseRetry');
  const answer = requireSignIn(await engLogin({ loginCode: account, password: encrypted, type: 1 }));
  const token = typeof answer === 'string' ? answer : answer?.token;
  if (!token) throw new SignInRefused('forgot.failureMessage');
  // The profile is asked for with the new token.
  setAuthToken(token);
  const profile = requireSignIn(await getEngInfo());
  if (!profile) throw new SignInRefused('forgot.failureMessage');
  return { token, profile };
}

/** Signs in, stores the session and yields the user's record. A failed attempt leaves no token behind. */
export async function signIn(
  { role, account, password }: Credentials,
  { encryption, pushTokens, remember }: { encryption: () => Promise<Encryption>; pushTokens: PushTokens | null; remember: boolean },
): Promise<StoredUserInfo> {
  try {
    const { token, profile } =
      role === AUTH_TYPE.ENGINEER ? await signInInstaller(account, password) : await signInOwner(account, password, await encryption(), pushTokens);
    if (!token) throw new SignInRefused('forgot.failureMessage');
    // Made before anything is stored: a profile that can't be read must not leave half a session behind.
    const user = buildStoredUserInfo(profile, account, token, getApiBaseUrl());
    setAuthToken(token);
    if (remember) await saveRememberedLogin(role, { username: account, password });
    else await clearRememberedLogin(role);
    await keepApiBaseUrl();
    // The token comes last: an app that ends meanwhile starts signed out, not signed in as nobody.
    await saveUserInfoToStorage(user);
    await saveAuthTokenToStorage(token);
    return user;
  } catch (error) {
    setAuthToken(null);
    throw error;
  }
}
