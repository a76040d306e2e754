import { resolveAvatarUrl } from '@/models/account/avatarUrl';
import type { UserProfile } from '@/services/api/account';
import type { StoredUserInfo } from '@/services/authStorage';

/** What the phone keeps of a profile. */
export function buildStoredUserInfo(profile: UserProfile, account: string, token: string, baseUrl: string): StoredUserInfo {
  const displayName = profile.name ?? profile.username ?? profile.loginCode ?? account;
  return {
    userId: profile.userId ?? profile.id ?? null,
    loginCode: profile.loginCode ?? profile.username ?? account,
    username: displayName,
    token,
    email: profile.email ?? '',
    phone: profile.phone ?? '',
    name: displayName,
    loginEnable: profile.loginEnable ?? 0,
    loginX: profile.loginX ?? 0,
    loginY: profile.loginY ?? 0,
    loginLocation: profile.loginLocation ?? '',
    loginIp: profile.loginIp ?? '',
    loginDate: profile.loginDate ?? '',
    avatar: resolveAvatarUrl(profile.avatar, baseUrl),
    country: profile.country ?? '',
    temperature: profile.temperature ?? '',
    currency: profile.currency ?? '',
  };
}
