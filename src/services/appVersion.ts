import { getSetting } from '@/lib/settings';
import { toText } from '@/lib/text';
import { getAppBuild, getAppVersion } from '@/platform/device';
import { versionCheck, type VersionCheckInfo, type VersionCheckParams } from '@/services/api/common';
import { getDeviceId } from './authStorage';
import { showNetworkNotice } from './networkNotice';
import { RequestError } from './request';

export { getAppVersion };

/** Demanded at start: an update that is required must have somewhere to lead. */
const DOWNLOAD_PAGE = getSetting('EXPO_PUBLIC_DOWNLOAD_PAGE');

/** 1 when the first version is higher, -1 when it is lower, 0 when they are equal or one is unknown. */
export function compareVersion(first: string | null | undefined, second: string | null | undefined): -1 | 0 | 1 {
  if (!first || !second) return 0;
  const [a, b] = [first, second].map((version) =>
    toText(version)
      .split('.')
      .map((part) => Number(part) || 0),
  ) as [number[], number[]];
  for (let index = 0; index < Math.max(a.length, b.length); index += 1) {
    const difference = (a[index] ?? 0) - (b[index] ?? 0);
    if (difference !== 0) return difference > 0 ? 1 : -1;
  }
  return 0;
}

async function getVersionCheckParams(version: string | null): Promise<VersionCheckParams> {
  return { platform: 'Android', version: version ?? '', build: getAppBuild() ?? '1', uid: await getDeviceId() };
}

export function isUpdateRequired(version: string | null, { minVersion, latestVersion, forceUpdate }: VersionCheckInfo): boolean {
  return compareVersion(version, minVersion) === -1 || (Boolean(forceUpdate) && compareVersion(version, latestVersion) === -1);
}

/** Only web and store addresses count: the answer must not open anything else on the phone. */
export function getUpdateDownloadUrl({ androidUrl }: VersionCheckInfo): string {
  return androidUrl && /^(https|market):\/\//i.test(androidUrl) ? androidUrl : DOWNLOAD_PAGE;
}

/** Which versions there are; rejects when the service doesn't tell. */
export async function readVersions(version: string | null): Promise<VersionCheckInfo> {
  const { success, data } = await versionCheck(await getVersionCheckParams(version));
  if (success !== true || !data) throw new Error('The service did not answer the check');
  return data;
}

async function askForVersions(version: string | null): Promise<VersionCheckInfo | null> {
  try {
    return await readVersions(version);
  } catch (error) {
    const status = error instanceof RequestError ? error.status : undefined;
    console.log('Check version failed', status);
    if (status && status >= 500) showNetworkNotice('server');
    return null;
  }
}

/** False when this version may no longer be used; the callback then gets the address of a newer one. */
export async function checkForceUpdate(onRequired: (downloadUrl: string) => void): Promise<boolean> {
  const version = getAppVersion();
  const versions = await askForVersions(version);
  if (!versions) return true;
  console.log('版本检查配置', versions, '当前版本号:', version, '最小可用版本:', versions.minVersion);
  if (!isUpdateRequired(version, versions)) return true;
  onRequired(getUpdateDownloadUrl(versions));
  return false;
}
