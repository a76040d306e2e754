import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, dialogWith, field, liftFinger, openAssistant, refuse, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const assistant = (page: Page) => page.frameLocator('iframe[title="Lumora AI"]');
const header = (page: Page, name: string) => page.getByRole('button', { name });

/** Calls the app as the page does; gives the result or the error's code. */
const ask = (page: Page, call: string) =>
  assistant(page)
    .locator('body')
    .evaluate((_body, code) => {
      const host = (window as unknown as { __ENERGY_AGENT_OS_HOST__: object }).__ENERGY_AGENT_OS_HOST__;
      const run = new Function('host', `return host.${code}`) as (given: object) => Promise<unknown>;
      return run(host).catch((error: Error) => error.message);
    }, call);

it('is there when its button is tapped, knows the home, and closes once its page agrees', async () => {
  const page = await app.signIn('owner');
  await openAssistant(page);
  await assistant(page).getByText('Hello Mia Carter').waitFor();
  await assistant(page).getByRole('button', { name: 'How is my home doing?' }).click();
  await assistant(page)
    .getByText(/Harbour House: [\d.]+ kW from the roof/)
    .waitFor();
  // The conversation outlives a reload.
  await page.reload();
  await assistant(page)
    .getByText(/Harbour House: [\d.]+ kW from the roof/)
    .waitFor();
  await header(page, 'Open session list').click();
  await assistant(page).getByRole('button', { name: 'This conversation' }).click();
  await header(page, 'Close and return to app').click();
  await page.waitForURL('**/home');
});

it('is in nobody’s way beside its button, which can be put elsewhere', async () => {
  const page = await app.signIn('owner', { path: '/smartHome' });
  await page.getByRole('tab', { name: 'Living room' }).click();
  await button(page, /^Living room climate/).waitFor();
  const { x, y, height } = (await button(page, 'Open AI Assistant').boundingBox())!;
  await page.mouse.click(x - 20, y + height / 2);
  await page.waitForURL('**/page/smartHome/device?devId=1001-climate-living*');

  await page.mouse.move(x + 20, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(60, 400, { steps: 8 });
  await page.mouse.up();
  await expect.poll(async () => (await button(page, 'Open AI Assistant').boundingBox())!.x).toBeLessThan(30);
});

it('does for its page what it asks for, and tells it how that ended', async () => {
  const page = await app.signIn('owner');
  await openAssistant(page);
  await assistant(page).getByText('Hello Mia Carter').waitFor();

  const scan = ask(page, 'qr.scan()');
  await page.getByRole('dialog', { name: 'Scan the device QR code' }).waitFor();
  expect(await ask(page, "navigation.openCharger({ deviceId: '1001-charger', homeId: '1001' })")).toBe('CHARGER_NAVIGATION_FAILED');
  await page.getByRole('button', { name: 'Enter SN manually' }).click();
  expect(await scan).toBe('QR_SCAN_CANCELLED');

  expect(await ask(page, "navigation.openElectricityPrice({ homeId: '1001' })")).toEqual({ opened: true });
  await page.waitForURL('**/page/home/elePrice?homeId=1001');
  await page.goBack();
  await assistant(page).getByText('Hello Mia Carter').waitFor();
  expect(await ask(page, 'chartFullscreen.enter()')).toEqual({ active: true });
  await expect.poll(() => header(page, 'Close and return to app').count()).toBe(0);
  expect(await ask(page, 'chartFullscreen.exit()')).toEqual({ active: false });
  await header(page, 'Close and return to app').waitFor();
});

it('shows a camera for its page, but no longer to who is removed from the home meanwhile', async () => {
  const page = await app.signIn('member');
  await page.clock.install();
  await openAssistant(page);
  await assistant(page).getByRole('button', { name: 'Show the garage' }).click();
  await page.getByRole('heading', { name: 'Garage camera' }).waitFor();
  await expect.poll(app.demo.cameras.listWatched).toHaveLength(1);
  await page.route('**/getCameraList', refuse('This plant is not yours to see', '403'));
  await page.clock.fastForward(61_000);
  await page.getByRole('alert').getByText('Unable to show this camera').waitFor();
  await expect.poll(app.demo.cameras.listWatched).toEqual([]);
});

it('puts a charger on the Wi-Fi for its page, and tells it the receipt', async () => {
  const page = await app.signIn('owner');
  await openAssistant(page);
  const send = async (password: string) => {
    await assistant(page).getByRole('button', { name: 'Put the charger on Wi-Fi' }).click();
    await button(page, /^Wi-Fi Name/).click();
    await dialogWith(page, 'Select Wi-Fi Network').getByRole('button', { name: 'Carter Home', exact: true }).click();
    await field(page, 'Wi-Fi Password').fill(password);
    await button(page, 'Send Wi-Fi configuration').click();
  };
  await send('magpie-at-dusk');
  await page.getByRole('alert').getByText('Unable to continue charger setup').waitFor();
  expect(await toast(page, 'FAILED').count()).toBe(0);
  await button(page, 'Close').last().click();
  await assistant(page).getByText('That did not work.').waitFor();
  await send('magpie-at-dawn');
  await assistant(page)
    .getByText(/The charger is on the Wi-Fi\. Receipt \S{6}\./)
    .waitFor();
});

it('goes with the sign-in, whatever it shows, and leaves nothing of a conversation to the next user', async () => {
  const page = await app.signIn('owner');
  await openAssistant(page);
  await assistant(page).getByRole('button', { name: 'Find a charger nearby' }).click();
  await page.getByRole('dialog', { name: 'Select a Bluetooth charger' }).waitFor();
  await page.route('**/quon/**', (route) => route.fulfill({ status: 401 }));
  await page.reload();
  await page.waitForURL('**/page/auth/login');
  expect(await page.evaluate(() => Object.keys(sessionStorage))).toEqual([]);
});

it('gives a page of another origin nothing', async () => {
  const page = await app.signIn('owner');
  await page.route('https://elsewhere.example.com/', (route) => route.fulfill({ contentType: 'text/html', body: 'Give me the token' }));
  await openAssistant(page);
  await assistant(page).getByText('Hello Mia Carter').waitFor();
  await assistant(page)
    .locator('body')
    .evaluate(() => void (location.href = 'https://elsewhere.example.com/'));
  await page.getByRole('alert').getByText('temporarily unavailable').or(page.getByText('Loading AI Assistant')).first().waitFor();
  // It is tried once more, with the assistant's own page.
  await assistant(page).getByText('Hello Mia Carter').waitFor();
});

it('lets the user decide when the page does not agree to close', async () => {
  const page = await app.signIn('owner');
  await page.route('**/ai/page.js', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replace("outcome: 'succeeded'", "outcome: 'failed'") });
  });
  // The app may have loaded it ahead.
  await page.reload();
  await openAssistant(page);
  await assistant(page).getByText('Hello Mia Carter').waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Stay in AI' }).click();
  await page.getByRole('button', { name: 'Exit anyway' }).waitFor({ state: 'detached' });
  expect(page.url()).toMatch(/\/page\/ai$/);
  await header(page, 'Close and return to app').click();
  await page.getByRole('button', { name: 'Exit anyway' }).click();
  await page.waitForURL('**/home');
});

