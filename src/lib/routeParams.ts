import { firstText } from './read';

export type RouteParams = Record<string, string | string[] | undefined>;

/** A parameter that stands in the address more than once comes as a list; the first one counts. */
export const firstParam = (value: string | string[] | undefined): string => (Array.isArray(value) ? value[0] : value) ?? '';

/** The site that a page was opened for; its openers name it in several ways. */
export const getRouteSiteId = ({ containerId, homeId, siteId, id }: RouteParams): string => firstText(...[containerId, homeId, siteId, id].map(firstParam));

/** A record as a route's parameter. The router decodes parameters twice: a "%" in a text would break it. */
export const toRouteJson = (value: unknown): string => JSON.stringify(value).replaceAll('%', '\\u0025');
