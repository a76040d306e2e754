import type { Page } from 'playwright-core';
import { button, confirmDialog, dialogWith, field, letMomentPass, liftFinger, toast } from './steps';

/** The Wi-Fi that the sample devices can join. */
export const WIFI = { name: 'Carter Home', password: 'magpie-at-dawn' };

export const shown = (page: Page, text: string | RegExp) => page.getByText(text, typeof text === 'string' ? { exact: true } : {}).filter({ visible: true });

/** Two taps at once are a double tap and lead one step on. */
export async function next(page: Page) {
  await button(page, 'Next').click();
  await liftFinger(page);
}

/** Opens the wizard from the smart-home tab and confirms a model. */
export async function chooseModel(page: Page, model: string) {
  await page.getByRole('tab', { name: 'Smart Home', exact: true }).click();
  // Another device may just have been added.
  await letMomentPass(page);
  await button(page, 'Add device').first().click();
  await page.getByRole('tab', { name: 'By Model' }).click();
  await button(page, model).click();
  await confirmDialog(page, 'Confirm device');
}

export async function typeSerial(page: Page, serial: string) {
  await button(page, /^Enter (device serial number|CPID code)$/).click();
  await page.getByRole('textbox').filter({ visible: true }).fill(serial);
  await next(page);
}

export const connect = (page: Page, name: string) => shown(page, name).locator('xpath=../..').getByRole('button', { name: 'Connect', exact: true }).click();

export async function pickWifi(page: Page, name = WIFI.name) {
  await button(page, /^Wi-Fi Name/).click();
  await dialogWith(page, 'Select Wi-Fi Network').getByRole('button', { name, exact: true }).click();
}

/** Gives the device a name, and a room where it has one, and sees it in its list. */
export async function finish(page: Page, name: string, room?: string) {
  await field(page, 'Device name').fill(name);
  if (room) await button(page, room).click();
  await button(page, 'Done').click();
  await Promise.all([toast(page, 'Added successfully').waitFor(), confirmDialog(page, 'Complete Device Setup')]);
  await page.waitForURL('**/smartHome');
  if (room) {
    await page.getByRole('tab', { name: room }).click();
  } else {
    await page.getByRole('tab', { name: 'Energy' }).click();
    await page.getByRole('tab', { name: 'Assets' }).click();
  }
  await shown(page, name).waitFor();
}
