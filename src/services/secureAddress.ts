import { getApiBaseUrl } from './serverArea';

/** A released app may load nothing over plain HTTP. Where the service itself speaks it, as while developing, its addresses stay as they are. */
export const toSecureAddress = (address: string, baseUrl = getApiBaseUrl()) =>
  /^http:/i.test(baseUrl) ? address : address.replace(/^(http:)?(?=\/\/)/i, 'https:');
