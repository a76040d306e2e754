/**
 * Settings of the build. Their values come from the environment of the bundler
 * (Expo inlines `process.env.EXPO_PUBLIC_*`, so each one is named in full here).
 */
const values = {
  EXPO_PUBLIC_AREA_OC: process.env.EXPO_PUBLIC_AREA_OC,
  EXPO_PUBLIC_AREA_AS: process.env.EXPO_PUBLIC_AREA_AS,
  EXPO_PUBLIC_AREA_NA: process.env.EXPO_PUBLIC_AREA_NA,
  EXPO_PUBLIC_AREA_PREVIEW: process.env.EXPO_PUBLIC_AREA_PREVIEW,
  EXPO_PUBLIC_CIPHER_IV: process.env.EXPO_PUBLIC_CIPHER_IV,
  EXPO_PUBLIC_CAMERA_BINDING_KEY: process.env.EXPO_PUBLIC_CAMERA_BINDING_KEY,
  EXPO_PUBLIC_CAMERA_API_AU: process.env.EXPO_PUBLIC_CAMERA_API_AU,
  EXPO_PUBLIC_CAMERA_AUTH_AU: process.env.EXPO_PUBLIC_CAMERA_AUTH_AU,
  EXPO_PUBLIC_CAMERA_API_CN: process.env.EXPO_PUBLIC_CAMERA_API_CN,
  EXPO_PUBLIC_CAMERA_AUTH_CN: process.env.EXPO_PUBLIC_CAMERA_AUTH_CN,
  EXPO_PUBLIC_INSTALLER_KEY: process.env.EXPO_PUBLIC_INSTALLER_KEY,
  EXPO_PUBLIC_REACHABILITY_URL: process.env.EXPO_PUBLIC_REACHABILITY_URL,
  EXPO_PUBLIC_PUSH_PROJECT_ID: process.env.EXPO_PUBLIC_PUSH_PROJECT_ID,
  EXPO_PUBLIC_DOWNLOAD_PAGE: process.env.EXPO_PUBLIC_DOWNLOAD_PAGE,
  EXPO_PUBLIC_CONTACT_EMAIL: process.env.EXPO_PUBLIC_CONTACT_EMAIL,
  EXPO_PUBLIC_WEBSITE: process.env.EXPO_PUBLIC_WEBSITE,
  EXPO_PUBLIC_LOCK_CODE: process.env.EXPO_PUBLIC_LOCK_CODE,
};

type SettingName = keyof typeof values;

class MissingSettingError extends Error {
  constructor(name: SettingName) {
    super(`The build setting ${name} is missing. Set it in the environment of the build.`);
    this.name = 'MissingSettingError';
  }
}

/** The value of a build setting; throws a `MissingSettingError` that names it when it is absent. */
export function getSetting(name: SettingName): string {
  const value = values[name]?.trim();
  if (!value) throw new MissingSettingError(name);
  return value;
}

/** A setting that a build can do without; an empty text then. */
export const findSetting = (name: SettingName): string => values[name]?.trim() ?? '';

/** An address setting. A value that starts with "/" is taken from the page's own origin (browser build only). */
export function getAddressSetting(name: SettingName): string {
  const value = getSetting(name);
  const address = value.startsWith('/') && globalThis.location?.origin ? new URL(value, globalThis.location.origin).href : value;
  return address.replace(/\/+$/, '');
}
