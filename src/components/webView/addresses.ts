import { allowsPlainHttp } from '@/platform/webView';

/** The origin of an address that a page may have; empty for every other address. */
export function getPageOrigin(address: string): string {
  const url = URL.parse(address);
  return url && (url.protocol === 'https:' || (url.protocol === 'http:' && allowsPlainHttp)) ? url.origin : '';
}
