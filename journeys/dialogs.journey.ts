import { afterAll, beforeAll, expect, it } from 'vitest';
import { formatDayKeyFromTs } from '../src/lib/siteTime';
import { startApp } from './app';
import { button, doubleTap, findMiddle, hold, letMomentPass, pause, stopClock, takeClock } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

it('a sheet takes the keyboard, keeps the page below out of reach, and gives both back', async () => {
  const page = await app.signIn('owner', { path: '/page/user/settings' });
  const row = button(page, /^Language/);
  await row.focus();
  await page.keyboard.press('Enter');
  const sheet = page.getByRole('dialog', { name: 'Language' });
  await sheet.waitFor();
  const focus = () => page.evaluate(() => document.activeElement?.closest('[role=dialog]') !== null);
  await expect.poll(focus).toBe(true);
  await button(page, /^About/).evaluate((element) => (element as HTMLElement).focus());
  expect(await focus()).toBe(true);

  await page.keyboard.press('Escape');
  await sheet.waitFor({ state: 'detached' });
  await expect.poll(() => row.evaluate((element) => element === document.activeElement)).toBe(true);
});

it.each([
  ['installer', '/home', 'More', 'Delete Plant'],
  ['owner', '/page/smartHome/device?devId=1001-socket-tv&devTypeId=smartSocket', 'More actions', 'Delete device'],
] as const)('the keyboard is back where the %s began once the question behind a choice is closed', async (kind, path, opener, entry) => {
  const page = await app.signIn(kind, { path });
  const start = button(page, new RegExp(`^${opener}$`));
  await start.focus();
  await page.keyboard.press('Enter');
  const choices = page.getByRole('dialog', { name: 'More actions' });
  const choice = choices.locator('button, [role=menuitem]').filter({ hasText: entry });
  // Once it could be clicked: nobody presses a choice that is still on its way up.
  await choice.click({ trial: true });
  await choice.press('Enter');
  const question = page.getByRole('dialog', { name: entry });
  await question.waitFor();
  await choices.waitFor({ state: 'detached' });
  // One too many: it doesn't answer.
  await page.keyboard.press('Enter');
  await pause(page, 500);
  expect(await question.isVisible()).toBe(true);
  await page.keyboard.press('Escape');
  await question.waitFor({ state: 'detached' });
  await expect.poll(() => start.evaluate((element) => element === document.activeElement)).toBe(true);
});

it('the second tap of a double tap on an alert does nothing to the page below', async () => {
  const page = await app.signIn('owner');
  await takeClock(page);
  await button(page, 'Harbour House').click();
  await button(page, /^Beach Cottage /).click();
  const confirm = button(page, 'Confirm');
  await confirm.waitFor();
  await pause(page, 500);
  const place = await findMiddle(confirm);
  await doubleTap(page, () => page.touchscreen.tap(...place));
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await pause(page, 500);
  expect(new URL(page.url()).pathname).toBe('/page/home');
});

it('a double tap opens a sheet and leaves it open', async () => {
  const page = await app.signIn('owner', { path: '/page/user/settings' });
  await takeClock(page);
  const row = button(page, /^Language/);
  await row.waitFor();
  const place = await findMiddle(row);
  await doubleTap(page, () => page.touchscreen.tap(...place));
  await pause(page, 1000);
  expect(await page.getByRole('dialog', { name: 'Language' }).isVisible()).toBe(true);
});

it('a sheet goes with its page, also before it has begun to move', async () => {
  const page = await app.signIn('owner');
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await page.getByRole('tab', { name: 'Profile' }).click();
  for (const frames of [1, 2, 3, 4]) {
    await button(page, 'Settings').click();
    await button(page, /^Language/).evaluate(async (row, count) => {
      (row as HTMLElement).click();
      for (let left = count; left > 0; left--) await new Promise(requestAnimationFrame);
      history.back();
    }, frames);
    await button(page, 'Settings').waitFor();
    await letMomentPass(page);
    expect(await button(page, 'Close').count(), `after ${frames} frames`).toBe(0);
  }
});

it('quick taps on a calendar arrow all count, though it names another month after each', async () => {
  const page = await app.signIn('owner', { path: '/page/devices-v2/devices/inverter?deviceId=1001-inverter&homeId=1001' });
  await page.getByRole('tab', { name: 'Analysis' }).click();
  const today = formatDayKeyFromTs(Date.now(), 'Australia/Sydney');
  await button(page, today).first().click();
  const earlier = (months: number) => new Date(Date.UTC(Number(today.slice(0, 4)), Number(today.slice(5, 7)) - 1 - months)).toISOString().slice(0, 7);
  await button(page, earlier(1)).waitFor();
  await pause(page, 500);
  await button(page, earlier(1)).dblclick();
  await button(page, earlier(3)).waitFor();
});

it('quick taps on Back lead back page by page', async () => {
  const page = await app.signIn('owner', { path: '/user' });
  await takeClock(page);
  await button(page, 'Settings').click();
  await letMomentPass(page);
  await button(page, 'About Us').click();
  await letMomentPass(page);
  const place = await findMiddle(button(page, 'Back'));
  await stopClock(page);
  await page.touchscreen.tap(...place);
  await page.waitForURL('**/settings');
  for (let taps = 0; taps < 2; taps++) {
    await page.clock.runFor(300);
    await page.touchscreen.tap(...place);
  }
  await page.clock.resume();
  await page.waitForURL('**/user');
});

it('a dialog waits for the end of the start-up animation', async () => {
  const page = await app.signIn('owner');
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  // The animation itself may come later than what the dialog tells of.
  const player = await hold(page, /QuonSplash-\w+\.js/);
  const read = page.waitForResponse('**/actionType/tree');
  await page.goto(`${app.demo.address}/page/smartHome/device?devId=1001-siren-garage&devTypeId=smartSiren`);
  const poster = page.locator('img[src*="splash"]');
  await poster.waitFor({ state: 'attached' });
  await read;
  await pause(page, 500);
  player.release();
  await page.getByRole('dialog', { name: 'Device is offline' }).waitFor();
  expect(await poster.count()).toBe(0);
});
