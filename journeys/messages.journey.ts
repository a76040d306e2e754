import { afterAll, beforeAll, expect, it } from 'vitest';
import { formatDayKeyFromTs } from '../src/lib/siteTime';
import { startApp } from './app';
import { button, confirmDialog, goBack, hold, letMomentPass, pause, refuse, returnToApp, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

it('an owner reads alarms and messages, and the counts agree everywhere', async () => {
  const page = await app.signIn('owner', { path: '/page/messages' });
  await button(page, 'Alarm Messages 2').click();
  await button(page, /Garage camera/).waitFor();
  await letMomentPass(page);
  const reading = await hold(page, '**/readAppPushMsg');
  await button(page, /Garage camera/).click();
  await page.getByText('Alarm Duration').waitFor();
  await Promise.all([page.waitForResponse('**/confirmAlarm'), reading.release()]);
  // It may have ended meanwhile.
  await Promise.all([page.waitForRequest('**/listAlarmMsg'), goBack(page, 1)]);
  await goBack(page, 1);
  // What is known shows while it is read anew, once.
  await letMomentPass(page);
  let times = 0;
  const rereading = await hold(page, '**/listAlarmMsg', { only: () => ++times > 0 });
  await button(page, 'Alarm Messages 1').click();
  await button(page, /Garage camera/).waitFor();
  await pause(page, 1000);
  rereading.release();
  expect(times).toBe(1);

  await page.route('**/confirmAllAlarm', refuse('The service is being maintained'));
  await button(page, 'Mark all as read').click();
  await Promise.all([toast(page, 'The service is being maintained').waitFor(), confirmDialog(page, 'Mark all messages as read?')]);
  await page.unroute('**/confirmAllAlarm');
  await button(page, 'Mark all as read').click();
  await Promise.all([toast(page, 'All messages have been marked as read').waitFor(), confirmDialog(page, 'Mark all messages as read?')]);

  // A year of them, loaded as one scrolls.
  const longAgo = new RegExp([60, 90].map((days) => formatDayKeyFromTs(Date.now() - days * 86_400_000).slice(0, 7)).join('|'));
  await page.getByRole('tab', { name: 'History' }).click();
  const count = () => button(page, /Recovered/).count();
  await expect.poll(count).toBeGreaterThan(5);
  await button(page, /Recovered/)
    .first()
    .hover();
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 4000);
      return page.getByText(longAgo).count();
    })
    .toBeGreaterThan(0);
  await goBack(page, 1);
  await button(page, 'Alarm Messages').waitFor();
  await button(page, 'Alarm Messages 1').waitFor({ state: 'detached' });
});

it('an owner approves who asks to join, and reads what the service has to say', async () => {
  const page = await app.signIn('owner', { path: '/page/messages' });
  await button(page, 'Family Messages 1').click();
  await button(page, 'Approve').waitFor();
  await page.route('**/joinFamilyApplyReview', refuse('The application has expired'));
  // The list tells what has become of it.
  const review = page.waitForRequest('**/joinFamilyApplyReview');
  await Promise.all([page.waitForRequest('**/getFamilyJoinApplicationMsgs'), button(page, 'Reject').click()]);
  expect((await review).postDataJSON()).toMatchObject({ status: 3 });
  await toast(page, 'The application has expired').waitFor();
  await page.unroute('**/joinFamilyApplyReview');
  await button(page, 'Approve').click();
  await page.getByText('Approved', { exact: true }).first().waitFor();
  expect(await button(page, 'Reject').count()).toBe(0);

  await button(page, 'Family Messages').click();
  await button(page, 'System Messages').click();
  await page.waitForURL('**/messages/system');
  const reading = await hold(page, '**/readAppPushMsg');
  await button(page, /^Unread Your monthly report/).click();
  await page.getByText('See how much').waitFor();
  await goBack(page, 2);
  await button(page, 'System Messages 1').waitFor();
  // The badge follows, also when the service takes its time.
  reading.release();
  await button(page, 'System Messages 1').waitFor({ state: 'detached' });
  await button(page, 'Family Messages 1').waitFor({ state: 'detached' });
});

