import { FILE_VIEW_URL } from '@/services/serverArea';

/** Avatars come as a whole address or as the id of a stored file. */
export function resolveAvatarUrl(avatar: string | null | undefined, baseUrl: string): string {
  const text = (avatar ?? '').trim();
  if (!text || /^(https?:)?\/\//i.test(text)) return text;
  return baseUrl + FILE_VIEW_URL + text;
}
