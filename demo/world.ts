import { createHash, randomUUID } from 'node:crypto';
import type { Account, AccountKind } from './accountRecord';
import { Refusal, type Call } from './call';
import { createSites, type Site } from './sampleSites';

export type JoinApplication = { id: string; siteId: string; accountId: string; status: 1 | 2 | 3; createdAt: number };

export type StoredFile = { name: string; type: string; bytes: Buffer };

/** Everything that the service knows; it lives as long as the process. */
export type World = {
  accounts: Account[];
  sites: Site[];
  applications: JoinApplication[];
  files: Map<string, StoredFile>;
  /** Who has read or deleted which message, as "account message". */
  read: Set<string>;
  deleted: Set<string>;
};

/** The password follows from a key that only this installation has, so remembered sign-ins outlive a restart. */
function makePassword(key: string, kind: AccountKind): string {
  const digits = createHash('sha256').update(`${key} ${kind}`).digest().readUInt32BE() % 1_000_000;
  return `${kind}-${String(digits).padStart(6, '0')}`;
}

export function createWorld(passwordKey: string): World {
  const account = (id: string, kind: AccountKind, login: string, name: string, more: Partial<Account> = {}): Account => ({
    id,
    kind,
    login,
    password: makePassword(passwordKey, kind),
    name,
    email: login.includes('@') ? login : `${login}@example.com`,
    phone: '',
    avatar: '',
    country: 'AU',
    temperature: '℃',
    currency: 'AUD',
    ...more,
  });
  return {
    accounts: [
      account('101', 'owner', 'owner@example.com', 'Mia Carter'),
      account('102', 'member', 'member@example.com', 'Leo Carter'),
      account('201', 'installer', 'installer', 'Sam Nguyen'),
      account('301', 'other', 'neighbour@example.com', 'Grace Lee'),
    ],
    sites: createSites({ ownerId: '101', memberId: '102' }),
    applications: [
      { id: randomUUID(), siteId: '1003', accountId: '101', status: 1, createdAt: Date.now() - 26 * 3_600_000 },
      { id: randomUUID(), siteId: '1001', accountId: '301', status: 1, createdAt: Date.now() - 3 * 3_600_000 },
    ],
    files: new Map(),
    read: new Set(),
    deleted: new Set(),
  };
}

/** Creator, owner or user of a site; installers look after every site. */
export type Role = 1 | 2 | 3 | 'installer';

export function getRole(site: Site, account: Account): Role | null {
  if (account.kind === 'installer') return 'installer';
  return site.members.find(({ accountId }) => accountId === account.id)?.role ?? null;
}

/** The site that a call names, provided that its caller may see it. Some calls name a device alone; its id begins with the site's. */
export function getSite(world: World, call: Call): Site {
  const id = call.text('homeId') || call.text('containerId') || call.text('deviceId').split('-')[0];
  const site = world.sites.find((candidate) => candidate.id === id);
  if (!site || !getRole(site, call.account)) throw new Refusal('403', ['This plant is not yours to see', '您无权查看该电站']);
  return site;
}

/** As `getSite`, for what plain users of a site may not do: say who belongs to it, and take it apart. They use and set up all else. */
export function getManagedSite(world: World, call: Call): Site {
  const site = getSite(world, call);
  if (getRole(site, call.account) === 3) throw new Refusal('403', ['Only an owner of this plant can do this', '仅电站户主可执行此操作']);
  return site;
}

export function getCreatorName({ accounts }: World, { members }: Site): string {
  const creator = members.find(({ role }) => role === 1);
  return accounts.find(({ id }) => id === creator?.accountId)?.name ?? '';
}

export const getVisibleSites = (world: World, account: Account) => world.sites.filter((site) => getRole(site, account));

export const markOf = (account: Account, messageId: string) => `${account.id} ${messageId}`;
