import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import type { Call, Routes, Text } from './call';
import type { Site } from './sampleSites';
import { getRole, getSite, type World } from './world';

const UNDER_REVIEW = 5;

const statusNames: [status: number, name: Text][] = [
  [1, ['Online', '在线']],
  [2, ['Offline', '离线']],
  [3, ['Fault', '故障']],
  [4, ['Preparing', '建设中']],
  [UNDER_REVIEW, ['Pending', '待审核']],
];

const round = (value: number, digits = 2) => Number(value.toFixed(digits));

export const getAddress = (site: Site, call: Call) =>
  [site.street, site.streetTwo, call.say(site.city), site.postCode, call.say(site.country)].filter(Boolean).join(', ');

export function createSiteRoutes(world: World): Routes {
  /** The caller's sites, followed by those that he or she has asked to join. */
  function listSites(call: Call) {
    const { account } = call;
    const own = world.sites.filter((site) => getRole(site, account)).map((site) => ({ site, status: site.status as number }));
    const pending = world.applications.filter(({ accountId, status }) => accountId === account.id && status === 1);
    const asked = pending.flatMap(({ siteId }) => world.sites.filter(({ id }) => id === siteId)).map((site) => ({ site, status: UNDER_REVIEW }));
    return [...own, ...asked];
  }

  const toListEntry = ({ site, status }: { site: Site; status: number }, call: Call) => ({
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
  });

  return {
    'POST /quon/v1/container/page': (call) => {
      const status = call.number('status');
      const page = call.page(listSites(call).filter((entry) => !status || entry.status === status));
      return { ...page, list: page.list.map((entry) => toListEntry(entry, call)) };
    },

    'POST /quon/v1/container/getStatistics': (call) => {
      const sites = listSites(call);
      const rows = statusNames.map(([status, name]) => ({ status, statusName: call.say(name), count: sites.filter((entry) => entry.status === status).length }));
      return [{ status: 0, statusName: call.say(['All', '全部']), count: sites.length }, ...rows];
    },

    'GET /quon/v1/container/getTimeZone': (call) => getSite(world, call).zone,

    'POST /quon/v1/family/searchFamilyInfos': (call) =>
      world.sites.filter((site) => getRole(site, call.account)).map((site) => ({ containerId: site.id, containerName: call.say(site.name) })),
  };
}
