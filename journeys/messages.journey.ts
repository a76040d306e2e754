import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, confirmDialog, refuse, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

it('an owner reads alarms and messages, and the counts agree everywhere', async () => {
  const page = await app.signIn('owner', { path: '/page/messages' });
  await button(page, 'Alarm Messages, 2').click();
  await button(page, /Garage camera/).click();
  await page.getByText('Alarm Duration').waitFor();
  await button(page, 'Back').click();
  await button(page, 'Back').click();
  await button(page, 'Alarm Messages, 1').click();

  await page.route('**/confirmAllAlarm', refuse('The service is being maintained'));
  await button(page, 'Mark all as read').click();
  await confirmDialog(page, 'Mark all messages as read?');
  await toast(page, 'The service is being maintained').waitFor();
  await page.unroute('**/confirmAllAlarm');
  await button(page, 'Mark all as read').click();
  await confirmDialog(page, 'Mark all messages as read?');
  await toast(page, 'All messages have been marked as read').waitFor();

  // A year of them, loaded as one scrolls.
  await page.getByRole('tab', { name: 'History' }).click();
  const count = () => button(page, /Recovered/).count();
  await expect.poll(count).toBeGreaterThan(5);
  await button(page, /Recovered/)
    .first()
    .hover();
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 4000);
      return page.getByText(/2026-1[01]-/).count();
    })
    .toBeGreaterThan(0);
  await button(page, 'Back').click();
  await button(page, 'Alarm Messages').waitFor();
});

it('an owner approves who asks to join, and reads what the service has to say', async () => {
  const page = await app.signIn('owner', { path: '/page/messages/family' });
  await page.route('**/joinFamilyApplyReview', refuse('The application has expired'));
  await button(page, 'Approve').click();
  await toast(page, 'The application has expired').waitFor();
  await page.unroute('**/joinFamilyApplyReview');
  await button(page, 'Approve').click();
  await page.getByText('Approved', { exact: true }).waitFor();
  expect(await button(page, 'Reject').count()).toBe(0);

  await button(page, 'Family Messages').click();
  await button(page, 'System Messages').click();
  await page.waitForURL('**/messages/system');
  await button(page, /^Your monthly report/).click();
  await page.getByText('See how much').waitFor();
  await button(page, 'Back').click();
  await button(page, 'System Messages').waitFor();
});
