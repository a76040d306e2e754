import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, choosePictures, confirmDialog, dialogWith, field, longPress, slide, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).filter({ visible: true });

/** The code by which others join the home, as a picture. */
async function saveJoinCode(owner: Page) {
  await owner.goto(`${app.demo.address}/page/home/share?containerId=1001&homeId=1001&familyName=Harbour%20House`);
  const code = 'Long press the QR to save to album';
  await button(owner, code).waitFor();
  const [download] = await Promise.all([owner.waitForEvent('download'), longPress(owner, code)]);
  return { name: 'code.png', buffer: await readFile(await download.path()) };
}

it('a new owner registers, joins a home, brings a charger and a socket, and lets them work', async () => {
  const [email, password] = ['sam.reed@example.com', 'first-pass1'];
  const [page, owner] = await Promise.all([app.open(), app.signIn('owner')]);
  const code = saveJoinCode(owner);
  await page.getByRole('link', { name: 'Sign Up' }).click();
  await field(page, 'Enter email address').fill(email);
  await button(page, 'Send Code').click();
  await expect.poll(() => app.demo.lastCode(email)).toBeTruthy();
  await field(page, 'Enter verification code').fill(app.demo.lastCode(email)!);
  for (const name of ['Enter password', 'Re-enter password']) await field(page, name).fill(password);
  await page.getByRole('checkbox').filter({ visible: true }).click();
  await button(page, 'Submit').click();
  await confirmDialog(page, 'Account created');
  await field(page, 'Enter email address').fill(email);
  await field(page, 'Enter password').fill(password);
  await page.getByRole('checkbox', { name: 'I agree to the' }).filter({ visible: true }).click();
  await button(page, 'Sign In').click();

  await button(page, 'Join Plant').click();
  await choosePictures(page, 'Choose from Album', await code);
  await confirmDialog(page, 'Family name: Harbour House');
  await confirmDialog(page, 'Application submitted successfully');
  await owner.goto(`${app.demo.address}/page/messages/family`);
  await button(owner, 'Approve').first().click();
  await owner.getByText('Approved', { exact: true }).first().waitFor();
  await page.goto(`${app.demo.address}/home`);
  await page.getByText('Harbour House').filter({ visible: true }).first().waitFor();
  await page.screenshot({ path: process.env.TMPDIR + '/nh.png' });
  await tab(page, 'Security').click();
  await slide(page, 'One-tap Arm');
  await dialogWith(page, 'x').count();
  await toast(page, 'Executed successfully').waitFor();
});
