import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { startApp } from './app';
import { button, confirmDialog, dialogWith, field, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());
beforeEach(() => app.demo.neighbourhood.setPhone({ state: 'poweredOn', isAllowed: true }));

const WIFI = { name: 'Carter Home', password: 'magpie-at-dawn' };

const shown = (page: Page, text: string | RegExp) => page.getByText(text, typeof text === 'string' ? { exact: true } : {}).filter({ visible: true });
const next = (page: Page) => button(page, 'Next').click();

/** Opens the wizard from the smart-home tab and confirms a model. */
async function chooseModel(page: Page, model: string) {
  await page.goto(`${app.demo.address}/smartHome`);
  await button(page, 'Add device').first().click();
  await page.getByRole('tab', { name: 'By Model' }).click();
  await button(page, model).click();
  await confirmDialog(page, 'Confirm device');
}

async function typeSerial(page: Page, serial: string) {
  await button(page, /^Enter (device serial number|CPID code)$/).click();
  await page.getByRole('textbox').filter({ visible: true }).fill(serial);
  await next(page);
}

const connect = (page: Page, name: string) => shown(page, name).locator('xpath=../..').getByRole('button', { name: 'Connect', exact: true }).click();

async function pickWifi(page: Page, name = WIFI.name) {
  await button(page, /^Wi-Fi Name/).click();
  await dialogWith(page, 'Select Wi-Fi Network').getByRole('button', { name, exact: true }).click();
}

/** Gives the device a name, and sees it in its list. */
async function finish(page: Page, name: string) {
  await field(page, 'Device name').fill(name);
  await button(page, 'Done').click();
  await confirmDialog(page, 'Complete Device Setup');
  await toast(page, 'Added successfully').waitFor();
  await page.waitForURL('**/smartHome');
}

it('a charger joins the Wi-Fi after a mistyped password, and a second one with its number is refused', async () => {
  const page = await app.signIn('owner');
  await chooseModel(page, 'EVC P7');
  await typeSerial(page, 'ZDEV07K2604120000042');
  await connect(page, 'ZOZ1.1-0042');
  await pickWifi(page);
  await field(page, 'Wi-Fi Password').fill('magpie-at-dusk');
  await next(page);
  await toast(page, 'Send failed: ').waitFor();
  expect(await field(page, 'Wi-Fi Password').inputValue()).toBe('magpie-at-dusk');
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  await next(page);
  await finish(page, 'Garage charger');

  await chooseModel(page, 'EVC P7');
  await typeSerial(page, 'ZDEV07K2604120000042');
  await toast(page, 'This device has already been bound').waitFor();
});
