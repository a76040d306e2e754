import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { failures } from '../demo/cameraCloud';
import { startApp } from './app';
import {
  button,
  confirmDialog,
  field,
  goBack,
  hold,
  letMomentPass,
  liftFinger,
  openAssistant,
  pause,
  refuse,
  returnToApp,
  retype,
  takeClock,
  toast,
} from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const GARDEN = 'C10000001';
const GARAGE = 'C10000002';
const camera = (id: string) => `/page/smartHome/camera?deviceId=1001-${id}`;

beforeEach(() => {
  for (const serial of [GARDEN, GARAGE]) app.demo.cameras.behave(serial, {});
  app.demo.cameras.setAlbum(true);
});

const watched = () => app.demo.cameras.listWatched();
const picture = (page: Page) => page.locator('video').filter({ visible: true });

async function playRecording(page: Page) {
  await page.getByRole('tab', { name: 'Record' }).click();
  await button(page, 'Previous day').click();
  await button(page, /^Recording from/)
    .first()
    .click();
}

it('shows a camera live, turns it while a finger rests on the pad, and lets go of it when the page is left', async () => {
  const page = await app.signIn('owner');
  await page.goto(`${app.demo.address}${camera('camera-2')}`);
  await picture(page).waitFor();
  expect(watched()).toEqual([GARAGE]);

  const right = (await button(page, 'Turn right').boundingBox())!;
  const before = app.demo.cameras.getHead(GARAGE).pan;
  await page.mouse.move(right.x + 20, right.y + 22);
  await page.mouse.down();
  await expect.poll(() => app.demo.cameras.getHead(GARAGE).pan).toBeGreaterThan(before);
  await page.mouse.up();
  await expect.poll(() => app.demo.cameras.getHead(GARAGE).panSpeed).toBe(0);

  await page.getByRole('radio', { name: 'Front garden camera' }).click();
  await page.getByRole('heading', { name: 'Front garden camera' }).waitFor();
  await expect.poll(watched).toEqual([GARDEN]);
  await goBack(page, 1);
  await page.waitForURL('**/home');
  await expect.poll(watched).toEqual([]);
});

it('calls a camera offline only while the service says so, and plays nothing behind that', async () => {
  const page = await app.signIn('owner');
  await takeClock(page);
  let status = 1;
  await page.route('**/getCameraList', async (route) => {
    const json = (await (await route.fetch()).json()) as { data: object[] };
    await route.fulfill({ json: { ...json, data: json.data.map((one) => ({ ...one, status })) } });
  });
  await button(page, 'Camera').click();
  await picture(page).waitFor();
  await button(page, 'Enter fullscreen').click();
  await picture(page).waitFor();
  status = 0;
  // The list is read once a minute.
  await page.clock.fastForward(60_000);
  const help = page.getByRole('dialog', { name: 'Device is offline' });
  await help.waitFor();
  // Long enough for the picture to go on at its former size.
  await pause(page, 1000);
  expect(watched()).toEqual([]);
  await help.getByRole('button', { name: 'Back' }).click();
  await page.waitForURL('**/home');

  // It has been switched on again, and the list from before no longer counts.
  status = 1;
  await letMomentPass(page);
  const list = await hold(page, '**/getCameraList', { answer: (route) => route.fallback() });
  await button(page, 'Camera').click();
  await page.getByText('Loading...').filter({ visible: true }).waitFor();
  await pause(page, 500);
  expect(await help.count()).toBe(0);
  list.release();
  await picture(page).waitFor();
});

it('asks for the code of a camera that the known one no longer opens', async () => {
  app.demo.cameras.behave(GARDEN, { code: 'Gate42' });
  const page = await app.signIn('owner', { path: camera('camera-1') });
  await button(page, 'Tap to enter password to unlock').click();
  const dialog = page.getByRole('dialog', { name: 'Enter Encryption Password' });
  await field(page, 'Enter password').fill('wrong');
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  await dialog.getByText('This password does not open the camera').waitFor();
  await field(page, 'Enter password').fill(' Gate42 ');
  const answer = await hold(page, '**/updateYsCameraPassword');
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  // Nobody has to wait for the answer.
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await dialog.waitFor({ state: 'detached' });
  answer.release();
  await confirmDialog(page, 'Updated successfully');
  await picture(page).waitFor();

  // The service has kept it.
  await page.reload();
  await picture(page).waitFor();
});

