import { requireSuccess } from '@/services/answers';
import { addContainer, editContainer } from '@/services/api/site';
import { refreshSiteList, toSelection } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { pickContainerIdFromCreateResp, toSiteRequest, type SiteForm } from '@/models/sites/siteForm';

const findListed = async (id: string) => (await refreshSiteList('', { force: true })).find(({ containerId }) => containerId === id);

/** Creates the site and makes it the current one. Returns its id, or an empty text when the service tells none. */
export async function createSite(form: SiteForm, language: string): Promise<string> {
  const request = toSiteRequest(form, '', language);
  const answer = await addContainer(request);
  requireSuccess(answer);
  const id = pickContainerIdFromCreateResp(answer);
  const listed = await findListed(id);
  if (id) useSiteStore.getState().setSite(listed ? toSelection(listed) : { containerId: id, containerName: request.plantName });
  return id;
}

/** Saves the profile; the current site takes the new name and zone at once. */
export async function updateSite(form: SiteForm, containerId: string, language: string): Promise<void> {
  const request = toSiteRequest(form, containerId, language);
  requireSuccess(await editContainer(request));
  const listed = await findListed(request.containerId);
  const { site, setSite } = useSiteStore.getState();
  const { timezone } = request;
  if (listed) setSite({ ...toSelection(listed), timezone });
  else if (String(site?.containerId) === request.containerId) setSite({ ...site!, containerName: request.plantName, timezone });
}
