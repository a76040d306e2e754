import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const open = (page: Page, piece: string) => page.goto(`${app.demo.address}/page/smartHome/deviceDetail/legacy/${piece}`);

it('shows the alarms of a day, and of another one', async () => {
  const page = await app.signIn('owner');
  // The latest alarm began two hours ago, which may have been yesterday.
  await page.clock.install({ time: Date.now() - 2 * 3_600_000 });
  await open(page, 'HistoryCard?homeId=1001&deviceId=1001-camera-2');
  const alarm = page.getByText('Motion detected', { exact: true }).first();
  await alarm.waitFor();
  await button(page, /^\d{4}-\d{2}-\d{2}$/).click();
  await page.getByRole('slider', { name: 'Year', exact: true }).press('ArrowDown');
  await button(page, 'OK').click();
  await page.getByText('No alarms').waitFor();
  await page.getByText('Reset', { exact: true }).click();
  await alarm.waitFor();
});

it('claims nothing of a device that it wasn’t given', async () => {
  const page = await app.signIn('owner', { language: 'zh' });
  await open(page, 'DeviceDetailTemplate');
  await page.getByText('在线状态').waitFor();
  await expect.poll(() => page.getByText('--', { exact: true }).filter({ visible: true }).count()).toBe(2);
  await open(page, 'PowerButton');
  await button(page, '开关').click();
});