it('plays on with a new token, and gives up on a camera that has gone offline', async () => {
  const page = await app.signIn('owner', { path: camera('camera-2') });
  await picture(page).waitFor();
  const token = await hold(page, '**/getYsToken');
  app.demo.cameras.expireTokens();
  await picture(page).waitFor({ state: 'detached' });
  token.release();
  await picture(page).waitFor();

  // Tokens that open nothing are asked for a few times only; who presses Play asks again.
  let asked = 0;
  const lastDue = Promise.withResolvers<void>();
  await page.route('**/getYsToken', async (route) => {
    asked += 1;
    if (asked === 3) await lastDue.promise;
    await route.fulfill({ json: { code: '200', data: `useless-${asked}` } });
  });
  app.demo.cameras.expireTokens();
  await expect.poll(() => asked).toBe(3);
  const failure = page.getByText('AccessToken is invalid or expired');
  await failure.waitFor();
  const isTried = failure.waitFor({ state: 'detached' });
  lastDue.resolve();
  await isTried;
  await failure.waitFor();
  expect(asked).toBe(3);
  await page.unroute('**/getYsToken');
  await button(page, 'Play').click();
  await picture(page).waitFor();

  await button(page, 'Enter fullscreen').click();
  await picture(page).waitFor();
  app.demo.cameras.behave(GARAGE, { failure: failures.interrupted });
  const help = page.getByRole('dialog', { name: 'Device is offline' });
  await page.getByLabel('Exit fullscreen').first().waitFor({ state: 'detached' });
  await help.getByText('1. Make sure the device has power').waitFor();
  expect(watched()).toEqual([]);
  await help.getByRole('button', { name: 'Back' }).click();
  await page.waitForURL('**/home');
});

it('shows no picture any more to who was removed from the home', async () => {
  const page = await app.signIn('member', { path: camera('camera-2') });
  await picture(page).waitFor();
  await returnToApp(page, () => expect.poll(watched).toEqual([]));
  await picture(page).waitFor();
  await returnToApp(page, async () => {
    await expect.poll(watched).toEqual([]);
    await page.route('**/getCameraList', (route) => route.abort());
  });
  // Nothing that one taps brings a picture before the service has said whose home it is.
  for (const name of ['Front garden camera', 'Garage camera']) {
    await page.getByRole('radio', { name }).click();
    await page.getByRole('heading', { name }).waitFor();
  }
  await button(page, 'Enter fullscreen').click();
  await pause(page, 2000);
  expect(watched()).toEqual([]);
  await page.getByRole('alert').getByText('Could not load').waitFor();
  await button(page, 'Exit fullscreen').last().click();
  expect(await button(page, 'Turn right').isDisabled()).toBe(true);
  await page.getByRole('tab', { name: 'Record' }).click();
  await button(page, 'Previous day').click();
  await pause(page, 1000);
  expect(await button(page, /^Recording from/).count()).toBe(0);
  await page.getByRole('tab', { name: 'Live' }).click();

  await page.unroute('**/getCameraList');
  await page.route('**/getCameraList', refuse('This plant is not yours to see', '403'));
  await returnToApp(page);
  await page.getByRole('alert').getByText('This plant is not yours to see').waitFor();
  expect(watched()).toEqual([]);
});

it('streams nothing while another page is in front or the app is put away', async () => {
  const page = await app.signIn('owner', { path: camera('camera-2') });
  await picture(page).waitFor();
  await playRecording(page);
  await page.getByRole('slider', { name: 'Position in the recording' }).waitFor();
  await picture(page).waitFor();

  // Live may be asked for before the service has said again whose home it is.
  const list = await hold(page, '**/getCameraList');
  await returnToApp(page);
  await page.getByRole('tab', { name: 'Live' }).click();
  list.release();
  await button(page, 'Turn right').and(page.locator(':enabled')).waitFor();
  await picture(page).waitFor();
  expect(await page.getByRole('slider', { name: 'Position in the recording' }).count()).toBe(0);

  await playRecording(page);
  await page.getByRole('slider', { name: 'Position in the recording' }).waitFor();
  await picture(page).waitFor();
  await openAssistant(page);
  // Long enough for a live picture to begin.
  await pause(page, 1500);
  expect(watched()).toEqual([]);

  const token = await hold(page, '**/getYsToken');
  await page.goto(`${app.demo.address}${camera('camera-2')}`);
  await page.getByRole('radio', { name: 'Garage camera' }).waitFor();
  await returnToApp(page, async () => {
    const isThere = page.waitForResponse('**/getYsToken');
    token.release();
    await isThere;
    await pause(page, 1500);
    expect(watched()).toEqual([]);
  });
  await picture(page).waitFor();
});

