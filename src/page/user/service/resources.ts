/*
 * Turns the app resources into plain lists of addresses, preferring the listed entries over the
 * single field.
 */
import type { AppResources } from '@/services/api/appResources';

/** The pieces of a text that may name several addresses. */
function splitVideoUrls(text: string | null | undefined): string[] {
  return (text ?? '')
    .split(/[\r\n,;，；]+/)
    .map((piece) => piece.trim())
    .filter(Boolean);
}

/**
 * Null lets the callers' ?? fall back to the single field. Entries without a usable url give an
 * empty array instead, which stops that fallback.
 */
function getListed(entries: unknown): string[] | null {
  if (!Array.isArray(entries) || entries.length === 0) return null;
  return entries.map((entry: { url?: unknown } | null) => entry?.url).filter((url): url is string => typeof url === 'string' && url !== '');
}

export const normalizeManuals = ({ manuals, manualUrl }: AppResources) => getListed(manuals) ?? (manualUrl ? [manualUrl] : []);

export const normalizeVideos = ({ videos, videoUrl }: AppResources) => getListed(videos) ?? splitVideoUrls(videoUrl);
