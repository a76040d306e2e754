import { getCalendars, getLocales } from 'expo-localization';

/** The phone's first language, its region and its time zone; a browser answers the same questions. */
export function getDeviceLocale() {
  const locale = getLocales()[0];
  return {
    language: locale?.languageCode ?? '',
    region: locale?.regionCode ?? null,
    timeZone: getCalendars()[0]?.timeZone ?? null,
  };
}