it('a thousand messages go on as one scrolls', async () => {
  const page = await app.signIn('owner');
  const asked: number[] = [];
  let unread = 25;
  await page.route('**/listSystemMsg', async (route) => {
    const { pageNum, pageSize } = route.request().postDataJSON() as { pageNum: number; pageSize: number };
    asked.push(pageNum);
    const list = Array.from({ length: pageSize }, (_, index) => (pageNum - 1) * pageSize + index)
      .filter((number) => number < 1000)
      // The last one has no id.
      .map((number) => ({ ...(number < 999 && { msgServiceBusinessId: `m${number}` }), msgTitle: `Message ${number}`, readStatus: number === unread ? 0 : 1 }));
    await route.fulfill({ json: { code: '200', data: { list } } });
  });
  await page.goto(new URL('/page/messages/system', page.url()).href);
  await button(page, /^Message 0/).hover();
  await pause(page, 1000);
  expect(asked).toEqual([1]);

  // What was read elsewhere is read here, too, however far down it stands.
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 500);
      return button(page, 'Unread Message 25').count();
    })
    .toBe(1);
  unread = -1;
  await letMomentPass(page);
  await returnToApp(page);
  await button(page, 'Unread Message 25').waitFor({ state: 'detached' });
  await button(page, /^Message 25/).waitFor();

  // Rows are drawn ahead while one scrolls, and put away again far from where one stops.
  await expect
    .poll(
      async () => {
        await page.mouse.wheel(0, 5000);
        return button(page, 'Message 999').evaluateAll((rows) => rows.some((row) => row.getBoundingClientRect().bottom < innerHeight));
      },
      { timeout: 90_000 },
    )
    .toBe(true);
  await page.getByText('No more').waitFor();
  // Rows that were passed too quickly to be drawn take their room as well: otherwise the list jumps and loses the place.
  const topOf = (number: number) => button(page, new RegExp(`^Message ${number}$`)).evaluate((row) => row.getBoundingClientRect().top);
  const [first, second, last] = [await topOf(0), await topOf(1), await topOf(999)];
  expect(last - first).toBeCloseTo((second - first) * 999, -1);
  await button(page, 'Message 999').click();
  await page.getByRole('heading', { name: 'Message 999' }).waitFor();
});

it('alarms that were read before follow the language that is chosen', async () => {
  const page = await app.signIn('owner');
  const openHistory = async (messages: RegExp, alarms: RegExp, history: string) => {
    await button(page, messages).click();
    await button(page, alarms).click();
    await page.getByRole('tab', { name: history }).click();
  };
  await openHistory(/^Messages/, /^Alarm Messages/, 'History');
  await button(page, /Recovered/)
    .first()
    .hover();
  // One page holds 20.
  await expect.poll(async () => (await page.mouse.wheel(0, 5000), button(page, /Recovered/).count())).toBeGreaterThan(20);
  await goBack(page, 2);

  await page.getByRole('tab', { name: 'Profile' }).click();
  await button(page, 'Settings').click();
  await button(page, /^Language/).click();
  await page.getByRole('dialog', { name: 'Language' }).getByText('Chinese').click();
  await button(page, '返回').click();
  await page.getByRole('tab', { name: '首页' }).click();
  await openHistory(/^消息/, /^告警消息/, '历史');
  await button(page, /摄像头.*已复归/)
    .first()
    .waitFor();
  await expect.poll(() => button(page, /camera/).count()).toBe(0);
});

it('keeps the place in a long list, and begins another one with its first page', async () => {
  const page = await app.signIn('owner');
  await page.clock.install();
  let asked: number[] = [];
  let isAway = false;
  await page.route('**/listAlarmMsg', async (route) => {
    const { pageNum, pageSize, alarmStatus } = route.request().postDataJSON() as { pageNum: number; pageSize: number; alarmStatus: number | null };
    asked.push(pageNum);
    // Too slow for who puts the app away.
    if (pageNum === 4 && !isAway) return;
    const alarmType = `${alarmStatus ? 'Present' : 'Past'} ${pageNum}`;
    await route.fulfill({
      json: { code: '200', data: { list: Array.from({ length: pageSize }, (_, index) => ({ alarmId: `${alarmType} ${index}`, alarmType })) } },
    });
  });
  await page.goto(new URL('/page/alarms', page.url()).href);
  await page.getByRole('tab', { name: 'History' }).click();
  await page.getByText('Past 1').first().hover();
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 900);
      return page.getByText('Past 3').count();
    })
    .toBeGreaterThan(0);
  // However long one looks at an alarm.
  await button(page, /Past 3/)
    .first()
    .click();
  await page.waitForURL('**/page/alarms/Past*');
  await page.clock.fastForward(400_000);
  asked = [];
  await goBack(page, 1);
  const isInView = (rows: Element[]) => rows.some((row) => row.getBoundingClientRect().top > 0 && row.getBoundingClientRect().top < innerHeight);
  await expect.poll(() => button(page, /Past 3/).evaluateAll(isInView)).toBe(true);

  // A page that was on its way when the app was put away comes after the return.
  await button(page, /Past 3/)
    .first()
    .hover();
  await expect.poll(() => page.mouse.wheel(0, 5000).then(() => asked)).toContain(4);
  await page.mouse.wheel(0, 5000);
  await letMomentPass(page);
  await returnToApp(page, async () => void (isAway = true));
  await page.getByText('Past 4').first().waitFor();

  await letMomentPass(page);
  asked = [];
  await page.getByRole('tab', { name: 'Current' }).click();
  await page.getByText('Present 1').first().waitFor();
  await pause(page, 1000);
  expect(asked).toEqual([1]);

  // What may be over by now doesn't pass for present.
  await page.route('**/listAlarmMsg', refuse('Being maintained'));
  await letMomentPass(page);
  await returnToApp(page);
  await page.getByRole('alert').getByText('Being maintained').waitFor();
  await page.getByText('Present 1').first().waitFor();
});
