/*
 * Checks that a form doesn't fall back on a value it showed earlier. One test body runs for each
 * entry of a table: it opens the form, sees the former value, goes back, and opens the form again
 * while its request fails, when the former value must be gone. Then it lets the request through
 * with the value changed, presses Retry and expects the new one. An entry tells how to open and
 * read the form and which request to intercept, so another form needs an entry and no new test.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, field, goBack, letMomentPass, refuse } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

type Form = {
  /** Where it is opened from. */
  path: string;
  /**
   * Runs twice in a test, the second time after one step back, so it has to work from the page at
   * path both times.
   */
  open: (page: Page) => Promise<void>;
  /** What it shows of one value; empty while it shows nothing. */
  read: (page: Page) => Promise<string>;
  call: string;
  /** Names the request where others go to the same address. */
  asks?: string;
  /**
   * Replaced by now in the raw body of the answer, but looked for on screen without its quotes.
   * The quotes keep "10" from matching inside "100".
   */
  former: string;
  now: string;
};

const press = (name: string | RegExp) => (page: Page) => button(page, name).click();
const inMenu = (action: string) => async (page: Page) => {
  await button(page, 'More').click();
  await page.getByText(action, { exact: true }).filter({ visible: true }).click();
};
/**
 * Looks for the field first, since inputValue() would wait for a missing one instead of giving
 * empty text.
 */
const textIn = (name: string) => async (page: Page) => ((await field(page, name).count()) > 0 ? field(page, name).inputValue() : '');

const CHARGER = '/page/devices-v2/devices/chargingPile';
const charger = '?deviceId=1001-charger&homeId=1001&deviceTypeId=charging_pile';
const battery = '?deviceId=1001-battery&homeId=1001&deviceTypeId=battery';

const forms: Record<string, Form> = {
  'the profile of a plant': {
    path: '/home',
    open: inMenu('Edit Profile'),
    read: textIn('Postcode'),
    call: '**/searchFamilyDetail**',
    former: '2041',
    now: '3000',
  },
  'the price of electricity': {
    path: '/home',
    open: inMenu('Edit Electricity Price'),
    read: textIn('Selling Price'),
    call: '**/getHomeFixElePrice**',
    former: '0.07',
    now: '0.11',
  },
  'a charging rule': {
    path: `${CHARGER}/pages/scheduledCharging${charger}`,
    open: press(/^Mon, Wed, Fri/),
    read: async (page) => (await button(page, /^Charging start time/).allTextContents()).join(),
    call: '**/schedule/list',
    former: '22:30',
    now: '03:15',
  },
  'the limit of a charger': {
    path: CHARGER + charger,
    open: press(/^Current Settings/),
    // A slider without a value gives null, which join() turns into empty text. Two sliders would
    // read like 32,16.
    read: async (page) => (await page.getByRole('slider').evaluateAll((sliders) => sliders.map((slider) => slider.ariaValueNow))).join(),
    call: '**/monitor/chargeCurrent',
    former: '32',
    now: '16',
  },
  'the settings of a battery': {
    path: `/page/devices-v2/devices/battery${battery}`,
    async open(page) {
      await page.getByRole('tab', { name: 'Settings' }).click();
      await button(page, 'Charge limits').click();
    },
    read: textIn('Minimum SOC'),
    call: '**/actionType/tree',
    asks: 'battery_limits',
    former: '"10"',
    now: '"50"',
  },
};

it.each(Object.entries(forms))(
  '%s: what another phone has changed since is not shown as it was',
  async (_name, { path, open, read, call, asks = '', former, now }) => {
    const page = await app.signIn('owner', { path });
    const trim = (text: string) => text.replaceAll('"', '');
    await open(page);
    await expect.poll(() => read(page)).toContain(trim(former));
    await goBack(page, 1);
    let isReadable = false;
    await page.route(call, async (route) => {
      // With asks, a request whose body lacks that text, or that has no body, goes on untouched.
      // Without it, no request is let past here.
      if (!route.request().postData()?.includes(asks) && asks) return route.fallback();
      if (!isReadable) return refuse('Being maintained')(route);
      const response = await route.fetch();
      return route.fulfill({ response, body: (await response.text()).replaceAll(former, now) });
    });
    await letMomentPass(page);
    await open(page);
    await page.getByText('Being maintained').filter({ visible: true }).waitFor();
    // Read once the failure is on screen; before that the value could be missing just because the
    // form was still loading.
    expect(await read(page)).not.toContain(trim(former));
    // Set before Retry, as the route looks at it anew for each request.
    isReadable = true;
    await button(page, 'Retry').click();
    await expect.poll(() => read(page)).toContain(trim(now));
  },
);
