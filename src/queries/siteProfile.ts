import { useMemo } from 'react';
import { pickContainerIdFromCreateResp, readSiteDetail, toSiteRequest, type SiteForm, type SitePrefill } from '@/models/sites/siteForm';
import { requireSuccess } from '@/services/answers';
import { addContainer, editContainer } from '@/services/api/site';
import { useAuthStore } from '@/stores/auth';
import { refreshSiteList, toSelection } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { outdateAnswer, putAnswer } from './changes';
import { command } from './command';
import { climateKey } from './common';
import { familyOf, useFamily } from './family';
import { changedSiteLists, editSiteLists, siteListKeys, siteZoneOf } from './sites';

/** A site's profile as its form shows it; what only the opening screen knew stays. */
export function useSiteProfile(known: SitePrefill) {
  const { data, ...family } = useFamily(known.containerId);
  return { ...family, data: useMemo(() => data && readSiteDetail(data, known), [data, known]) };
}

/** Makes a new site the current one, also while the list doesn't have it yet. */
async function selectNewSite(containerId: string, containerName: string) {
  const { token } = useAuthStore.getState().user;
  const { setSite } = useSiteStore.getState();
  setSite({ containerId, containerName });
  const sites = await refreshSiteList('', { force: true, keep: true });
  const isListed = sites.some((site) => site.containerId === containerId);
  if (!isListed && useAuthStore.getState().user.token === token) setSite({ containerId, containerName });
}

/** Yields the new site's id, or an empty text when the service tells none. */
export const createSite = command({
  async send(form: SiteForm, language: string) {
    const answer = await addContainer(toSiteRequest(form, '', language));
    requireSuccess(answer);
    return pickContainerIdFromCreateResp(answer);
  },
  shows: (id, { name }) => void (id && selectNewSite(id, name.trim())),
  changes: () => siteListKeys,
});

export const updateSite = command({
  send: async (id: string, form: SiteForm, language: string) => void requireSuccess(await editContainer(toSiteRequest(form, id, language))),
  shows(_result, id, form) {
    const [containerName, timezone] = [form.name.trim(), form.timezone.trim()];
    const { site, allSiteList, setSite } = useSiteStore.getState();
    const listed = allSiteList.find(({ containerId }) => containerId === id);
    const edited = listed ? toSelection(listed) : site?.containerId === id ? site : null;
    if (edited) setSite({ ...edited, containerName, timezone });
    editSiteLists(id, (one) => ({ ...one, containerName }));
    putAnswer(siteZoneOf(id), () => timezone);
    outdateAnswer(familyOf(id));
  },
  changes: (id) => [siteZoneOf(id).key, climateKey(id), ...changedSiteLists()],
});
