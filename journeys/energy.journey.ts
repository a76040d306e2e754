import type { Page, Response } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { hold, pause, refuse, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

type Device = { iotGatewaySn: string };
type DeviceAnswer = { data: { deviceTypes: { deviceList: Device[] }[] } };

const DEVICES = '**/searchSiteDeviceMonitor';
const MONITOR = '**/energy/load/monitor?**';
const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).filter({ visible: true }).click();
const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true });
const readSerials = async (response: Response) =>
  ((await response.json()) as DeviceAnswer).data.deviceTypes.flatMap(({ deviceList }) => deviceList.map(({ iotGatewaySn }) => `SN: ${iotGatewaySn}`));

async function readLoads(response: Response) {
  const { backup, nonBackup } = ((await response.json()) as { data: { smartPanel: Record<string, { energy: number }> } }).data.smartPanel;
  return [backup, nonBackup].map((load) => `${load!.energy.toLocaleString('en-AU', { maximumFractionDigits: 2 })} kWh`);
}

it('shows what each load used over the chosen period', async () => {
  const page = await app.signIn('owner');
  for (const open of [() => openTab(page, 'Energy'), () => page.getByRole('radio', { name: 'Year' }).first().click()]) {
    const [response] = await Promise.all([page.waitForResponse(MONITOR), open()]);
    for (const load of await readLoads(response)) await shown(page, load).first().waitFor();
  }

  // The year's figures must not pass for the month's.
  await page.route(MONITOR, (route) => route.fulfill({ json: { code: '200', data: { degraded: true, smartPanel: { backup: { energy: 77 } } } } }));
  await page.getByRole('radio', { name: 'Month' }).first().click();
  await expect.poll(() => page.getByRole('status', { name: 'Loading...' }).filter({ visible: true }).count()).toBe(0);
  await expect.poll(() => shown(page, '--').count()).toBeGreaterThanOrEqual(3);
  expect(await shown(page, '77 kWh').count()).toBe(0);
});

it('never shows the devices of one site under another, nor loses them when a refresh fails', async () => {
  const page = await app.signIn('owner');
  const [first] = await Promise.all([page.waitForResponse(DEVICES), openTab(page, 'Energy')]);
  const harbour = await readSerials(first);
  await openTab(page, 'Assets');
  for (const serial of harbour) await shown(page, serial).waitFor();

  await page.route(DEVICES, refuse());
  await Promise.all([page.waitForResponse(DEVICES), openTab(page, 'Battery')]);
  await openTab(page, 'All');
  for (const serial of harbour) await shown(page, serial).waitFor();
  await page.unroute(DEVICES);

  const devices = await hold(page, DEVICES);
  await page.getByRole('button', { name: 'Harbour House' }).filter({ visible: true }).click();
  await page.getByText('Berlin Flat').filter({ visible: true }).first().click();
  await page.waitForURL('**/home');
  await openTab(page, 'Energy');
  await shown(page, 'Loading...').waitFor();
  for (const serial of harbour) expect(await page.getByText(serial).count(), serial).toBe(0);
  const [second] = await Promise.all([page.waitForResponse(DEVICES), devices.release()]);
  for (const serial of await readSerials(second)) await shown(page, serial).waitFor();
});

it('shows all devices once those of the chosen type are gone, also when they are back', async () => {
  const page = await app.signIn('owner');
  let types = ['pcs', 'battery'];
  await page.route(DEVICES, (route) => {
    const deviceTypes = types.map((type) => ({ deviceTypeId: type, deviceTypeName: type, deviceList: [{ deviceId: type, deviceName: `My ${type}` }] }));
    return route.fulfill({ json: { code: '200', data: { deviceTypes } } });
  });
  await openTab(page, 'Energy');
  await openTab(page, 'Assets');
  await openTab(page, 'battery');
  await shown(page, 'My pcs').waitFor({ state: 'detached' });
  for (types of [['pcs'], ['pcs', 'battery']]) {
    await openTab(page, 'Home');
    await openTab(page, 'Energy');
    await shown(page, 'My pcs').waitFor();
    await expect.poll(() => shown(page, 'My battery').count()).toBe(types.length - 1);
  }
});

