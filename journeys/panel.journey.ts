import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, confirmDialog, dialogWith, goBack, hold, refuse, retype, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

async function openEnergy(): Promise<Page> {
  const page = await app.signIn('owner');
  await page.getByRole('tab', { name: 'Energy', exact: true }).filter({ visible: true }).click();
  await page.getByRole('heading', { name: 'Real-time Energy Flow' }).waitFor();
  return page;
}
const strategy = (page: Page, name: string) => page.getByRole('radio', { name: new RegExp(`^${name}`) });

it('shows a panel in the site’s overview, and leads to its page', async () => {
  const page = await openEnergy();
  // Wider than its place, whose width follows the letters.
  const portDeviceTypeName = 'Nicht berechtigte Verbraucher im ganzen Obergeschoss';
  await page.route('**/listDeviceEnergyFlow', async (route) => {
    const response = await route.fetch();
    const answer = (await response.json()) as { data: object[] };
    return route.fulfill({ response, json: { ...answer, data: answer.data.map((port) => ({ ...port, portDeviceTypeName })) } });
  });
  await page.reload();
  await page.getByText(portDeviceTypeName).first().waitFor();
  for (const port of ['P1', 'P7']) await page.getByText(port, { exact: true }).first().waitFor();
  await page.getByRole('button', { name: 'Smart Panel' }).click();
  await page.waitForURL('**/smartPanel?**');
  await page.getByLabel('QS1, Open').waitFor();
  await page.getByLabel('KM4, Closed').waitFor();
  await page.getByRole('tab', { name: 'Operating Status' }).click();
  await page.getByText('4/5 connected').waitFor();

  await page.getByRole('tab', { name: 'Logs' }).click();
  await page
    .getByRole('button', { name: /Maximum Backup/ })
    .first()
    .click();
  await page.getByText('DI changes for this strategy switch').waitFor();
});

it('a panel that was given another name is deleted by that name', async () => {
  const page = await openEnergy();
  await page.getByRole('button', { name: 'Smart Panel' }).click();
  await page.getByRole('tab', { name: 'Info' }).click();
  await button(page, 'Device Name').click();
  await retype(page, 'Device name', 'Cellar panel');
  await confirmDialog(page, 'Device name', 'Save');
  await button(page, 'More').click();
  await page.getByRole('menuitem', { name: 'Delete device' }).click();
  await dialogWith(page, 'Delete device "Cellar panel"?').waitFor();
});

it('calls a strategy running only when the panel says so', async () => {
  const page = await openEnergy();
  await page.getByRole('button', { name: /^Operating Strategy/ }).click();
  await strategy(page, 'Export Priority').waitFor();

  await page.route('**/switchStrategy', refuse());
  await strategy(page, 'Export Priority').click();
  await Promise.all([toast(page, 'Command dispatch failed').waitFor(), confirmDialog(page, 'Export Priority')]);
  expect(await strategy(page, 'Export Priority').isChecked()).toBe(false);

  await page.unroute('**/switchStrategy');
  const following = await hold(page, '**/smartPanel/listStrategies');
  await strategy(page, 'Export Priority').click();
  await Promise.all([toast(page, 'Command sent').waitFor(), confirmDialog(page, 'Export Priority')]);
  expect(await strategy(page, 'Export Priority').isChecked()).toBe(false);
  following.release();
  await expect.poll(() => strategy(page, 'Export Priority').isChecked()).toBe(true);

  // Only the answer is lost, or cut off on its way.
  const losses: [name: string, lose: (route: Route) => Promise<void>][] = [
    ['Economic Mode', (route) => route.abort()],
    ['Export Priority', (route) => route.fulfill({ contentType: 'application/json', body: '{"code":"2' })],
    ['Economic Mode', (route) => route.fulfill({ status: 504, contentType: 'text/html', body: '<h1>Gateway Time-out</h1>' })],
  ];
  for (const [name, lose] of losses) {
    await toast(page, /^Command/).waitFor({ state: 'hidden' });
    await page.route('**/switchStrategy', async (route) => {
      await route.fetch();
      await lose(route);
    });
    await strategy(page, name).click();
    await confirmDialog(page, name);
    await toast(page, /^Command/).waitFor();
    expect(await toast(page, 'Command dispatch failed').count()).toBe(0);
    expect(await strategy(page, name).isChecked()).toBe(true);
  }

  // A success may come without data.
  await toast(page, /^Command/).waitFor({ state: 'hidden' });
  await page.route('**/switchStrategy', async (route) => {
    await route.fetch();
    await route.fulfill({ json: { code: '200', success: true, msg: 'Success' } });
  });
  await strategy(page, 'Maximum Backup').click();
  await Promise.all([toast(page, 'Command sent').waitFor(), confirmDialog(page, 'Maximum Backup')]);
  await expect.poll(() => strategy(page, 'Maximum Backup').isChecked()).toBe(true);

  // Who has left the page learns of a refusal as well.
  const refusal = await hold(page, '**/switchStrategy', { answer: refuse('A charge runs') });
  await strategy(page, 'Export Priority').click();
  await confirmDialog(page, 'Export Priority');
  await goBack(page, 1);
  refusal.release();
  await toast(page, 'Command dispatch failed：A charge runs').waitFor();

  // Who goes back before the panel has followed, and before its answer is lost, sees the new strategy there, too.
  const card = page.getByRole('button', { name: /^Operating Strategy/ });
  await card.click();
  await page.unroute('**/switchStrategy');
  const loss = await hold(page, '**/switchStrategy', {
    answer: async (route) => {
      await route.fetch();
      await route.abort();
    },
  });
  await strategy(page, 'Export Priority').click();
  await confirmDialog(page, 'Export Priority');
  await goBack(page, 1);
  loss.release();
  await toast(page, 'Command sent').waitFor();
  await card.getByText('Export Priority').waitFor({ timeout: 20_000 });
});

