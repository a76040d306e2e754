import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { startApp } from './app';
import { chooseModel, connect, finish, next, pickWifi, shown, typeSerial, WIFI } from './addDeviceSteps';
import { button, confirmDialog, dialogWith, doubleTap, field, findMiddle, hold, loseAddition, pause, refuse, takeClock, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());
beforeEach(() => app.demo.neighbourhood.setPhone({ state: 'poweredOn', isAllowed: true }));

/** The user looks at another app and comes back, or locks the phone for a moment. */
async function leaveAndReturn(page: Page) {
  for (const state of ['hidden', 'visible']) {
    await page.evaluate((now) => {
      Object.defineProperty(document, 'visibilityState', { configurable: true, get: () => now });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  }
}

it('a charger joins the Wi-Fi after a forbidden search, a mistyped password and a lost link; a second one with its number is refused', async () => {
  const charger = 'ZOZ1.1-0042';
  const serial = 'ZDEV07K2604120000042';
  app.demo.neighbourhood.setPhone({ isAllowed: false });
  const page = await app.signIn('owner');
  const added: string[] = [];
  page.on('request', (request) => /deviceInsert\/(addDevice|cameraBind)$/.test(request.url()) && added.push(request.url()));
  await chooseModel(page, 'EVC P7');
  await typeSerial(page, serial);
  await toast(page, 'Enable Bluetooth permission').waitFor();
  await Promise.all([toast(page, 'Connect a Bluetooth device first').waitFor(), next(page)]);
  await button(page, 'Back').last().click();
  await shown(page, serial).waitFor();
  app.demo.neighbourhood.setPhone({ isAllowed: true });
  await next(page);

  await connect(page, charger);
  // Connecting it takes a while.
  await Promise.all([toast(page, 'Connecting...').waitFor(), next(page)]);
  await pause(page, 2500);
  expect(await toast(page, 'Device connection failed').count()).toBe(0);
  await pickWifi(page);
  await field(page, 'Wi-Fi Password').fill('magpie-at-dusk');
  await Promise.all([toast(page, 'Send failed: ').waitFor(), next(page)]);

  await leaveAndReturn(page);
  app.demo.neighbourhood.behave(charger, { isOff: true });
  await toast(page, 'Bluetooth disconnected').waitFor();
  app.demo.neighbourhood.behave(charger, {});
  await connect(page, charger);
  expect(await field(page, 'Wi-Fi Password').inputValue()).toBe('magpie-at-dusk');
  await button(page, /^Wi-Fi Name, Carter Home$/).waitFor();
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  const report = await hold(page, '**/distributionNetworkCheck**');
  await Promise.all([page.waitForRequest('**/distributionNetworkCheck**'), next(page)]);
  expect(await field(page, 'Device name').count()).toBe(0);
  report.release();
  await field(page, 'Device name').waitFor();
  expect(added).toEqual([]);
  await finish(page, 'Garage charger');

  await chooseModel(page, 'EVC P7');
  await typeSerial(page, 'ZDEV07K2604120000042');
  await toast(page, 'This device has already been bound').waitFor();
  expect(await page.getByRole('textbox').filter({ visible: true }).inputValue()).toBe(serial);
});

it('a smart relay tells its own number, joins the Wi-Fi, gets its account and is added under the name it proposes', async () => {
  const relay = 'ShellyPlus1PM-A8032AB12345';
  const page = await app.signIn('owner');
  await takeClock(page);
  await chooseModel(page, 'Light Switch');
  await shown(page, relay).waitFor();
  // Once the search is over, the app hears of the phone's Bluetooth only when it needs it.
  await page.clock.fastForward(20_000);
  await shown(page, 'Rescan').waitFor();
  app.demo.neighbourhood.setPhone({ state: 'poweredOff' });
  await Promise.all([toast(page, 'Turn on Bluetooth').waitFor(), connect(page, relay)]);
  app.demo.neighbourhood.setPhone({ state: 'poweredOn' });
  await shown(page, 'Rescan').click();
  await shown(page, relay).waitFor();
  app.demo.neighbourhood.setPhone({ state: 'poweredOff' });
  await shown(page, 'Bluetooth unavailable').waitFor();
  app.demo.neighbourhood.setPhone({ state: 'poweredOn' });
  await connect(page, relay);
  await toast(page, 'Device connected').waitFor();
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  await page.route('**/third/register', refuse());
  await Promise.all([toast(page, 'Shelly network setup successful').waitFor(), next(page)]);
  expect(await field(page, 'Device name').inputValue()).toBe('Switch-2345');
  await button(page, 'Bedroom').click();
  await button(page, 'Done').click();
  await confirmDialog(page, 'Complete Device Setup');
  await confirmDialog(page, 'Add failed');
  // What a second try doesn't bring, only a new set-up can.
  await confirmDialog(page, 'Device setup is incomplete');
  await page.unroute('**/third/register');
  await next(page);
  // The service adds it, and its answer is lost on the way.
  await page.route('**/deviceInsert/addDevice', async (route) => {
    await route.fetch();
    await route.abort('connectionreset');
  });
  await finish(page, 'Hall light', 'Hall');
});

it('a double tap leads one step on, or one back', async () => {
  const page = await app.signIn('owner');
  await takeClock(page);
  await chooseModel(page, 'Magnetic Contact');
  await button(page, 'Enter device serial number').click();
  await page.getByRole('textbox').filter({ visible: true }).fill('MC24000179');
  const tapTwice = async (name: string) => {
    const pressed = await button(page, name).last().elementHandle();
    await doubleTap(page, () => pressed!.evaluate((element) => (element as HTMLElement).click()));
  };
  await tapTwice('Next');
  await field(page, 'Device name').waitFor();
  await expect(toast(page, 'Enter a device name').waitFor({ timeout: 500 })).rejects.toThrow('Timeout');
  await tapTwice('Back');
  await pause(page, 500);
  await shown(page, 'MC24000179').waitFor();
});

it('a double tap chooses a maker without one of its types, and a model without confirming it', async () => {
  const page = await app.signIn('owner', { path: '/page/smartHome/addDevice' });
  await takeClock(page);
  const tapTwice = (place: [number, number]) => doubleTap(page, () => page.touchscreen.tap(...place));

  // Seen before, the types of a maker are there at once.
  await button(page, 'Polycent').click();
  await button(page, /^Smart breaker/).waitFor();
  await pause(page, 500);
  await button(page, 'Back, Polycent').click();
  await button(page, 'Shelly').waitFor();
  await pause(page, 500);
  await tapTwice(await findMiddle(button(page, 'Polycent')));
  await pause(page, 500);
  await button(page, /^Smart breaker/).waitFor();

  await page.getByRole('tab', { name: 'By Model' }).click();
  await button(page, 'Magnetic Contact').click();
  await dialogWith(page, 'Confirm device').waitFor();
  await pause(page, 500);
  const place = await findMiddle(button(page, 'Confirm'));
  await confirmDialog(page, 'Confirm device', 'Cancel');
  await tapTwice(place);
  await pause(page, 500);
  await confirmDialog(page, 'Confirm device');
});

it('a gateway learns the Wi-Fi over Bluetooth once the phone has it on, and a set-up that was left tells no failure', async () => {
  app.demo.neighbourhood.setPhone({ state: 'poweredOff' });
  const page = await app.signIn('owner');
  await chooseModel(page, 'Multi-mode Gateway');
  await typeSerial(page, 'MG07A2400377');
  await shown(page, 'Bluetooth unavailable').waitFor();
  app.demo.neighbourhood.setPhone({ state: 'poweredOn' });
  await shown(page, 'Hub 3F07').waitFor();
  app.demo.neighbourhood.setPhone({ state: 'poweredOff' });
  await shown(page, 'Bluetooth unavailable').waitFor();
  app.demo.neighbourhood.setPhone({ state: 'poweredOn' });
  await connect(page, 'Hub 3F07');
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  await pickWifi(page);
  expect(await field(page, 'Wi-Fi Password').inputValue()).toBe(WIFI.password);
  app.demo.neighbourhood.behave('Hub 3F07', { answers: 'never' });
  await next(page);
  await button(page, 'Back').last().click();
  await expect(toast(page, 'Send failed').waitFor({ timeout: 2000 })).rejects.toThrow('Timeout');
  app.demo.neighbourhood.behave('Hub 3F07', {});
  await next(page);
  await connect(page, 'Hub 3F07');
  await button(page, /^Wi-Fi Name, Carter Home$/).waitFor();
  await Promise.all([toast(page, 'Device network setup successful').waitFor(), next(page)]);

  // Busy with the home's Wi-Fi, it is not connected again just for a look back.
  await button(page, 'Back').last().click();
  await shown(page, 'Scanning Nearby Devices').waitFor();
  await next(page);
  await finish(page, 'Loft gateway', 'Hall');
});

it('a breaker, a socket and a storage take the Wi-Fi over their own, once the phone has joined that, and need not take it twice', async () => {
  const breaker = 'Breaker';
  app.demo.neighbourhood.behave(breaker, { isOff: true });
  const page = await app.signIn('owner');
  await chooseModel(page, 'Breaker 63A');
  await typeSerial(page, 'CB63A2400178');
  await pickWifi(page);
  await Promise.all([toast(page, 'Enter Wi-Fi password').waitFor(), next(page)]);
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  await Promise.all([toast(page, 'Failed to send configuration').waitFor(), next(page)]);
  await leaveAndReturn(page);
  app.demo.neighbourhood.behave(breaker, {});
  await Promise.all([toast(page, 'Configuration sent').waitFor(), next(page)]);

  // Its own Wi-Fi ends with the set-up.
  app.demo.neighbourhood.behave(breaker, { isOff: true });
  await button(page, 'Back').last().click();
  await field(page, 'Wi-Fi Password').waitFor();
  await next(page);
  await finish(page, 'Workshop breaker', 'Garage');

  await chooseModel(page, 'Smart Socket');
  await typeSerial(page, 'SS16A2400912');
  await pickWifi(page);
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  await Promise.all([toast(page, 'Configuration sent').waitFor(), next(page)]);
  await finish(page, 'Desk socket', 'Bedroom');

  // This one knows at once whether it could join.
  await chooseModel(page, 'Storage Link');
  await typeSerial(page, 'ES05K2400034');
  await shown(page, 'Connected').waitFor();
  await pickWifi(page);
  await field(page, 'Wi-Fi Password').fill('magpie-at-dusk');
  await Promise.all([toast(page, 'Network setup failed').waitFor(), next(page)]);
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  await next(page);
  await finish(page, 'Cellar storage', 'Hall');
});

it('a sensor and a camera need no network of the app, and one whose number is taken is refused', async () => {
  const page = await app.signIn('owner');
  await chooseModel(page, 'Magnetic Contact');
  await typeSerial(page, 'MC24000178');
  await loseAddition(page, '**/deviceInsert/addDevice');
  await field(page, 'Device name').fill('Attic window');
  await button(page, 'Hall').click();
  await button(page, 'Done').click();
  await Promise.all([toast(page, /./).waitFor(), confirmDialog(page, 'Complete Device Setup')]);
  await finish(page, 'Attic window', 'Hall');

  const serial = 'C6240017';
  await chooseModel(page, 'Camera C6');
  await typeSerial(page, serial);
  await finish(page, 'Porch', 'Garage');
  await chooseModel(page, 'Camera C6');
  await typeSerial(page, serial);
  await field(page, 'Device name').fill('Another');
  await button(page, 'Done').click();
  await Promise.all([toast(page, 'This camera is bound already').waitFor(), confirmDialog(page, 'Complete Device Setup')]);
  expect(await field(page, 'Device name').inputValue()).toBe('Another');
});

it('a relay whose link is lost half-way is found again, and a busy service is asked again without a new set-up', async () => {
  const relay = 'ShellyProEM-08F9E0E5D790';
  app.demo.neighbourhood.behave(relay, { dropsAt: 'Shelly.PutTLSClientCert' });
  const page = await app.signIn('owner');
  await chooseModel(page, 'Light Switch');
  await connect(page, relay);
  await toast(page, 'Device connected').waitFor();
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  await next(page);
  await dialogWith(page, 'Bluetooth disconnected').waitFor();
  app.demo.neighbourhood.behave(relay, {});
  const reconnect = async () => {
    await confirmDialog(page, 'Bluetooth disconnected');
    await shown(page, 'The device is connected to Wi-Fi. You can continue.').waitFor();
    await next(page);
  };
  // Once more, while the relay is being added and the service takes its time.
  const account = await hold(page, '**/third/register');
  await reconnect();
  await button(page, 'Done').click();
  await confirmDialog(page, 'Complete Device Setup');
  app.demo.neighbourhood.behave(relay, { isOff: true });
  await dialogWith(page, 'Bluetooth disconnected').waitFor();
  app.demo.neighbourhood.behave(relay, {});
  await reconnect();

  const accounts: string[] = [];
  page.on('request', (request) => request.url().endsWith('/third/register') && accounts.push(request.url()));
  await page.route('**/deviceInsert/addDevice', refuse(), { times: 1 });
  await button(page, 'Done').click();
  await confirmDialog(page, 'Complete Device Setup');
  account.release();
  const before = accounts.length;
  await Promise.all([toast(page, 'Added successfully').waitFor(), confirmDialog(page, 'Add failed')]);
  expect(accounts.length).toBe(before);
});

it('the page for cameras alone keeps what was typed when the service is busy, and a bound camera whose answer was lost is bound at the next try', async () => {
  const page = await app.signIn('owner', { path: '/page/devices/add' });
  await button(page, /Camera$/).waitFor();
  await field(page, 'Recognized SN Code').fill('C6240031');
  await page.route('**/cameraBind', refuse(), { times: 1 });
  await button(page, 'Save').click();
  await confirmDialog(page, 'Busy');
  expect(await field(page, 'Recognized SN Code').inputValue()).toBe('C6240031');
  await loseAddition(page, '**/cameraBind');
  await button(page, 'Save').click();
  await confirmDialog(page, 'Operation failed');
  await button(page, 'Save').click();
  await confirmDialog(page, 'Saved successfully');
  await page.waitForURL('**/home');
});