it('shows no figures of some minutes ago as present ones', async () => {
  const page = await app.signIn('owner');
  await page.clock.install();
  await openTab(page, 'Energy');
  await openTab(page, 'Assets');
  await page.getByRole('button', { name: 'Show as a list' }).click();
  const battery = page.getByRole('button', { name: 'Battery', exact: true }).filter({ visible: true });
  await battery.filter({ hasText: /Online.*\d %/ }).waitFor();
  await page.route(DEVICES, refuse());
  await page.clock.fastForward('06:00');
  await battery.filter({ hasText: '-- %' }).waitFor();
  expect(await battery.textContent()).not.toContain('Online');
});

it('shows no figures of a day or month that is over as those of the present one', async () => {
  const page = await app.signIn('owner');
  await page.clock.install();
  const chooseMonth = () => page.getByRole('radio', { name: 'Month' }).first().click();
  for (const [open, days, withhold] of [
    [() => openTab(page, 'Energy'), 1, () => page.route(MONITOR, refuse())],
    // An answer that is late tells no more than a refusal.
    [chooseMonth, 31, () => hold(page, MONITOR)],
  ] as const) {
    const [response] = await Promise.all([page.waitForResponse(MONITOR), open()]);
    const [load] = await readLoads(response);
    await shown(page, load!).first().waitFor();
    await withhold();
    await page.clock.fastForward(days * 86_400_000);
    await shown(page, load!).first().waitFor({ state: 'detached' });
    await page.unroute(MONITOR);
  }
});

it('shows neither last month’s savings as those of this one, nor the charge of yesterday as that of the last 24 hours', async () => {
  const page = await app.signIn('owner');
  // Tomorrow is still the same month.
  await page.clock.install({ time: new Date().setDate(14) });
  await openTab(page, 'Energy');
  for (const text of ['Savings This Month', 'Standby']) await shown(page, text).waitFor();
  await page.route('**/listHomeSoc?**', refuse('No curve'));
  await page.route('**/getCurrentMonthBill', refuse('No bill'));
  await page.clock.fastForward('14:00:00');
  await shown(page, 'No curve').waitFor();
  await shown(page, 'Savings This Month').waitFor();
  await page.clock.fastForward(31 * 86_400_000);
  await shown(page, 'No bill').waitFor();
});

it('starts and stops charging, and says why it could not', async () => {
  const page = await app.signIn('owner');
  await openTab(page, 'Energy');
  const [start, stop] = ['Start Charging', 'Stop Charging'].map((name) => page.getByRole('button', { name }));
  // The sample car charges at night.
  const possible = page.getByRole('button', { name: /^St(art|op) Charging$/ }).and(page.locator(':enabled'));
  const wasCharging = (await possible.textContent()) === 'Stop Charging';
  await possible.click();
  if (wasCharging) await start!.click();
  await toast(page, 'Establishing the charging connection').waitFor();
  await shown(page, 'Charging Power').waitFor();

  await page.route('**/monitor/control', refuse('Locked by the car', '409'));
  await stop!.click();
  await toast(page, 'Locked by the car').waitFor();
  await page.unroute('**/monitor/control');
  await stop!.click();
  await start!.and(page.locator(':enabled')).waitFor();
});

it('still tells what the charger does when one comes back to the tab', async () => {
  const page = await app.signIn('owner');
  const data = { status: 2, canStartCharging: true };
  await page.route('**/monitor/status', (route) => route.fulfill({ json: { code: '200', data } }));
  await openTab(page, 'Energy');
  await shown(page, 'Charging connector connected').waitFor();
  await openTab(page, 'Home');
  await page.route('**/monitor/status', refuse());
  const asked = page.waitForResponse('**/monitor/status');
  await openTab(page, 'Energy');
  await asked;
  await pause(page, 500);
  await shown(page, 'Charging connector connected').waitFor();
  expect(await page.getByRole('button', { name: 'Start Charging' }).isEnabled()).toBe(true);
});