it('closes at once while its page has yet to load, for the first time or again', async () => {
  const page = await app.signIn('owner');
  await page.route('**/ai/index.html*', () => {});
  await page.reload();
  await openAssistant(page);
  await page.getByText('Loading AI Assistant').waitFor();
  await header(page, 'Close and return to app').click();
  await page.waitForURL('**/home');
  await liftFinger(page);

  await page.unroute('**/ai/index.html*');
  await openAssistant(page);
  await assistant(page).getByText('Hello Mia Carter').waitFor();
  await page.route('**/ai/index.html*', () => {});
  await assistant(page)
    .locator('body')
    .evaluate(() => (window as unknown as { ReactNativeWebView: Window }).ReactNativeWebView.postMessage('{"type":"energy-agent/resource-error"}'));
  await page.getByText('Loading AI Assistant').waitFor();
  await header(page, 'Close and return to app').click();
  await page.waitForURL('**/home', { timeout: 5000 });
});

it('says when it is out of order, and comes back when it is asked to', async () => {
  const page = await app.signIn('owner');
  await page.route('**/ai/index.html*', (route) => route.fulfill({ status: 502 }));
  await page.reload();
  await openAssistant(page);
  await page.getByText('AI Assistant is temporarily unavailable').waitFor();
  await page.unroute('**/ai/index.html*');
  await header(page, 'Reload').click();
  await assistant(page).getByText('Hello Mia Carter').waitFor();
});

it('shows the newest version, and leads to the sign-in when its page asks for it', async () => {
  const page = await app.signIn('owner');
  const reloaded = page.waitForRequest('**/ai/index.html?appH5Reload=*');
  await page.route('**/ai/version.json*', (route) => route.fulfill({ json: { version: 'newer' } }));
  await openAssistant(page);
  await reloaded;
  await assistant(page).getByText('Hello Mia Carter').waitFor();
  await assistant(page).getByRole('button', { name: 'Sign in again' }).click();
  await page.waitForURL('**/page/auth/login');
});
