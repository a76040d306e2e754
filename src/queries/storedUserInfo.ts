/*
 * Turns a profile answer into the flat record that is kept on the phone. `buildStoredUserInfo`
 * reads from the copy that `withTexts` makes, so its `??` chains meet either a text or null in the
 * listed fields, and the answer itself stays unchanged.
 */
import { resolveAvatarUrl } from '@/models/account/avatarUrl';
import type { UserProfile } from '@/services/api/account';
import type { StoredUserInfo } from '@/services/authStorage';

const texts = ['loginCode', 'username', 'name', 'email', 'phone', 'country', 'temperature', 'currency'] as const;

/** The profile with texts where screens expect them: what is none, such as a record, is missing. */
export function withTexts(profile: UserProfile): UserProfile {
  // A number becomes its text, so 0 gives '0'. `typeof null` is 'object' too, and a field that is
  // absent ends at the last `?? null`.
  const read = texts.map((field) => [field, typeof profile[field] === 'object' ? null : (profile[field]?.toString() ?? null)]);
  return { ...profile, ...Object.fromEntries(read) };
}

/** What the phone keeps of a profile. */
export function buildStoredUserInfo(answer: UserProfile, account: string, token: string, baseUrl: string): StoredUserInfo {
  const profile = withTexts(answer);
  // Only null moves on to the next candidate; `account` is the last resort, so there is a display
  // name even for a bare profile.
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
