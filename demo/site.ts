/*
 * Answers the calls that list, count, create, edit and delete sites and set their control
 * password. Lists and counts both start from listSites, so they agree with each other; creating
 * and editing both go through readSiteForm, which refuses an incomplete form before anything is
 * stored. Creating pushes to world.sites, editing changes the site object in place, and deleting
 * puts a new array there.
 */
import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import type { ContainerRecord, SiteStatistic } from '../src/services/api/site';
import { Refusal, type Call, type Routes, type Text } from './call';
import { findCountry } from './geography';
import type { Keys } from './keys';
import { round } from './random';
import { createNewSite, type Site } from './sampleSites';
import { getCreatorName, getManagedSite, getRole, getSite, type World } from './world';

/**
 * Given by listSites to a site with an open application, whatever the site's own status is.
 */
const UNDER_REVIEW = 5;

const statusNames: [status: number, name: Text][] = [
  [1, ['Online', '在线']],
  [2, ['Offline', '离线']],
  [3, ['Fault', '故障']],
  [4, ['Preparing', '建设中']],
  [UNDER_REVIEW, ['Pending', '待审核']],
];

/**
 * Empty parts are dropped, so a site without a second street line gets no doubled comma.
 */
export const getAddress = (site: Site, call: Call) =>
  [site.street, site.streetTwo, call.say(site.city), site.postCode, call.say(site.country)].filter(Boolean).join(', ');

/**
 * Each place is looked up within the one before, so a state of another country or a city of
 * another state is refused like a missing one. Codes and names then come from the table, not from
 * the form.
 */
function readSiteForm(call: Call) {
  const country = findCountry(call.text('country'));
  const state = country?.states.find(({ code }) => code === call.text('provinceOrStateId'));
  const city = state?.cities.find(([id]) => String(id) === call.text('cityId'));
  if (!call.text('plantName')) throw new Refusal('400', ['Enter a name', '请输入电站名称']);
  if (!country || !state || !city) throw new Refusal('400', ['Choose country, state and city', '请选择国家、省州和城市']);
  return {
    name: call.text('plantName'),
    email: call.text('email'),
    countryCode: country.code,
    country: country.name,
    stateCode: state.code,
    state: state.name,
    cityId: city[0],
    city: [city[1], city[2]] as const,
    street: call.text('streetAddress'),
    streetTwo: call.text('streetAddressTwo'),
    postCode: call.text('postalCode'),
    batteryKwh: call.number('capacity'),
    pvKw: call.number('pvCapacity'),
    zone: call.text('timezone'),
  };
}

export function createSiteRoutes(world: World, keys: Keys, redeemCode: (email: string, code: string) => void): Routes {
  /** The caller's sites, followed by those that he or she has asked to join. */
  function listSites(call: Call) {
    const { account } = call;
    const own = world.sites.filter((site) => getRole(site, account)).map((site) => ({ site, status: site.status as number }));
    const pending = world.applications.filter(({ accountId, status }) => accountId === account.id && status === 1);
    // An application whose site no longer exists finds nothing here and drops out.
    const asked = pending.flatMap(({ siteId }) => world.sites.filter(({ id }) => id === siteId)).map((site) => ({ site, status: UNDER_REVIEW }));
    return [...own, ...asked];
  }

  const toListEntry = ({ site, status }: { site: Site; status: number }, call: Call): ContainerRecord => ({
    homeId: site.id,
    homeName: call.say(site.name),
    containerId: site.id,
    containerName: call.say(site.name),
    status,
    photovoltaicCapacity: `${round(site.pvKw)} kWp`,
    storageCapacity: `${round(site.batteryKwh)} kWh`,
    createDate: formatYmdHmsFromTs(site.createdAt, site.zone),
    imageUrl: '',
    addr: getAddress(site, call),
    adminName: getCreatorName(world, site),
  });

  return {
    'POST /quon/v1/container/page': (call) => {
      const status = call.number('status');
      // Status 0 means no filter, in step with the All row of the statistics. Entries are
      // converted after paging, so only those of the page are built.
      const page = call.page(listSites(call).filter((entry) => !status || entry.status === status));
      return { ...page, list: page.list.map((entry) => toListEntry(entry, call)) };
    },

    'POST /quon/v1/container/getStatistics': (call): SiteStatistic[] => {
      const sites = listSites(call);
      // With own sites of status 1, 1 and 3 and one open application, the rows count 2, 0, 1, 0
      // and 1, below an All of 4.
      const rows = statusNames.map(([status, name]) => ({
        status,
        statusName: call.say(name),
        count: sites.filter((entry) => entry.status === status).length,
      }));
      return [{ status: 0, statusName: call.say(['All', '全部']), count: sites.length }, ...rows];
    },

    'GET /quon/v1/container/getTimeZone': (call) => getSite(world, call).zone,

    'POST /quon/quonPlatform/overview/addContainer': (call) => {
      if (call.account.kind !== 'installer') throw new Refusal('403', ['Only installers create plants', '仅安装商可创建电站']);
      // Ids are compared as numbers: 9 and 10 give 11, whereas text order would take 9 for the
      // highest.
      const site = createNewSite(String(Math.max(...world.sites.map(({ id }) => Number(id))) + 1), readSiteForm(call));
      world.sites.push(site);
      return { containerId: site.id };
    },

    'POST /quon/quonPlatform/overview/editContainer': (call) => {
      // Both arguments are evaluated before anything is assigned, so a refused form leaves the
      // site as it was. Fields outside the form, such as id and status, are kept.
      Object.assign(getSite(world, call), readSiteForm(call));
      return true;
    },

    'POST /quon/quonPlatform/overview/deleteContainer': (call) => {
      const site = getManagedSite(world, call);
      if (getRole(site, call.account) === 2) throw new Refusal('403', ['Only the creator can delete a plant', '仅创建者可删除电站']);
      // The array is replaced, not cut, so read world.sites afresh instead of holding on to it.
      world.sites = world.sites.filter((other) => other !== site);
      return true;
    },

    'POST /quon/v1/container/setContainerControlPassword': (call) => {
      const site = getSite(world, call);
      const password = keys.decryptSecret(call.text('password'), call.text('publicKey'));
      redeemCode(call.text('emailOrPhone'), call.text('code'));
      // Stored last: if decrypting the password or redeeming the code throws, the old one stays.
      site.controlPassword = password;
      return true;
    },
  };
}
