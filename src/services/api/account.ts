import type { StoredUserInfo } from '../authStorage';
import { postForm, type ApiEnvelope } from '../request';
import { inPath, post, quon, type Id } from './calls';

export const admin = (path: string) => `/quonAdmin${path}`;

/** The account as the service tells it; older services leave fields out. */
export type UserProfile = { id?: Id | null; token?: string | null } & { [Field in keyof Omit<StoredUserInfo, 'token'>]?: StoredUserInfo[Field] | null };

export type KeyExchangeAnswer = { symmetricKey?: string; publicKey?: string };

type OwnerLogin = {
  publicKey: string;
  summaryText: string;
  loginType: 0;
  codeType: 0;
  password: string;
  deviceId: string;
  deviceType: 1;
  deviceModel: string;
  appVersion: string;
  devicePushToken?: string;
  expoPushToken?: string;
  email: string;
};

export type UserEdit = {
  userId: Id | null;
  name?: string | null;
  loginEnable: number;
  email?: string;
  phone?: string;
  publicKey: string;
  /** Digest of the e-mail, phone and password that the request carries, encrypted to the service. */
  cipher: string;
  password?: string;
  code?: string;
  avatar?: string;
  country?: string;
  temperature?: string;
  currency?: string;
};

export const login = (body: OwnerLogin) => post<UserProfile>(admin('/v1/admin/loginV2'), body);

export const updateDevicePushToken = (body: { userId: Id | null; deviceId: string | null; devicePushToken?: string; expoPushToken?: string }) =>
  post(admin('/v1/admin/updateDevicePushToken'), body);

export const engLogin = (body: { loginCode: string; password: string; type: 1 }) => post<string | { token?: string }>('/ssoService/login/login', body);

export const getEngInfo = () => post<UserProfile>('/ssoService/auth/checkToken');

export const sendEmailCode = (email: string) => post(admin('/v1/admin/emailCaptcha'), email);

export const getPublicKey = (body: { publicKey: string }) => post<KeyExchangeAnswer>(admin('/v1/admin/publicKey'), body);

export const logout = () => post(admin('/v1/admin/logout'));

export const deleteAccount = (userId: Id) => post(admin(`/v1/user/delete/${inPath(userId)}`), userId);

export const editUser = (body: UserEdit) => post(admin('/v1/user/edit'), body);

export const getUserInfo = (userId: Id) => post<UserProfile>(admin('/v1/user/getByUserId'), userId);

export const resetPassword = (body: { newPassword: string; confirmPassword: string; publicKey: string; code: string; codeType: 0; emailOrPhone: string }) =>
  post(admin('/v1/user/resetPassword'), body);

export const registerUser = (body: { email: string; emailCode: string; password: string; publicKey: string }) => post(admin('/v2/user/register'), body);

export function setControlPassword({
  code,
  ...body
}: {
  publicKey: string;
  password: string;
  containerId: Id;
  emailOrPhone: string;
  code?: string;
  codeType: 0;
}) {
  return post(quon('/v1/container/setContainerControlPassword'), code ? { ...body, code } : body);
}

export const changePassword = (body: { oldPassword: string; newPassword: string }) => post('/admin/user/changePassword', body);

export const updateAvatar = (userId: Id, form: FormData) =>
  postForm<ApiEnvelope<{ avatar?: string }>>(`/admin/user/updateAvatar?userId=${inPath(userId)}`, form);
