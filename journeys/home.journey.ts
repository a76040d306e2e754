/*
 * Takes the home screen through what the service may answer: ordinary figures, slow, failing or
 * empty answers, and sites that change or vanish. Typically a test signs in, puts routes in front
 * of the calls it cares about, reloads or moves the clock so that the app asks again, and reads
 * the screen. A later route wins over an earlier one for the same call, which lets a test change
 * an answer halfway. The tests share one started app, and the one that deletes Harbour House comes
 * after those that start from it.
 */
import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { confirmDialog, hold, pause, refuse } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const siteNames = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * The name may stand on several buttons. The first will do for waiting and clicking, while a count
 * needs siteNames.
 */
const siteName = (page: Page, name: string) => siteNames(page, name).first();
/** A flat without a smart panel. */
async function selectBerlin(page: Page) {
  // Harbour House has to be the chosen site at this point, since its button is the way to the
  // other one.
  await siteName(page, 'Harbour House').click();
  await page.getByText('Berlin Flat').first().click();
  await page.waitForURL('**/home');
  await siteName(page, 'Berlin Flat').waitFor();
}

it('shows what the service says of the site, and follows a change of site', async () => {
  const page = await app.signIn('owner');
  let told: Record<string, string | number> = {};
  await page.route('**/overview/getHomeRunStatus**', async (route) => {
    const response = await route.fetch();
    const answer = (await response.json()) as { data: typeof told };
    // told is the same object as the data of the answer, so setting esPower on it also changes
    // what the page receives. The battery has to read Charging below for this negative power.
    told = answer.data;
    told.esPower = -1.5;
    await route.fulfill({ response, json: answer });
  });
  for (const [call, data] of Object.entries({
    getHomeElectricityOverview: { gridPurchase: 4.1, gridSold: 5.2 },
    getHomeStatistics: { todayRevenue: 6.3 },
    getHomeFixElePrice: { buyPrice: 0.71, sellPrice: 0.12 },
  }))
    await page.route(`**/${call}**`, (route) => route.fulfill({ json: { code: '200', data } }));
  // Signing in came before the routes, so a new load is needed for the page to get their answers.
  await page.reload();
  await siteName(page, 'Harbour House').waitFor();
  // The route fills this in. Without the wait, the next line could look for the text undefined kW.
  await expect.poll(() => told.pvPower).toBeDefined();
  for (const power of [told.pvPower, told.loadPower]) await page.getByText(`${power} kW`, { exact: true }).first().waitFor();
  await page.getByText('Charging Pile').first().waitFor();
  await page.getByText(/0\.71.*0\.12/).waitFor();
  // Searches the parent of the label, so a figure counts only beside its own label. The pattern
  // for the battery minds case, so Discharging wouldn't match it.
  for (const [label, figure] of Object.entries({ 'Grid Purchase': '4.1 kWh', 'Grid Sales': '5.2 kWh', "Today's Savings": '6.3', Battery: /Charging/ }))
    await page.getByText(label, { exact: true }).locator('xpath=..').filter({ hasText: figure }).first().waitFor();

  await selectBerlin(page);
  await page.getByText('Load', { exact: true }).waitFor();
  // A count doesn't wait, which is why the Load of the new site is awaited first.
  expect(await page.getByText('Charging Pile').filter({ visible: true }).count()).toBe(0);
});

