import { localeOf } from '@/i18n/languages';
import { getApiBaseUrl } from '@/services/serverArea';

const inset = (value: number) => String(Math.max(0, value));

/** Sets what the page needs to know before its first line; replaces parameters of the same name. */
function appendContext(address: string, context: Record<string, string>): string {
  const url = URL.parse(address);
  if (!url) return `${address}${address.includes('?') ? '&' : '?'}${new URLSearchParams(context)}`;
  for (const [name, value] of Object.entries(context)) url.searchParams.set(name, value);
  return url.href;
}

/** The ecology page of the chosen server area, laid out for this screen. */
export function resolveEcologyUrl(language: string, topInset: number, bottomInset: number): string {
  const base = getApiBaseUrl().replace(/\/+$/, '');
  return appendContext(`${base}/ecology/`, {
    lang: localeOf(language),
    apiBaseUrl: base,
    _entry: String(Date.now()),
    safeAreaTop: inset(topInset),
    safeAreaBottom: inset(bottomInset),
  });
}
