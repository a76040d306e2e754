import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, confirmDialog, field, refuse, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const CHARGER = '/page/devices-v2/devices/chargingPile?deviceId=1001-charger&homeId=1001&deviceTypeId=charging_pile';

/** What the charger itself reports from now on. */
async function report(page: Page, status: number) {
  await page.unroute('**/charging/monitor/status');
  const data = { status, canStartCharging: status === 2 || status === 4, canStopCharging: status === 3, power: '7.36', powerUnit: 'kW' };
  await page.route('**/charging/monitor/status', (route) => route.fulfill({ json: { code: '200', data } }));
}

it('an owner charges the car, and hears it when the charger does not follow', async () => {
  const page = await app.signIn('owner');
  await report(page, 2);
  await page.goto(app.demo.address + CHARGER);
  const commands: unknown[] = [];
  await page.route('**/monitor/control', refuse('The car is not ready'));
  await button(page, 'Start Charging').click();
  await toast(page, 'Failed to start charging').waitFor();
  await page.unroute('**/monitor/control');
  await page.route('**/monitor/control', async (route) => {
    commands.push(route.request().postDataJSON());
    await route.fulfill({ json: { code: '200', data: true } });
  });
  await button(page, 'Start Charging').dblclick();
  await page.getByText('Connecting', { exact: true }).waitFor();
  expect(commands).toEqual([{ deviceId: '1001-charger', containerId: '1001', command: 1 }]);
  await report(page, 3);
  await page.getByText('Charging', { exact: true }).waitFor();
  await page.getByText('7.36kW').waitFor();
  await button(page, 'Stop Charging').click();
  await toast(page, 'Charging stopped').waitFor();
  expect(commands).toHaveLength(2);
  await report(page, 1);
  await toast(page, 'Connector unplugged').waitFor();
  await report(page, 0);
  await page.getByText('Device offline').waitFor();
});

it('an owner plans charges, switches them and deletes them', async () => {
  const page = await app.signIn('owner', { path: CHARGER });
  await button(page, /^Scheduled Charging/).click();
  await button(page, 'Add Rule').click();
  await page.getByRole('tab', { name: 'Repeat' }).click();
  await button(page, 'Save').click();
  await toast(page, 'Select at least one weekday').waitFor();
  await button(page, 'Tue').click();
  await button(page, /^Charging start time/).click();
  await confirmTime(page);
  await field(page, 'Custom charging duration').fill('49');
  await button(page, 'Save').click();
  await toast(page, 'between 0 and 48 hours').waitFor();
  await field(page, 'Custom charging duration').fill('2,5');
  await button(page, 'Back').click();
  await confirmDialog(page, 'unsaved', 'No');
  await button(page, 'Save').click();
  await button(page, /^Tue, /).click();
  await expect.poll(() => field(page, 'Custom charging duration').inputValue()).toBe('2.5');
  await button(page, 'Delete').click();
  await toast(page, 'Deleted successfully').waitFor();
  await page.getByRole('switch', { name: /^Sat, Sun/ }).click();
  await page.getByRole('switch', { name: /^Sat, Sun/, checked: true }).waitFor();
  expect(await button(page, /^Tue, /).count()).toBe(0);
});

async function confirmTime(page: Page) {
  await page.getByRole('dialog').filter({ visible: true }).getByText('Confirm').click();
}
