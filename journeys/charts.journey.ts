import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp, type OpenOptions } from './app';
import { button, hold, refuse } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const periods = { Week: 2, Month: 3, Year: 4 };
/** What the panels have yielded over such a period. The real totals of a month and of its first day would be the same. */
const yieldOf = (name: keyof typeof periods) => `9,00${periods[name]}`;

async function openEnergyTab(options?: OpenOptions): Promise<Page> {
  const page = await app.signIn('owner', options);
  await page.route('**/generationStats', async (route) => {
    const { periodType } = route.request().postDataJSON() as { periodType: number };
    const answer = (await (await route.fetch()).json()) as { data: object };
    await route.fulfill({ json: { ...answer, data: { ...answer.data, pvTotal: 9000 + periodType } } });
  });
  await page.getByRole('tab', { name: 'Energy' }).click();
  await page.getByText('Energy Statistics').scrollIntoViewIfNeeded();
  return page;
}

const visible = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true });
const period = (page: Page, name: string) => page.getByRole('radio', { name }).filter({ visible: true }).last();

it('shows a card full screen, and brings back the period chosen there', async () => {
  const page = await openEnergyTab();
  const assistant = page.getByRole('button', { name: 'Open AI Assistant' });
  await assistant.waitFor();
  await page.getByRole('button', { name: 'Full screen' }).first().click();
  await page.waitForURL('**/page/fullscreen**');
  // It would hide the figures at the edge.
  await assistant.waitFor({ state: 'detached' });
  await period(page, 'Month').click();
  await visible(page, yieldOf('Month')).waitFor();

  await page.getByRole('button', { name: 'Close' }).click();
  await page.waitForURL('**/device');
  await visible(page, yieldOf('Month')).waitFor();
  expect(await period(page, 'Month').getAttribute('aria-checked')).toBe('true');
});

it('shows large totals and readings whole on a small phone', async () => {
  const page = await openEnergyTab({ width: 360 });
  await page.route('**/generationStats', (route) => route.fulfill({ json: { code: '200', data: { pvTotal: 234567.89, gridPurchaseTotal: 1182.43 } } }));
  await page.route('**/searchSiteDeviceMonitor', (route) => {
    const realData = ['Today', 'Month', 'Total'].map((displayName) => ({ displayName, dataValue: '123456.78', unit: 'kWh' }));
    const deviceTypes = [{ deviceTypeId: 'pcs', deviceList: [{ deviceId: '1', deviceName: 'Inverter', realData }] }];
    return route.fulfill({ json: { code: '200', data: { deviceTypes } } });
  });
  const expectWhole = async (text: string) => {
    const figure = visible(page, text).first();
    await figure.waitFor();
    await expect.poll(() => figure.evaluate((element) => element.scrollWidth <= element.clientWidth), { message: text }).toBe(true);
  };
  await period(page, 'Year').click();
  for (const total of ['234,567.89', '1,182.43']) await expectWhole(total);
  await page.reload();
  await page.getByRole('tab', { name: 'Assets' }).click();
  await page.getByRole('button', { name: 'Show as a list' }).click();
  await expectWhole('123456.78 kWh');
});

it('never shows the figures of one period under another', async () => {
  const page = await openEnergyTab();
  await period(page, 'Week').click();
  await visible(page, yieldOf('Week')).waitFor();
  const year = await hold(page, '**/generationStats', { answer: refuse() });
  await period(page, 'Year').click();
  await expect.poll(() => visible(page, yieldOf('Week')).count()).toBe(0);
  year.release();
  await visible(page, 'Busy').waitFor();
  expect(await visible(page, yieldOf('Week')).count()).toBe(0);
});

it('lets the day’s flow and its bars tell the same', async () => {
  const page = await app.signIn('owner');
  await page.setViewportSize({ width: 844, height: 390 });
  const open = async (query: string, action: string) => {
    const rows = page.waitForResponse(`**/${action}`).then(async (response) => ((await response.json()) as { data: Record<string, number>[] }).data);
    await page.goto(`${app.demo.address}/page/fullscreen?${query}`);
    return rows;
  };
  const bars = await open('card=energy&energyTab=pv', 'listPvEleBar');
  await open('card=sankey', 'listElectricityFlow');
  const label = await page
    .getByText(/^PV Yield [\d.]+ kWh$/)
    .first()
    .textContent();
  expect(Number(label!.split(' ')[2])).toBeCloseTo(
    bars.reduce((sum, { value }) => sum + value!, 0),
    0,
  );

  // Nobody sees by the bars alone which of them was sold.
  const data = [5, 7].map((value, index) => ({ timeStampStr: '2026-07-05 08:00:00', type: index + 1, value }));
  await page.route('**/listGridEleBar', (route) => route.fulfill({ json: { code: '200', data } }));
  await open('card=energy&energyTab=grid', 'listGridEleBar');
  // The chart is drawn anew once the site's time zone is known, and lets go of the finger.
  await expect
    .poll(async () => {
      await page.mouse.up();
      await page.getByRole('img', { name: /Purchase/ }).hover();
      await page.mouse.down();
      return visible(page, 'Grid Sales: 5.00 kWh').count();
    })
    .toBe(1);
  await visible(page, 'Grid Purchase: 7.00 kWh').waitFor();
});

it('names the day that its chart shows, also once another kind of period was looked at', async () => {
  const page = await app.signIn('owner', { path: '/page/fullscreen?card=revenue' });
  const date = button(page, /^\d{4}-\d\d-\d\d/);
  const today = (await date.textContent())!;
  const lastYear = String(Number(today.slice(0, 4)) - 1);
  await date.click();
  await button(page, new RegExp(`^${lastYear}$`)).click();
  await button(page, / 15, /).click();
  await button(page, 'Confirm').click();
  await expect.poll(() => date.textContent()).toContain(lastYear);

  for (const [from, to] of [
    ['Hourly', 'Daily'],
    ['Daily', 'Hourly'],
  ] as const) {
    await button(page, from).click();
    await page.getByRole('radio', { name: to }).click();
    await button(page, to).waitFor();
  }
  expect(await date.textContent()).toBe(today);
});

it('waits for no answer that nobody has asked for', async () => {
  const page = await app.signIn('owner');
  await page.goto(`${app.demo.address}/page/fullscreen?card=meterPower`);
  await visible(page, 'No Data').waitFor();
});
