import { post, quon, type Id } from './calls';

/** The site's energy devices by type; `domain` 1 selects them. */
export const searchSiteDeviceMonitor = (body: { homeId: Id; domain: 1 }, signal?: AbortSignal) =>
  post<Record<string, unknown>>(quon('/v1/device/searchSiteDeviceMonitor'), body, { signal });
