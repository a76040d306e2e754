import { toText } from '@/lib/text';
import { FILE_VIEW_URL } from '@/services/serverArea';

/** Avatars come as a whole address or as the id of a stored file. */
export function resolveAvatarUrl(avatar: unknown, baseUrl: string): string {
  const text = toText(avatar);
  if (!text || /^(https?:)?\/\//i.test(text)) return text;
  return baseUrl + FILE_VIEW_URL + text;
}
