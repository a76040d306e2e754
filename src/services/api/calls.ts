import { requestJson, type ApiEnvelope, type RequestOptions } from '../request';
import { APP_API_PREFIX } from '../serverArea';

export type Id = string | number;

/** The path of a business action, below the API prefix. */
export const quon = (path: string) => APP_API_PREFIX + path;

/** An id on its way into an address; ordinary ids stay as they are. */
export const inPath = (id: Id) => encodeURIComponent(String(id));

export const get = <T = unknown>(path: string, options: RequestOptions = {}) => requestJson<ApiEnvelope<T>>(path, options);

export const post = <T = unknown>(path: string, body?: unknown, options: RequestOptions = {}) =>
  requestJson<ApiEnvelope<T>>(path, { ...options, method: 'POST', body });

/** Some actions read their arguments as a form's, even when they travel in the address. */
export const formHeaders = { 'Content-Type': 'application/x-www-form-urlencoded' };
