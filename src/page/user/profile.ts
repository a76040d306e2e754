import { resolveAvatarUrl } from '@/models/account/avatarUrl';
import type { UserProfile } from '@/services/api/account';
import type { SessionUser } from '@/stores/auth';

/** Takes over what the service tells about the user, unless another one has signed in meanwhile. */
export function mergeRefreshedProfile(current: SessionUser, askedFor: string | number, profile: UserProfile, baseUrl: string): SessionUser {
  if (current.userId !== askedFor) return current;
  return {
    ...current,
    username: profile.name ?? profile.username ?? current.username,
    name: profile.name ?? current.name,
    email: profile.email ?? current.email,
    phone: profile.phone ?? current.phone,
    avatar: profile.avatar?.trim() ? resolveAvatarUrl(profile.avatar, baseUrl) : current.avatar,
    country: profile.country ?? current.country,
  };
}
