import { requireRecord } from '@/services/answers';
import { getClimate, statusCheck } from '@/services/api/common';
import { RequestError } from '@/services/request';
import { useLiveQuery } from './useLiveQuery';

export const climateKey = (siteId: string) => ['climate', siteId];

/** The weather at a site. */
export const useClimate = (siteId: string) =>
  useLiveQuery({ key: climateKey(siteId), read: async () => requireRecord(await getClimate(siteId)), holds: 'record' });

/** The service is down only when it answers so itself. */
export async function isServiceDown(): Promise<boolean> {
  try {
    await statusCheck();
    return false;
  } catch (error) {
    return error instanceof RequestError && (error.status ?? 0) >= 500;
  }
}