// The number is the minutes after which the tab must have asked again.
it.each([
  ['Home', 5],
  ['Energy', 1],
])('%s stays up to date, and shows no old power as the present one', async (tab, minutes) => {
  const page = await app.signIn('owner');
  await selectBerlin(page);
  // Installed before the reload, so that the timers of the reloaded page run on this clock.
  await page.clock.install();
  // What is on its way when the clock jumps would count as the next answer.
  const first = (...calls: string[]) => Promise.all(calls.map((call) => page.waitForResponse(`**/${call}**`)));
  await Promise.all([first('getHomeRunStatus', 'getCurrStrategy', 'getHomeStatistics'), page.reload()]);
  if (tab === 'Energy') await Promise.all([first('getHomeRunStatus'), page.getByRole('tab', { name: tab }).click()]);
  const load = (power: string) => page.getByText(`${power} kW`, { exact: true }).filter({ visible: true });
  // Each call puts a new route in front of the one before, so the page gets the load that was told
  // last.
  const tellLoad = (loadPower: string) =>
    page.route('**/getHomeRunStatus**', (route) => route.fulfill({ json: { code: '200', data: { status: 1, loadPower, loadPowerUnit: 'kW' } } }));
  // Two rounds show that the asking repeats. For 7.77 the home tab must also show Mode 7.77 and
  // 7.771, where the extra digit tells the revenue from the load.
  for (const loadPower of ['7.77', '8.88']) {
    await tellLoad(loadPower);
    // Another member of the home chose another mode.
    await page.route('**/getCurrStrategy', (route) => route.fulfill({ json: { code: '200', data: { strategyModeName: `Mode ${loadPower}` } } }));
    await page.route('**/getHomeStatistics**', (route) => route.fulfill({ json: { code: '200', data: { todayRevenue: `${loadPower}1` } } }));
    await page.clock.fastForward(minutes * 60_000);
    await load(loadPower).first().waitFor();
    if (tab === 'Home') for (const figure of [`Mode ${loadPower}`, `${loadPower}1`]) await page.getByText(figure).first().waitFor();
  }
  await page.route('**/getHomeRunStatus**', refuse());
  // The home tab has to drop 8.88 after these 5 minutes, the energy tab after 1 + 5.
  await page.clock.fastForward(minutes * 60_000);
  // That tab keeps what it has for a while.
  if (tab === 'Energy') await page.clock.fastForward(5 * 60_000);
  await expect.poll(() => load('8.88').count()).toBe(0);
  // After a failure it doesn't wait for the next round.
  await tellLoad('9.99');
  // 31 seconds is shorter than the round of either tab, so a new load by then comes from an
  // earlier retry.
  await page.clock.fastForward(31_000);
  await load('9.99').first().waitFor();
});

it('waits for slow answers: nothing moves when they arrive, and nothing is called unknown before', async () => {
  const page = await app.signIn('owner');
  await siteName(page, 'Harbour House').waitFor();
  // One hold for both calls, so that the page can be measured and read before either answer
  // arrives.
  const answers = await hold(page, /getHomeFixElePrice|getHomeSecurityStatus/);
  await page.reload();
  const load = page.getByText('Load', { exact: true });
  await load.waitFor();
  const before = await load.boundingBox();
  await page.getByText('Access', { exact: true }).waitFor();
  expect(await page.getByText('Unknown').count()).toBe(0);
  answers.release();
  await page.getByTestId('home-ele-price-entry').waitFor();
  // Zero digits allow a difference of less than half a pixel. The price entry is awaited first,
  // because a shift could only show once the answer is drawn.
  expect((await load.boundingBox())!.y).toBeCloseTo(before!.y, 0);
});

it('opens the site that a link names, and no other one before', async () => {
  const page = await app.signIn('owner');
  await siteName(page, 'Harbour House').waitFor();
  // Keeps the list of sites back, so that the screen can be looked at before the list has named
  // the site of the link.
  const list = await hold(page, '**/container/page');
  // Set up before the page opens. This answer tells that the app is running and asking, so that
  // the pause after it measures something.
  const counted = page.waitForResponse('**/getUnReadCount');
  await page.goto(`${app.demo.address}/page/home/detail?homeId=1002&familyName=Berlin%20Flat`);
  await counted;
  // Time enough for the site that was chosen before.
  await pause(page, 500);
  expect(await siteNames(page, 'Harbour House').filter({ visible: true }).count()).toBe(0);
  list.release();
  await siteName(page, 'Berlin Flat').waitFor();
  await page.getByRole('button', { name: 'Devices' }).click();
  await page.waitForURL('**/device');
});

it('asks the service, not the link, for the name of a site that the list has not reached', async () => {
  const page = await app.signIn('installer');
  await page.route('**/container/page', async (route) => {
    // A page size below 100 marks the short request, whose answer loses the site; a larger one
    // keeps it. String() makes an id sent as a number match too.
    const isFirstPage = (route.request().postDataJSON() as { pageSize: number }).pageSize < 100;
    const response = await route.fetch();
    const answer = (await response.json()) as { data: { list: { containerId: string }[] } };
    if (isFirstPage) answer.data.list = answer.data.list.filter(({ containerId }) => String(containerId) !== '1002');
    await route.fulfill({ json: answer });
  });
  await page.goto(`${app.demo.address}/page/home/detail?containerId=1002&containerName=Harmless%20old%20test`);
  await siteName(page, 'Berlin Flat').waitFor();
  expect(await page.getByText('Harmless old test').count()).toBe(0);
});

