import { isRecord } from '@/lib/read';
import { buildSiteJoinCode } from '@/models/family/joinCode';
import { readSiteDetail, type SitePrefill } from '@/models/sites/siteForm';
import { requireRecord, requireSuccess, ServiceRefusal } from '@/services/answers';
import { getGenerateQrCodeInfo, searchFamilyDetail, type SiteDetail, type SiteMember } from '@/services/api/family';
import { queryClient } from '@/stores/queryClient';
import { useLiveQuery } from './useLiveQuery';

export const familyKey = (siteId: string) => ['family', siteId];

/** Every site has a name and a creator; one without anything was not read. */
export async function readFamily(siteId: string): Promise<SiteDetail> {
  const detail = requireRecord(await searchFamilyDetail(siteId));
  if (!isRecord(detail) || Object.keys(detail).length === 0) throw new ServiceRefusal();
  return detail;
}

/** A site's profile with its members. */
export const useFamily = (siteId: string) => useLiveQuery({ key: familyKey(siteId), read: () => readFamily(siteId), everyVisit: true, enabled: siteId !== '' });

/** Somebody who has just been removed is gone before the members are read again. */
export function forgetMember(siteId: string, { familyMemberId }: SiteMember) {
  queryClient.setQueriesData<SiteDetail>({ queryKey: familyKey(siteId) }, (detail) => {
    const members = detail?.familyMemberInfoDTOS;
    return members ? { ...detail, familyMemberInfoDTOS: members.filter((member) => member?.familyMemberId !== familyMemberId) } : detail;
  });
}

/** The text of the code by which others ask to join a site. The service decides how long one lasts, so each visit asks for a new one. */
export const useJoinCode = (siteId: string, siteName: string) =>
  useLiveQuery({
    key: ['joinCode', siteId, siteName],
    read: async () => {
      const code = buildSiteJoinCode(requireSuccess(await getGenerateQrCodeInfo(siteId)), siteId, siteName);
      if (!code) throw new ServiceRefusal();
      return code;
    },
    everyVisit: true,
    enabled: siteId !== '',
  });

/** A site's profile as its form shows it; what only the opening screen knew stays. */
export const useSiteProfile = (known: SitePrefill) =>
  useLiveQuery<SitePrefill>({
    key: ['siteProfile', known],
    read: async () => readSiteDetail(await readFamily(known.containerId), known),
    enabled: known.containerId !== '',
  });
