import type { SelectedSite } from '@/stores/site';
import { BEING_BUILT, canLoadSiteData, IN_REVIEW, type SiteRecord } from '@/stores/siteRecords';

/** Why a tab has, or has not yet, a site to show. */
type SiteGateState = 'ready' | 'loading' | 'failed' | 'waiting' | 'none';

type Session = {
  site: SelectedSite | null;
  allSiteList: SiteRecord[];
  /** A list of the signed-in user's sites has arrived. */
  siteListValidated: boolean;
  siteListLoadFailed: boolean;
};

/** Sites without data yet: those being prepared, and those that the user has asked to join. */
export function getWaitingSites(sites: SiteRecord[]) {
  const withStatus = (status: number) => sites.filter((site) => Number(site.status) === status);
  return { prepared: withStatus(BEING_BUILT), applications: withStatus(IN_REVIEW) };
}

/** No account is called empty before its list has arrived; a site that was chosen before needs no list. */
export function getSiteGateState({ site, allSiteList, siteListValidated, siteListLoadFailed }: Session): SiteGateState {
  if (canLoadSiteData(site)) return 'ready';
  if (siteListLoadFailed) return 'failed';
  if (!siteListValidated) return 'loading';
  return site || allSiteList.some((entry) => !canLoadSiteData(entry)) ? 'waiting' : 'none';
}