it('calls unknown what it could not read', async () => {
  const page = await app.signIn('owner');
  await siteName(page, 'Harbour House').waitFor();
  // A success that carries nothing. The next one carries fields of the wrong kind, such as an
  // object for a power. Neither can be told from a good answer by its code.
  const empty = (route: Route) => route.fulfill({ json: { code: '200', data: null } });
  const garbled = (route: Route) => route.fulfill({ json: { code: '200', data: { esPower: {}, esSoc: {}, gridPower: '--', pcsOverviewDTO: null } } });
  for (const answer of [refuse(), empty, garbled]) {
    await page.route(/\/(overview|statistics|scene|strategy)\//, answer);
    await page.reload();
    await page.getByText('Smart Scenes').waitFor();
    await page.getByText('Unknown').first().waitFor();
    // Unknown is on screen by now, so a count of zero doesn't come from a page that is still
    // empty. The second argument of expect names the claim when one fails.
    for (const claim of ['Normal', 'Online', 'Diesel Generator', '0 kW', '0%', 'Running', 'Standby', 'Security Guard Active'])
      expect(await page.getByText(claim, { exact: true }).count(), claim).toBe(0);
  }
});

it('runs a scene', async () => {
  const page = await app.signIn('owner');
  await page.getByRole('button', { name: 'Away' }).click();
  await page.getByRole('status').filter({ hasText: 'success' }).waitFor();
});

it('shows no powers of devices that an installer has unbound', async () => {
  const page = await app.signIn('installer');
  await selectBerlin(page);
  await page.getByText('Online', { exact: true }).waitFor();
  // A locator searches anew at each use, so this one serves before and after the unbinding.
  const inverter = page.getByRole('button', { name: /^Inverter/ }).filter({ visible: true });
  await page.getByRole('tab', { name: 'Energy' }).click();
  await page.getByRole('tab', { name: 'Assets' }).click();
  await inverter.waitFor();
  // The assets were opened first, so that the app has devices it could remember. With this call
  // refused from here on, no fresh answer can cover up old ones.
  await page.route('**/searchSiteDeviceMonitor', refuse());
  await page.getByRole('tab', { name: 'Home', exact: true }).click();
  await page.getByRole('button', { name: 'More' }).click();
  await page.getByText('Unbind Device').click();
  await confirmDialog(page, 'Unbind Device', 'Confirm');
  await confirmDialog(page, 'Unbind succeeded');
  await page.getByText('Online', { exact: true }).waitFor({ state: 'detached' });
  // Matches a text that is nothing but a power, such as 3.2 kW.
  expect(await page.getByText(/^[\d.]+ kW$/).count()).toBe(0);
  await page.getByRole('tab', { name: 'Energy' }).click();
  // Assets has to be the selected tab, otherwise the missing inverter would prove nothing.
  await page.getByRole('tab', { name: 'Assets', selected: true }).waitFor();
  expect(await inverter.count()).toBe(0);
});

it('moves on to the next site when an installer deletes one, on the phone of who lives there as well', async () => {
  const resident = await app.signIn('owner');
  await resident.clock.install();
  await resident.getByRole('tab', { name: 'Energy' }).click();
  await siteName(resident, 'Harbour House').waitFor();
  const page = await app.signIn('installer');
  await siteName(page, 'Harbour House').waitFor();
  await page.getByRole('button', { name: 'More' }).click();
  await page.getByText('Delete Plant').click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await siteName(page, 'Harbour House').waitFor({ state: 'detached' });
  await page.getByText('Smart Scenes').waitFor();
  // One minute in the clock's minutes and seconds. Nobody touches the resident's page, so it has
  // to find out about the deletion by itself.
  await resident.clock.fastForward('01:00');
  await siteName(resident, 'Berlin Flat').waitFor();
});

it('tells an account without sites what to do', async () => {
  const page = await app.signIn('owner');
  await page.route('**/container/page', (route) =>
    route.fulfill({ status: 200, contentType: 'application/json', body: JSON.stringify({ code: '200', success: true, data: { records: [], total: 0 } }) }),
  );
  await page.reload();
  await page.getByRole('button', { name: 'Join Plant' }).click();
  await page.waitForURL('**/page/scan?bizType=joinFamily');
});