it('plays a recording, keeps its place while the screen turns, and saves it to the album', async () => {
  const page = await app.signIn('owner', { path: camera('camera-2') });
  await picture(page).waitFor();
  await playRecording(page);
  const place = page.getByRole('slider', { name: 'Position in the recording' });
  await picture(page).waitFor();
  await place.focus();
  for (let key = 0; key < 6; key++) await place.press('ArrowRight');
  const getPlace = async () => Number(await place.getAttribute('aria-valuenow'));
  await expect.poll(getPlace).toBeGreaterThanOrEqual(6);
  await button(page, 'Pause').click();
  // The place follows once a second.
  await letMomentPass(page);
  const paused = await getPlace();

  await button(page, 'Enter fullscreen').click();
  await button(page, 'Exit fullscreen').last().click();
  await picture(page).waitFor();
  await button(page, 'Play').waitFor();
  await letMomentPass(page);
  expect(await getPlace()).toBe(paused);

  const runsFromItsStart = async () => {
    await expect.poll(async () => [2, 3, 4, 5].includes(await getPlace())).toBe(true);
    await button(page, 'Pause').waitFor();
  };
  const clip = (index: number) => button(page, /^Recording from/).nth(index);
  await button(page, 'Play').click();
  for (const again of [button(page, 'Play'), clip(0)]) {
    await place.press('End');
    await button(page, 'Play').waitFor();
    await again.click();
    await runsFromItsStart();
  }
  // One that failed before its first picture has no place to go on from.
  app.demo.cameras.behave(GARAGE, { failure: failures.busy });
  await clip(1).click();
  await button(page, 'Play').waitFor();
  app.demo.cameras.behave(GARAGE, {});
  await button(page, 'Play').click();
  await runsFromItsStart();

  const save = async () => {
    await button(page, 'Download recording').click();
    await button(page, 'Continue').click();
  };
  app.demo.cameras.setAlbum(false);
  await save();
  await toast(page, 'Media library permission required').waitFor();
  app.demo.cameras.setAlbum(true);
  const [file] = await Promise.all([page.waitForEvent('download'), save()]);
  expect(file.suggestedFilename()).toMatch(/^ez_\d+_\d+\.mp4$/);
  await toast(page, 'Saved to album').waitFor();
});

it('renames a camera everywhere', async () => {
  const page = await app.signIn('owner', { path: camera('camera-2') });
  await button(page, 'Rename camera').click();
  await retype(page, 'Camera Name', 'Given up');
  // Another camera ends the editing for good.
  for (const name of ['Front garden camera', 'Garage camera']) {
    await page.getByRole('radio', { name }).click();
    await page.getByRole('heading', { name }).waitFor();
  }
  await button(page, 'Rename camera').click();
  await retype(page, 'Camera Name', 'Workshop');
  await liftFinger(page);
  await page.route('**/updateYsCameraName', refuse('This name is taken'), { times: 1 });
  await button(page, 'Save').click();
  await confirmDialog(page, 'This name is taken');
  await button(page, 'Save').click();
  await confirmDialog(page, 'Saved successfully');
  await page.getByRole('heading', { name: 'Workshop' }).waitFor();
  await page.getByRole('radio', { name: 'Workshop' }).waitFor();
  await page.reload();
  await page.getByRole('heading', { name: 'Workshop' }).waitFor();
});

it('shows a camera over the assistant, large or small, and says what to do when it is offline', async () => {
  const page = await app.signIn('owner', { path: '/page/ai' });
  const assistant = page.frameLocator('iframe[title="Lumora AI"]');
  const show = () => assistant.getByRole('button', { name: 'Show the garage' }).click();
  await show();
  await picture(page).waitFor();
  await button(page, 'Fullscreen').click();
  await button(page, 'Exit fullscreen').first().click();
  await button(page, 'Fullscreen').waitFor();
  app.demo.cameras.behave(GARAGE, { failure: failures.offline });
  await page.getByText('Check its power and connection, then try again.').waitFor();
  app.demo.cameras.behave(GARAGE, {});
  await button(page, 'Try again').click();
  await picture(page).waitFor();
  await button(page, 'Close preview').click();
  await expect.poll(watched).toEqual([]);
  await assistant.getByText('Here you are.').waitFor();
});
