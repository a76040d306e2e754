import { getCalendars, getLocales } from 'expo-localization';

/** What the phone can't tell is missing; the rest still counts. */
function first<T>(read: () => T[]): T | undefined {
  try {
    return read()[0];
  } catch {
    return undefined;
  }
}

/** The phone's first language, its region and its time zone; a browser answers the same questions. */
export function getDeviceLocale() {
  const locale = first(getLocales);
  return {
    language: locale?.languageCode ?? '',
    region: locale?.regionCode ?? null,
    /** Read when it is asked for: browsers take their time over it. */
    get timeZone() {
      return first(getCalendars)?.timeZone ?? null;
    },
  };
}
