import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { shiftDayKey } from '../src/lib/siteTime';
import { startApp } from './app';
import { button, field, hold, pause, refuse, returnToApp, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const answer = (status: number, body: unknown) => (route: Route) => route.fulfill({ status, contentType: 'application/json', body: JSON.stringify(body) });
const storedSite = (page: Page) => page.evaluate(() => Object.entries(localStorage).find(([key]) => key.startsWith('quon:selectedSite:'))?.[1]);

async function forgetSite(page: Page) {
  await expect.poll(() => storedSite(page)).toBeTruthy();
  await page.evaluate(() => Object.keys(localStorage).forEach((key) => key.startsWith('quon:selectedSite:') && localStorage.removeItem(key)));
}

it('sends a deep link without a sign-in to the sign-in screen, but shows the legal texts and what is wrong with an address', async () => {
  const page = await app.open({ path: '/page/messages' });
  await page.waitForURL('**/page/auth/login');
  await page.goto(`${app.demo.address}/page/user/privacy/privacy-policy`);
  await page.getByText('Privacy Policy').first().waitFor();
  expect(page.url()).toContain('privacy-policy');
  await page.goto(`${app.demo.address}/page/auth/nothing`);
  await page.getByText('Go to home screen!').click();
  await page.waitForURL('**/page/auth/login');
});

it('is black until it draws, and shows who wants no motion nothing of the start-up animation', async () => {
  const page = await (await app.newPhone()).newPage();
  await page.addInitScript(() => {
    new MutationObserver(() => document.querySelector('img[src*="splash"]') && document.documentElement.setAttribute('data-flashed', '')).observe(document, {
      childList: true,
      subtree: true,
    });
  });
  const script = await hold(page, /entry-\w+\.js/);
  await page.goto(app.demo.address, { waitUntil: 'commit' });
  const getColor = () => page.evaluate(() => document.body && getComputedStyle(document.body).backgroundColor);
  await expect.poll(getColor).toBe('rgb(0, 0, 0)');
  script.release();
  await button(page, 'Sign In').waitFor();
  expect(await page.locator('[data-flashed]').count()).toBe(0);
});

it('signs out once, with one message, when the service ends the token', async () => {
  const page = await app.signIn('owner');
  await expect.poll(() => storedSite(page)).toBeTruthy();
  await page.route('**/quon*/**', answer(401, { code: '401', msg: 'expired' }));
  // Coming back to the page asks for the sites, their zone and the unread counts at once.
  await Promise.all([page.getByRole('status').filter({ hasText: 'Logged out' }).waitFor(), page.reload()]);
  await page.waitForURL('**/page/auth/login');
  expect(await page.evaluate(() => localStorage.getItem('APP_AUTH_TOKEN'))).toBeNull();
});

it('shows nothing of one user to the next, nor calls an account empty before its sites have arrived', async () => {
  const page = await app.signIn('owner');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await button(page, /^Privacy/).waitFor();
  await button(page, /@/).click();
  await button(page, 'Log Out').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Log Out' }).click();
  await page.waitForURL('**/page/auth/login');
  await toast(page, 'Logged out').waitFor();

  const sites = await hold(page, '**/container/page', { answer: (route) => route.fulfill({ json: { code: '200', data: { records: [], total: 0 } } }) });
  const { account, password } = app.demo.accounts.find(({ kind }) => kind === 'installer')!;
  await page.getByRole('tab', { name: 'Installer' }).click();
  await field(page, 'Enter installer account').fill(account);
  await field(page, 'Enter password').fill(password);
  await page.getByRole('checkbox', { name: 'I agree to the' }).click();
  const [, authorized] = await Promise.all([
    page.waitForRequest('**/container/page'),
    page.waitForRequest('**/getUnReadCount'),
    button(page, 'Sign In').click(),
  ]);
  expect(authorized.headers()).toMatchObject({ authtype: 'engineer', currency: 'AUD' });
  await page.getByRole('tab', { name: 'Energy' }).click();
  await page.getByRole('tab', { name: 'Home', exact: true }).click();
  for (const words of [/empty here/, 'Harbour House', 'Join Plant']) expect(await page.getByText(words).count(), String(words)).toBe(0);
  sites.release();
  await button(page, 'Create Plant').waitFor();
  await page.getByRole('tab', { name: 'Profile' }).click();
  await button(page, /@/).waitFor();
  expect(await button(page, /^Privacy/).count()).toBe(0);
});

it('catches up with a failed start once the connection is back', async () => {
  const page = await app.signIn('owner');
  await forgetSite(page);
  for (const [call, failing, failure, recovered] of [
    ['**/container/page', refuse(), 'Failed to load sites', 'Harbour House'],
    ['**/getHomeRunStatus**', (route: Route) => route.abort(), 'Unknown', 'Online'],
  ] as const) {
    await page.route(call, failing);
    await page.reload();
    await page.getByText(failure).first().waitFor();
    await page.unroute(call);
    await page.context().setOffline(true);
    await page.getByRole('alert').filter({ hasText: 'Network connection issue' }).waitFor();
    await page.context().setOffline(false);
    await page.getByText(recovered, { exact: true }).first().waitFor();
  }
  await page.goto(`${app.demo.address}/page/offline`);
  await button(page, 'Retry').waitFor();
  for (const isOffline of [true, false]) await page.context().setOffline(isOffline);
  await page.waitForURL('**/home');
});

it('offers nothing on a device that a link opens before the home is known', async () => {
  const page = await app.signIn('owner');
  await forgetSite(page);
  const sites = await hold(page, '**/container/page');
  await page.goto(`${app.demo.address}/page/smartHome/device?devId=1001-socket-tv&devTypeId=smartSocket`);
  await page.getByText('Loading...').waitFor();
  expect(await button(page, 'More actions').count()).toBe(0);
  sites.release();
  await button(page, 'More actions').waitFor();
});

it('asks for the alarms of one home only, also when they are opened before it is known', async () => {
  const page = await app.signIn('owner');
  await forgetSite(page);
  const asked = new Set<unknown>();
  page.on('request', (request) => request.url().endsWith('/listAlarmMsg') && asked.add((request.postDataJSON() as { homeId: unknown }).homeId));
  const sites = await hold(page, '**/container/page');
  await page.goto(`${app.demo.address}/page/alarms`);
  await page.getByLabel('Loading...').waitFor();
  sites.release();
  await page.getByText('Garage camera').first().waitFor();
  expect([...asked]).toEqual(['1001']);
});

it('drops an open question together with the session', async () => {
  const page = await app.signIn('installer');
  await button(page, 'More').click();
  await page.getByText('Delete Plant').click();
  await page.getByRole('alertdialog').or(page.getByRole('dialog')).filter({ hasText: 'Harbour House' }).waitFor();
  await page.route('**/quon*/**', answer(401, { code: '401', msg: 'Unauthorized' }));
  // A connection that comes back asks for the unread counts.
  await page.context().setOffline(true);
  await page.context().setOffline(false);
  await page.waitForURL('**/page/auth/login');
  await toast(page, 'Logged out').waitFor();
  expect(await page.getByText(/Harbour House|Unauthorized/).count()).toBe(0);
});

it('lets nothing past a forced update', async () => {
  const page = await (await app.newPhone()).newPage();
  await page.route('**/versionCheck', answer(200, { code: '200', success: true, data: { minVersion: '99.0.0', androidUrl: 'https://example.com/new' } }));
  await page.goto(app.demo.address);
  const dialog = page.getByRole('alertdialog');
  await dialog.getByRole('button', { name: 'Update Now' }).waitFor();
  await pause(page, 500);
  await page.keyboard.press('Escape');
  await page.mouse.click(200, 60);
  expect(await dialog.isVisible()).toBe(true);
  await Promise.all([page.context().waitForEvent('request', (request) => request.url() === 'https://example.com/new'), dialog.getByRole('button').click()]);
});

it('lets one close the notice of a newer version and stay', async () => {
  const page = await app.signIn('owner', { path: '/page/user/settings/about' });
  await page.route('**/versionCheck', answer(200, { code: '200', success: true, data: { latestVersion: '99.0.0', androidUrl: 'https://example.com/new' } }));
  await button(page, 'Check for Updates').click();
  const notice = page.getByRole('dialog', { name: 'Version Update' });
  await notice.waitFor();
  await pause(page, 500);
  await page.keyboard.press('Escape');
  await notice.waitFor({ state: 'detached' });
  expect(page.context().pages()).toHaveLength(1);
});

it('keeps the selected site when the list fails', async () => {
  const page = await app.signIn('owner');
  await expect.poll(() => storedSite(page)).toContain('Harbour House');
  for (const failing of [answer(500, {}), answer(200, { code: '500', msg: 'busy' }), answer(200, 'nonsense')]) {
    await page.route('**/container/page', failing);
    await Promise.all([page.waitForResponse('**/container/page'), page.reload()]);
    await pause(page, 500);
    expect(await storedSite(page)).toContain('Harbour House');
    await page.unroute('**/container/page');
  }
});

it('is up to date after midnight, and after a night in the background', async () => {
  const page = await app.signIn('owner');
  await page.clock.install();
  const readDay = () =>
    page
      .getByText(/^\d{4}-\d\d-\d\d$/)
      .filter({ visible: true })
      .first()
      .innerText();
  await page.goto(`${app.demo.address}/page/devices-v2/devices/inverter?deviceId=1001-pcs&homeId=1001`);
  await page.getByRole('tab', { name: 'Analysis' }).click();
  const evening = await readDay();
  await page.clock.fastForward('24:00:00');
  await expect.poll(readDay).toBe(shiftDayKey(evening, 1));
  // Who comes back while the list is still being read hears that one answer.
  await Promise.all([page.waitForResponse('**/container/page'), returnToApp(page, () => page.clock.fastForward('24:00:00'))]);
  await expect.poll(readDay).toBe(shiftDayKey(evening, 2));
  await page.route('**/container/page', answer(200, { code: '200', data: { list: [{ homeId: '1002', homeName: 'Berlin Flat', status: 1 }], total: 1 } }));
  await returnToApp(page, () => page.clock.fastForward('01:00:00'));
  await expect.poll(() => storedSite(page)).toContain('Berlin Flat');

  // Back without a connection, it still knows what it knew.
  await page.goto(`${app.demo.address}/home`);
  const known = [button(page, /^Messages, \d/), button(page, 'Open AI Assistant')];
  for (const one of known) await one.waitFor();
  for (const call of ['**/container/page', '**/getUnReadCount']) await page.route(call, refuse());
  await page.clock.fastForward(11_000);
  await Promise.all([page.waitForResponse('**/container/page'), page.waitForResponse('**/getUnReadCount'), returnToApp(page)]);
  await pause(page, 500);
  for (const one of known) expect(await one.count()).toBe(1);
});

it('speaks Chinese on a Chinese phone', async () => {
  const page = await app.signIn('owner', { language: 'zh' });
  await page.getByRole('tab', { name: '能源' }).waitFor();
});