it('sends nothing to a panel that has gone offline while the question stood', async () => {
  const page = await openEnergy();
  await page.getByRole('button', { name: /^Operating Strategy/ }).click();
  await strategy(page, 'Maximum Backup').click();
  await page.route('**/getIndicators', (route) => route.fulfill({ json: { code: '200', data: { communicationStatus: 0 } } }));
  const commands: string[] = [];
  page.on('request', (request) => request.url().endsWith('/switchStrategy') && commands.push(request.url()));
  // Whoever comes back to the app finds its state read anew.
  const look = (state: 'hidden' | 'visible') =>
    page.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  const read = page.waitForResponse('**/getIndicators');
  await look('hidden');
  await look('visible');
  await read;
  await Promise.all([toast(page, 'Offline').waitFor(), confirmDialog(page, 'Maximum Backup')]);
  expect(commands).toEqual([]);

  // Nothing can be chosen either while nobody knows how it is, and the page says why.
  await page.route('**/getIndicators', refuse('The panel is busy'));
  await page.reload();
  await page.getByText('The panel is busy').waitFor();
  expect(await strategy(page, 'Maximum Backup').isDisabled()).toBe(true);
});

it('goes on through the months of savings', async () => {
  const page = await openEnergy();
  await page.getByRole('button', { name: 'Savings History' }).click();
  await page.getByText('Monthly Savings').first().waitFor();
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 1200);
  await expect.poll(() => page.getByText('Monthly Savings').count()).toBeGreaterThan(3);
  await page.getByRole('tab', { name: 'Yearly' }).click();
  await page.getByText('Savings This Year').first().waitFor();
  await page.getByText('No more records').waitFor();
  await page.getByRole('tab', { name: 'Monthly' }).click();
  await page.getByText('Monthly Savings').first().hover();
  await page.mouse.wheel(0, 1200);
  await expect.poll(() => page.getByText('Monthly Savings').count()).toBeGreaterThan(3);
});

it('shows the months of a panel up to one that cannot be read', async () => {
  const page = await openEnergy();
  let refused = [2];
  await page.route('**/pageBillsRecord', async (route) => {
    const { pageNum } = route.request().postDataJSON() as { pageNum: number };
    if (refused.includes(pageNum)) return refuse()(route);
    const response = await route.fetch();
    const answer = (await response.json()) as { data: object };
    return route.fulfill({ response, json: { ...answer, data: { ...answer.data, total: 2 } } });
  });
  await page.getByRole('button', { name: 'Savings History' }).click();
  const retry = button(page, 'Retry');
  await retry.waitFor();
  expect(await page.getByText('Monthly Savings').count()).toBe(1);
  // There are but two: whatever the service says of later ones doesn't matter.
  refused = [3, 4];
  await retry.click();
  await page.getByText('No more records').waitFor();
  expect(await page.getByText('Monthly Savings').count()).toBe(2);
});

it('tells how the panel’s controller does', async () => {
  const page = await openEnergy();
  await page.getByRole('button', { name: 'Smart Panel' }).click();
  await page.waitForURL('**/smartPanel?**');
  await page.goto(page.url().replace('smartPanel?', 'smartPanel/roru?'));
  await page.getByText('18%').filter({ visible: true }).waitFor();
  await page.getByText('Grid-connected').waitFor();
  await page.getByRole('img', { name: 'Closed' }).first().waitFor();

  // What can't be read is told as such: no inputs are not 0 inputs.
  await page.route('**/listDIMonitor', refuse('No inputs'));
  await page.reload();
  await page.getByText('No inputs').waitFor();
  expect(await page.getByText('0 contacts').count()).toBe(0);
});
