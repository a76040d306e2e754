import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, confirmDialog, hold, liftFinger, pause, refuse, retype, returnToApp, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const COMMAND = '**/v1/device/control';
const open = (page: Page, path: string) => page.goto(app.demo.address + path);
const tab = (page: Page, name: string) => page.getByRole('tab', { name }).filter({ visible: true });
const card = (page: Page, name: string) => page.getByRole('button', { name }).filter({ visible: true });
const places = (page: Page) =>
  page
    .getByRole('slider')
    .evaluateAll((handles) =>
      handles.sort((a, b) => a.getBoundingClientRect().y - b.getBoundingClientRect().y).map((handle) => handle.getAttribute('aria-label')),
    );

it('a lamp is switched from its card, and shows what it tells itself', async () => {
  const page = await app.signIn('owner');
  const sent: unknown[] = [];
  page.on('request', (request) => request.url().endsWith('/v1/device/control') && sent.push(request.postDataJSON()));
  await page.route('**/siteDeviceMonitorFlat', async (route) => {
    const answer = await (await route.fetch()).text();
    await route.fulfill({
      body: answer.replaceAll('"roomName":"Living room"', '"roomName":"Living room towards the garden"'),
      contentType: 'application/json',
    });
  });
  await open(page, '/smartHome');
  await tab(page, 'Living room').click();
  const lamp = page.getByRole('switch', { name: 'Living room lamp' });
  await expect.poll(() => lamp.getAttribute('aria-checked')).toBe('true');
  // The room's name gives way to what a device tells.
  const curtain = card(page, 'Living room curtain').getByText(/^(Open|Closed)$/);
  expect(await curtain.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0);

  await lamp.dblclick({ force: true });
  await expect.poll(() => lamp.getAttribute('aria-checked'), { timeout: 8000 }).toBe('false');
  expect(sent).toEqual([{ homeId: '1001', deviceId: '1001-lamp-living', actionItemField: 'switchOff', value: 0 }]);

  // The service takes the command, and the lamp never hears of it.
  await expect.poll(() => lamp.isEnabled()).toBe(true);
  await page.route(COMMAND, (route) => route.fulfill({ json: { code: '200' } }));
  await lamp.click();
  await toast(page, 'The command was sent, but the device has not confirmed it yet').waitFor({ timeout: 20_000 });
  expect(await lamp.getAttribute('aria-checked')).toBe('false');

  // It goes offline under the finger.
  await page.unroute(COMMAND);
  await page.route(COMMAND, refuse('The device is offline', '409'));
  await lamp.click();
  await toast(page, 'Command dispatch failed：The device is offline').waitFor();
  expect(await lamp.getAttribute('aria-checked')).toBe('false');
});

it('a card soon shows what a scene has done, and what its lamp was told on a page that was left at once', async () => {
  const page = await app.signIn('owner');
  await open(page, '/smartHome');
  await tab(page, 'Bedroom').click();
  const light = page.getByRole('switch', { name: 'Bedroom light' });
  await light.waitFor();
  const follows = (isOn: boolean) => expect.poll(() => light.getAttribute('aria-checked'), { timeout: 12_000 }).toBe(String(isOn));

  const told = await hold(page, COMMAND);
  await card(page, 'Bedroom light').click();
  const power = page.getByRole('switch', { name: 'Switch' }).filter({ visible: true });
  const isOn = (await power.getAttribute('aria-checked')) === 'true';
  await Promise.all([page.waitForRequest(COMMAND), power.click()]);
  await Promise.all([page.waitForResponse('**/v1/device/siteDeviceMonitorFlat'), button(page, 'Back').click()]);
  told.release();
  await follows(!isOn);

  if (isOn) {
    await light.click();
    await follows(true);
  }
  // Ends the reads that follow the light's own command.
  await page.reload();
  await tab(page, 'Bedroom').click();
  await follows(true);
  await button(page, 'Away').click();
  await follows(false);
});

