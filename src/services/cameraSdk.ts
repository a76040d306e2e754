import { getSetting } from '@/lib/settings';
import { toText } from '@/lib/text';
import { getEZOpenSDKModule } from '@/platform/camera';
import { getApiBaseUrl, SERVER_AREA_LIST } from './serverArea';

export { getEZOpenSDKModule };

type EzvizInitConfig = { area: 'au' | 'cn'; apiUrl: string; authUrl: string };

/** The part of a host name that somebody registered: "example.com" or "example.com.au". */
function getRegisteredName(address: string): string {
  const labels = (URL.parse(address)?.hostname ?? '').split('.');
  const isCountryCode = labels.at(-1)?.length === 2 && (labels.at(-2)?.length ?? 9) <= 3;
  return labels.slice(isCountryCode ? -3 : -2).join('.');
}

/** The camera maker's addresses for the server area in use. */
export function getEzvizInitConfig(): EzvizInitConfig {
  const baseUrl = getApiBaseUrl().trim().toLowerCase();
  const asia = getRegisteredName(SERVER_AREA_LIST.find(({ domainArea }) => domainArea === 'AS')?.domain ?? '');
  const isChina = !baseUrl.includes('.com.au') && (baseUrl.includes('.cn') || (asia !== '' && baseUrl.includes(asia)));
  return isChina
    ? { area: 'cn', apiUrl: getSetting('EXPO_PUBLIC_CAMERA_API_CN'), authUrl: getSetting('EXPO_PUBLIC_CAMERA_AUTH_CN') }
    : { area: 'au', apiUrl: getSetting('EXPO_PUBLIC_CAMERA_API_AU'), authUrl: getSetting('EXPO_PUBLIC_CAMERA_AUTH_AU') };
}

/** The address of a fresh picture of what the camera sees. */
export async function captureCamera(serial: string, channel: number, token: string): Promise<string> {
  const sdk = getEZOpenSDKModule();
  if (!sdk?.captureCamera) throw new Error('Camera capture unavailable');
  if (!serial || !token || !Number.isInteger(channel) || channel < 1) throw new Error('Invalid camera capture parameters');
  return sdk.captureCamera(serial, channel, token);
}

/** An address that shows a picture which the camera stored under its verify code. */
export async function decryptAlarmImage(imageUrl: string, verifyCode?: string, reserved?: string): Promise<string> {
  const address = toText(imageUrl);
  if (!address) throw new Error('decryptAlarmImage: imageUrl is required');
  const sdk = getEZOpenSDKModule();
  if (!sdk?.decryptAlarmImage) throw new Error('decryptAlarmImage: EZOpenSDKModule not available');
  const isWhole = /^https?:\/\//i.test(address);
  return sdk.decryptAlarmImage(isWhole ? address : `${getApiBaseUrl()}${address.startsWith('/') ? '' : '/'}${address}`, verifyCode ?? '', reserved ?? '');
}
