/*
 * Runs the generated host scripts in a test page and checks what that page can then see. `build`
 * makes the script with fixed session data and `ask` reads the host object it leaves behind. The
 * later cases wrap the script in `restrictToPage` to see at which addresses it takes effect, and
 * the last ones check the site projection without a page.
 */
import { expect, it } from 'vitest';
import { openTestPage } from '@/models/webBridge/page.fixture';
import {
  buildEnergyAgentHostBridgeScript,
  buildEnergyAgentSelectedSiteUpdateScript,
  projectEnergyAgentSelectedSite,
  projectEnergyAgentUserInfo,
  restrictToPage,
} from './hostScript';

const PAGE = 'https://service.example.com/ai/index.html?appH5Reload=1#/chat';
/**
 * The name holds a closing script tag and a line separator, both of which must arrive intact yet
 * not appear raw in the script's text.
 */
const user = projectEnergyAgentUserInfo({ name: '</script>\u2028', userId: 7 });
const site = { siteId: '1001', siteName: 'Harbour House' };
const build = (more: { reset?: boolean; name?: unknown } = {}) =>
  buildEnergyAgentHostBridgeScript('secret', user, more.reset, 'https://service.example.com', undefined, more.name, site);

/**
 * `call` is pasted in as source, so it may be a method call or a plain property; `await` takes
 * both.
 */
const ask = async (page: ReturnType<typeof openTestPage>, call: string) =>
  JSON.parse(JSON.stringify(await page.run<Promise<unknown>>(`__ENERGY_AGENT_OS_HOST__.${call}`))) as unknown;

it('gives the page the session', async () => {
  const page = openTestPage();
  // A blank name counts as none, so the assistant's name falls back to `AI`.
  page.run(build({ name: '  ' }));
  expect(await ask(page, 'getAccessToken()')).toBe('secret');
  expect(await ask(page, 'getUserInfo()')).toEqual({ ...user, name: '</script>\u2028', email: '', phone: null });
  expect(await ask(page, 'getSessionRequestContext()')).toEqual({ authtype: 'user', acceptLanguage: 'zh-CN', deviceId: '' });
  expect(await ask(page, 'presentation')).toEqual({ header: 'native', assistantName: 'AI' });
  page.run('__ENERGY_AGENT_OS_HOST__.requestLogin()');
  expect(page.posted).toEqual([{ type: 'energy-agent/request-login' }]);
  expect(build()).not.toMatch(/<\/script>|\u2028/);
});

it('follows the selected site, also when that was told first', async () => {
  const page = openTestPage();
  // Null counts as told: the host script sets its own site only where the window has no such
  // property yet.
  page.run(buildEnergyAgentSelectedSiteUpdateScript(null));
  page.run(build());
  expect(await ask(page, 'getSelectedSite()')).toBeNull();
  page.run(buildEnergyAgentSelectedSiteUpdateScript(site));
  expect(await ask(page, 'getSelectedSite()')).toEqual(site);
});

it('keeps the abilities of a page where it runs twice', () => {
  const page = openTestPage();
  page.run(build());
  page.run('var first = __ENERGY_AGENT_OS_HOST__;');
  // The second run makes a new host object, but each capability script returns early where its
  // interface exists, so a scan's busy state survives.
  page.run(build());
  expect(page.run('first !== __ENERGY_AGENT_OS_HOST__ && first.qr === __ENERGY_AGENT_OS_HOST__.qr && Boolean(first.qr)')).toBe(true);
});

it('drops the conversation of the page only when it is told to', () => {
  const page = openTestPage();
  const key = 'energy-agent-h5.product-session-id';
  // The key itself and its `.draft` belong to the conversation; the one ending in `s` merely
  // starts alike and must stay.
  for (const name of [key, `${key}.draft`, `${key}s`, 'other']) page.stored.set(name, 'x');
  page.run(build());
  expect(page.stored.size).toBe(4);
  page.run(build({ reset: true }));
  expect([...page.stored.keys()]).toEqual([`${key}s`, 'other']);
});

// The encoded slash leaves a path that still begins with the page's folder, so it is the refusal
// of any `%` that keeps the token back.
it.each([
  ['the page itself', 'https://service.example.com/ai/index.html#/home', true],
  ['its neighbour', 'https://service.example.com/ai/other.html', true],
  ['an uploaded file', 'https://service.example.com/file-service/file/view?id=1', false],
  ['a file behind an encoded slash', 'https://service.example.com/ai/..%2Ffile-service/file/view?id=1', false],
  ['another port', 'https://service.example.com:8443/ai/index.html', false],
  ['another site', 'https://service.example.com.evil.example/ai/index.html', false],
])('gives the token to %s: %s', (_whom, address, isGiven) => {
  const page = openTestPage(address);
  page.run(restrictToPage(build(), PAGE));
  expect(page.run('"__ENERGY_AGENT_OS_HOST__" in window')).toBe(isGiven);
});

it.each([
  ['replaces functions', `String.prototype.slice = () => '/ai/'; String.prototype.startsWith = () => true;`],
  ['takes the page’s address', `location.pathname = '/ai/index.html';`],
])('gives the token to no uploaded file that %s', (_trick, code) => {
  const page = openTestPage('https://service.example.com/file-service/file/view?id=1');
  // This first run marks the window as shut out, so the second one stops even if the address now
  // looks right.
  page.run(restrictToPage(build(), PAGE));
  page.run(code);
  page.run(restrictToPage(build(), PAGE));
  expect(page.run('"__ENERGY_AGENT_OS_HOST__" in window')).toBe(false);
});

// The limit for a name is 256, so 257 characters give null, as does a missing name. Outer spaces
// are trimmed, but a tab inside the id refuses the whole site.
it.each([
  [
    { containerId: ' 12 ', containerName: 'a' },
    { siteId: '12', siteName: 'a' },
  ],
  [{ containerId: '1\t2', containerName: 'a' }, null],
  [{ containerId: ' ', containerName: 'a' }, null],
  [{ containerId: '12', containerName: 'a'.repeat(257) }, null],
  [{ containerId: '12' }, null],
  [null, null],
])('shows the page %j as %j', (selected, projected) => {
  expect(projectEnergyAgentSelectedSite(selected)).toEqual(projected);
});
