import { useMemo } from 'react';
import { pickContainerIdFromCreateResp, readSiteDetail, toSiteRequest, type SiteForm, type SitePrefill } from '@/models/sites/siteForm';
import { requireSuccess } from '@/services/answers';
import { addContainer, editContainer } from '@/services/api/site';
import { noteNewSite, refreshSiteList, toSelection } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { BEING_BUILT } from '@/stores/siteRecords';
import { outdateAnswer, putAnswer } from './changes';
import { command } from './command';
import { climateKey } from './common';
import { siteDetailOf, useSiteDetail } from './siteMembers';
import { changedSiteLists, editSiteLists, siteListKeys, siteZoneOf } from './sites';

/** A site's profile as its form shows it; what only the opening screen knew stays. */
export function useSiteProfile(known: SitePrefill) {
  const { data, ...detail } = useSiteDetail(known.containerId);
  return { ...detail, data: useMemo(() => data && readSiteDetail(data, known), [data, known]) };
}

const getSelectedId = () => useSiteStore.getState().site?.containerId;

/** Yields the new site's id, or an empty text when the service tells none. */
export const createSite = command({
  async send(form: SiteForm, language: string) {
    const selectedId = getSelectedId();
    const answer = await addContainer(toSiteRequest(form, '', language));
    requireSuccess(answer);
    return { id: pickContainerIdFromCreateResp(answer), selectedId };
  },
  shows({ id, selectedId }, { name }) {
    noteNewSite(id);
    // Who has gone on to another site meanwhile stays there. Without a device the new one has nothing to show yet.
    if (id && getSelectedId() === selectedId) useSiteStore.getState().setSite({ containerId: id, containerName: name.trim(), status: BEING_BUILT });
    void refreshSiteList('', { force: true, keep: true });
  },
  changes: () => siteListKeys,
});

export const updateSite = command({
  /** Yields the site that was selected when the user saved. */
  async send(id: string, form: SiteForm, language: string) {
    const selectedId = getSelectedId();
    requireSuccess(await editContainer(toSiteRequest(form, id, language)));
    return selectedId;
  },
  shows(selectedId, id, form) {
    const [containerName, timezone] = [form.name.trim(), form.timezone.trim()];
    const { site, allSiteList, setSite } = useSiteStore.getState();
    const listed = allSiteList.find(({ containerId }) => containerId === id);
    const edited = listed ? toSelection(listed) : site?.containerId === id ? site : null;
    const hasGoneOn = ![selectedId, id].includes(site?.containerId);
    if (edited && !hasGoneOn) setSite({ ...edited, containerName, timezone });
    editSiteLists(id, (one) => ({ ...one, containerName }));
    putAnswer(siteZoneOf(id), () => timezone);
    outdateAnswer(siteDetailOf(id));
  },
  changes: (id) => [siteZoneOf(id).key, climateKey(id), ...changedSiteLists()],
});