it('no states are shown that can no longer be read, and a slow room never shows under another name', async () => {
  const page = await app.signIn('owner');
  const TYPES = '**/v1/homeRoom/listDeviceStatusStatistics';
  await page.route(TYPES, refuse());
  await open(page, '/smartHome');
  await button(page, 'Retry').waitFor();
  await page.unroute(TYPES);
  await button(page, 'Retry').click();
  await page
    .getByText(/^Online\([1-9]\d*\)$/)
    .first()
    .waitFor();

  const LIST = '**/v1/device/siteDeviceMonitorFlat';
  const kitchen = await hold(page, /siteDeviceMonitorFlat$/, { only: (body) => body.includes('kitchen') });
  await tab(page, 'Kitchen').click();
  await liftFinger(page);
  await tab(page, 'Living room').click();
  await card(page, 'Living room lamp').waitFor();
  const late = page.waitForResponse((response) => Boolean(response.request().postData()?.includes('kitchen')));
  kitchen.release();
  await (await late).finished();
  await pause(page, 300);
  expect(await card(page, 'Kitchen gas sensor').count()).toBe(0);

  await page.route(LIST, refuse());
  await tab(page, 'Bedroom').click();
  await button(page, 'Retry').waitFor();
  await page.unroute(LIST);
  await button(page, 'Retry').click();
  await page.getByText('Bedroom', { exact: true }).nth(1).waitFor();

  const ROOMS = '**/v1/homeRoom/searchRooms';
  await page.route(ROOMS, refuse());
  await tab(page, 'Kitchen').click();
  await card(page, 'Kitchen gas sensor').waitFor();

  // Back on the whole home, what was counted before is no news.
  const counts = await hold(page, TYPES);
  await liftFinger(page);
  await tab(page, 'Whole Home').click();
  await card(page, 'Kitchen gas sensor').waitFor({ state: 'detached' });
  expect(await page.getByText(/^Online\(/).count()).toBe(0);
  counts.release();
  await page
    .getByText(/^Online\(/)
    .first()
    .waitFor();

  // Nor are they after a look at a room that didn't answer.
  await page.unroute(TYPES);
  const room = await hold(page, LIST);
  await tab(page, 'Bedroom').click();
  const later = await hold(page, TYPES);
  await tab(page, 'Whole Home').click();
  await page.getByRole('status', { name: 'Loading' }).filter({ visible: true }).waitFor();
  expect(await page.getByText(/^Online\(/).count()).toBe(0);
  room.release();
  later.release();
  await page
    .getByText(/^Online\(/)
    .first()
    .waitFor();

  // The rooms stayed as long as they were known.
  await page.reload();
  await button(page, 'Retry').waitFor();
  await page.unroute(ROOMS);
  await button(page, 'Retry').click();
  await tab(page, 'Kitchen').waitFor();
});

it('who comes back to a list finds their place in it, and no states of before', async () => {
  const page = await app.signIn('owner');
  await page.clock.install();
  await open(page, '/smartHome');
  const shutter = card(page, 'Roller shutter');
  await shutter.scrollIntoViewIfNeeded();
  const before = await shutter.boundingBox();
  await shutter.click();
  await card(page, 'Garage shutter').waitFor();
  const counts = await hold(page, '**/v1/homeRoom/listDeviceStatusStatistics');
  await page.clock.fastForward(66_000);
  await button(page, 'Back').click();
  await shutter.getByText('Online(--)').waitFor();
  expect(await shutter.boundingBox()).toEqual(before);
  counts.release();
  await shutter.getByText('Online(1)').waitFor();
  expect(await shutter.boundingBox()).toEqual(before);
});

it('rooms are added, put in order, deleted with devices in them, and filled again', async () => {
  const page = await app.signIn('owner');
  await open(page, '/smartHome');
  await button(page, 'Room Management').click();
  await button(page, 'Add room').click();
  await retype(page, 'Room name', 'Kitchen');
  await button(page, 'Save').click();
  await confirmDialog(page, 'There is a room of this name already');
  await retype(page, 'Room name', ' Study ');
  await Promise.all([toast(page, 'Added successfully').waitFor(), confirmDialog(page, 'Room name', 'Save')]);
  await expect.poll(() => places(page)).toEqual(['Living room', 'Kitchen', 'Bedroom', 'Hall', 'Garage', 'Study']);

  const study = page.getByRole('slider', { name: 'Study' });
  const getColor = () => study.locator('path').first().getAttribute('fill');
  const [handle, resting] = [(await study.boundingBox())!, await getColor()];
  await page.mouse.move(handle.x + 80, handle.y + 10);
  await page.mouse.down();
  // Its handle lights up once the row follows the finger.
  await expect.poll(getColor).not.toBe(resting);
  await page.mouse.move(handle.x + 80, handle.y - 400, { steps: 8 });
  await page.mouse.up();
  await expect.poll(() => places(page)).toEqual(['Study', 'Living room', 'Kitchen', 'Bedroom', 'Hall', 'Garage']);

  // Nothing is lost by a step back.
  await button(page, 'Save order').waitFor();
  await page.goBack();
  await confirmDialog(page, 'Exit anyway?', 'No');
  await button(page, 'Save order').click();
  await toast(page, 'Room order saved').waitFor();

  await button(page, 'Delete room Living room').click();
  await Promise.all([toast(page, 'Deleted successfully').waitFor(), confirmDialog(page, 'This room still contains devices.', 'Delete')]);
  await page.goBack();
  await expect.poll(() => tab(page, 'Living room').count()).toBe(0);

  await tab(page, 'Unassigned').click();
  await button(page, 'Assign Rooms').click();
  // What was accepted shows, however late the next answer comes.
  const lists = await hold(page, /searchRooms$|siteDeviceMonitorFlat$/);
  await button(page, 'Add room').click();
  await retype(page, 'Room name', 'Attic');
  await confirmDialog(page, 'Room name', 'Save');
  await page.getByRole('radio', { name: 'Attic', checked: true }).waitFor();
  await page.getByRole('checkbox', { name: 'Living room lamp' }).click();
  await page.getByRole('radio', { name: 'Study' }).click();
  await button(page, 'Save').click();
  await toast(page, 'Devices assigned').waitFor();
  await page.getByRole('checkbox', { name: 'Living room lamp' }).waitFor({ state: 'detached' });
  await page.getByRole('checkbox', { name: 'Living room curtain' }).waitFor();
  lists.release();
  await page.goBack();
  await tab(page, 'Study').click();
  await card(page, 'Living room lamp').waitFor();
});

it('an order of rooms that was moved and moved back follows the one that somebody else saves', async () => {
  const page = await app.signIn('owner');
  await open(page, '/page/smartHome/room-management');
  await page.getByRole('slider').first().waitFor();
  const [first, second, ...others] = await places(page);
  const handle = page.getByRole('slider', { name: first! });
  await handle.press('ArrowDown');
  await button(page, 'Save order').waitFor();
  await handle.press('ArrowUp');
  await button(page, 'Save order').waitFor({ state: 'detached' });

  await page.route('**/v1/homeRoom/searchRooms', async (route) => {
    const response = await route.fetch();
    const { data, ...answer } = await response.json();
    await route.fulfill({ response, json: { ...answer, data: data.reverse() } });
  });
  await returnToApp(page);
  await expect.poll(() => places(page)).toEqual([...others.reverse(), second, first]);
  expect(await button(page, 'Save order').count()).toBe(0);
});
