import { toText } from '@/lib/text';
import { resolveAvatarUrl } from '@/models/account/avatarUrl';
import type { UserProfile } from '@/services/api/account';
import type { SessionUser } from './auth';

export type UserId = string | number;

type Unit = 'temperature' | 'currency';
/** What users can change of their account, on any phone. A new field begins here: the compiler names where else it is needed, so that it isn't lost. */
export type ProfileField = 'name' | 'email' | 'phone' | 'avatar' | 'country' | Unit;

export type Merge = (current: SessionUser, askedFor: UserId, profile: UserProfile, baseUrl: string) => SessionUser;

const readAvatar = ({ avatar }: UserProfile, current: SessionUser, baseUrl: string) => (toText(avatar) ? resolveAvatarUrl(avatar, baseUrl) : current.avatar);

/** What the user tab takes over of what the service tells, unless another user has signed in meanwhile. */
export const mergeRefreshedProfile: Merge = (current, askedFor, profile, baseUrl) => {
  if (current.userId !== askedFor) return current;
  return {
    ...current,
    username: profile.name ?? profile.username ?? current.username,
    name: profile.name ?? current.name,
    email: profile.email ?? current.email,
    phone: profile.phone ?? current.phone,
    avatar: readAvatar(profile, current, baseUrl),
    country: profile.country ?? current.country,
  } satisfies SessionUser & Record<Exclude<ProfileField, Unit>, unknown>;
};

/** The account page shows the name that the user signs in with, and needs what an edit sends back. */
export const mergeAccountProfile: Merge = (current, askedFor, profile, baseUrl) => {
  if (current.userId !== askedFor) return current;
  return {
    ...current,
    userId: profile.userId ?? current.userId,
    username: profile.username ?? profile.name ?? current.username,
    name: profile.name ?? current.name,
    email: profile.email ?? current.email,
    phone: profile.phone ?? current.phone,
    loginEnable: profile.loginEnable ?? current.loginEnable,
    avatar: readAvatar(profile, current, baseUrl),
  };
};

/** The units belong to the account, whichever phone has chosen them. */
export const mergeUnits = (user: SessionUser, { temperature, currency }: UserProfile): SessionUser => ({
  ...user,
  temperature: temperature ?? user.temperature,
  currency: currency ?? user.currency,
});
