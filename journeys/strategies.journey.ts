import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, confirmDialog, field, goBack, hold, letMomentPass, liftFinger, refuse, returnToApp } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

it('an owner switches the work mode and plans the day of a FOX inverter', async () => {
  const page = await app.signIn('owner');
  await button(page, 'Switch Strategy').click();
  await liftFinger(page);
  await button(page, /^Backup /).click();
  await confirmDialog(page, 'Enabled successfully');
  await button(page, /^Backup Enabled/).waitFor();

  await button(page, /^Schedule Mode/).click();
  await button(page, /^Time Slot Setting 06:30 ~ 18:00/).waitFor();
  await button(page, 'Add Time Slot').click();
  await button(page, /^Time Slot Work Mode Backup/)
    .last()
    .click();
  await page.getByRole('radio', { name: 'Force charge' }).click();
  await button(page, /^Minimum state of charge/)
    .last()
    .click();
  await field(page, 'Minimum state of charge (%)').fill('66');
  await confirmDialog(page, 'Minimum state of charge');

  await page.route('**/strategy/save', refuse('The inverter is busy'));
  await button(page, 'Save').click();
  await confirmDialog(page, 'The inverter is busy');
  await goBack(page, 1);
  await confirmDialog(page, /unsaved|not saved|leave/i, 'No');
  await page.unroute('**/strategy/save');

  // What is changed while the schedule is saved is still to be saved.
  const save = await hold(page, '**/strategy/save');
  const gridCharge = page.getByRole('switch', { name: 'Charge from the grid' }).last();
  await button(page, 'Save').click();
  await gridCharge.click();
  save.release();
  await confirmDialog(page, 'Saved successfully');
  expect(await gridCharge.isChecked()).toBe(true);
  await goBack(page, 1);
  await confirmDialog(page, /unsaved|not saved|leave/i, 'No');

  await page.reload();
  await button(page, /^Time Slot Setting 00:00 ~ 06:00/).waitFor();
  await button(page, /^Minimum state of charge.*66/).waitFor();
  await button(page, /^Delete, 00:00/).click();
  await confirmDialog(page, 'Deleted successfully');
  await expect.poll(() => button(page, /^Time Slot Setting/).count()).toBe(2);
});

it('a time slot without a number goes with the next save', async () => {
  const page = await app.signIn('owner');
  await page.route('**/listStrategySchedule', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replace(/"id":\d+/g, '"id":null') });
  });
  // Whether the schedule runs is asked again for the save.
  await page.route('**/getCurrStrategy', refuse(), { times: 1 });
  await page.goto(`${app.demo.address}/page/vendors/FOX/schedule-config?strategyMode=SelfUse`);
  const slots = button(page, /^Time Slot Setting/);
  await slots.first().waitFor();
  const count = await slots.count();
  await button(page, /^Delete, /)
    .first()
    .click();
  await expect.poll(() => slots.count()).toBe(count - 1);
  const save = async () => {
    const [saved] = await Promise.all([page.waitForRequest('**/strategy/save'), button(page, 'Save').click()]);
    await confirmDialog(page, 'Saved successfully');
    return saved.postDataJSON() as unknown;
  };
  expect(await save()).toMatchObject({ scheduleEnabled: 0, scheduleParams: { length: count - 1 } });

  // One that doesn't say whether it runs does.
  await page.route('**/getCurrStrategy', (route) => route.fulfill({ json: { code: '200', data: { strategyMode: 'SelfUse' } } }));
  await returnToApp(page);
  await page.getByRole('switch', { name: 'Enable / Disable', checked: true }).waitFor();
  await letMomentPass(page);
  expect(await save()).toMatchObject({ scheduleEnabled: 1 });
});

it('leads a HYX site to its own cycle, whose times are sent in seconds', async () => {
  const page = await app.signIn('owner', { path: '/page/home' });
  await button(page, /^Berlin Flat/).click();
  // Nobody edits the times of an inverter whose maker isn't known.
  await page.route('**/getFrontSystemType**', (route) => route.abort());
  await button(page, 'Switch Strategy').click();
  await button(page, /^Schedule Mode/).click();
  await button(page, 'Retry').waitFor();
  expect(await button(page, 'Save').count()).toBe(0);
  // Whoever doesn't know the modes doesn't know whose slots these are, and would save none over them.
  await page.route('**/listMode', refuse(), { times: 1 });
  await page.unroute('**/getFrontSystemType**');
  await returnToApp(page);
  await page.waitForURL('**/HYX/weekly');
  await page.getByText('Busy').waitFor();
  expect(await button(page, 'Confirm').isDisabled()).toBe(true);
  await button(page, 'Retry').click();
  await button(page, /^Time Slot 18:00 ~ 22:00/).waitFor();
  await button(page, 'Add Time Slot').click();
  const saved = page.waitForRequest('**/strategy/save');
  await button(page, 'Confirm').click();
  const { scheduleParams, ...strategy } = (await saved).postDataJSON() as { scheduleParams: { startTime: number; endTime: number; paramList: unknown[] }[] };
  expect(strategy).toMatchObject({ homeId: '1002', type: 2, scheduleEnabled: 0 });
  expect(scheduleParams.at(-1)).toMatchObject({ startTime: 79200, endTime: 86400, paramList: [] });
  await confirmDialog(page, 'Saved successfully');
  await button(page, /^Time Slot 22:00 ~ 00:00/).waitFor();

  // A schedule that was just switched on stays on, though its state can't be read again.
  await page.route(/getCurrStrategy|listStrategy$/, (route) => route.abort());
  await page.getByRole('switch', { name: 'Enable / Disable' }).click();
  const switched = page.waitForRequest('**/switchStrategySchedule');
  await confirmDialog(page, 'Enable the current weekly schedule configuration?');
  expect((await switched).postDataJSON()).toMatchObject({ status: 1 });
  await page.getByRole('switch', { name: 'Enable / Disable', checked: true }).waitFor();
  await goBack(page, 1);
  await button(page, /^Global strategy/).click();
  await page.getByText('Repeat Weekly').waitFor();
  const savedGlobal = page.waitForRequest('**/strategy/save');
  await button(page, 'Save').click();
  expect((await savedGlobal).postDataJSON()).toMatchObject({ type: 0, scheduleEnabled: 1 });
});

it('never opens a schedule in the units of another maker', async () => {
  const page = await app.signIn('owner', { path: '/page/vendors/HYX/weekly' });
  await page.waitForURL('**/vendors/workMode');
  await button(page, /^Schedule Mode/).waitFor();

  // The service may not say who made the inverter: the quick set-up takes it for no other maker's than the home tab does.
  await page.route('**/getFrontSystemType**', (route) => route.fulfill({ json: { code: '200', data: null } }));
  await page.goto(`${app.demo.address}/page/vendors`);
  await button(page, /^Current Work Mode/).click();
  await button(page, /^Schedule Mode/).click();
  await page.waitForURL('**/vendors/FOX/schedule-config**');
});

/** From the work modes to the global strategy, which stays open. */
async function saveExportLimit(page: Page, limit: string) {
  await button(page, /^Global strategy/).click();
  await button(page, /^Export limit/).click();
  await field(page, 'Export limit (kW)').fill(limit);
  await confirmDialog(page, 'Export limit');
  await button(page, 'Save').click();
  await confirmDialog(page, 'Saved successfully');
}

it('shows what was saved also while the work modes cannot be read again', async () => {
  const page = await app.signIn('owner', { path: '/page/vendors/workMode' });
  await button(page, /^Global strategy/).waitFor();
  await page.route('**/listStrategy', (route) => route.abort());

  await saveExportLimit(page, '7');
  await goBack(page, 1);
  await letMomentPass(page);
  await button(page, /^Global strategy/).click();
  await button(page, 'Export limit (kW) 7').waitFor();
  await goBack(page, 1);

  await button(page, /^Peak shaving, /).click();
  await field(page, 'Minimum state of charge (%)').fill('35');
  await button(page, 'Save').click();
  await confirmDialog(page, 'Saved successfully');
  await button(page, /^Peak shaving, /).click();
  expect(await field(page, 'Minimum state of charge (%)').inputValue()).toBe('35');
  await button(page, 'Close').last().click();

  await button(page, /^Peak shaving /).click();
  await confirmDialog(page, 'Enabled successfully');
  await button(page, /^Peak shaving Enabled/).waitFor();
  expect(await button(page, / Enabled /).count()).toBe(1);
});

it('shows what was saved for the running mode on each page that can change it', async () => {
  const page = await app.signIn('owner', { path: '/page/vendors' });
  const soc = 'Minimum state of charge (%)';
  await button(page, /^Current Work Mode/).click();
  for (const mode of [/^Backup /, /^Peak shaving /]) {
    await button(page, mode).click();
    await confirmDialog(page, 'Enabled successfully');
  }
  await page.route(/getCurrStrategy|listStrategy$/, (route) => route.abort());
  await button(page, /^Peak shaving, /).click();
  await field(page, soc).fill('36');
  await button(page, 'Save').click();
  await confirmDialog(page, 'Saved successfully');
  await goBack(page, 1);

  await button(page, `${soc} 36`).click();
  await field(page, soc).fill('45');
  await confirmDialog(page, 'Minimum state of charge');
  await button(page, 'Save').click();
  await confirmDialog(page, 'Saved successfully');
  await button(page, /^Current Work Mode/).click();
  await button(page, /^Peak shaving, /).click();
  expect(await field(page, soc).inputValue()).toBe('45');

  // Until the defaults that were restored show, nobody can save the old values over them.
  await page.unroute(/getCurrStrategy|listStrategy$/);
  await page.goto(`${app.demo.address}/page/vendors`);
  await button(page, `${soc} 45`).waitFor();
  const defaults = await hold(page, '**/getCurrStrategy');
  const reset = page.waitForResponse('**/resetModeDefaultParam');
  await button(page, 'Restore Default').click();
  await reset;
  await letMomentPass(page);
  expect(await button(page, 'Save').isDisabled()).toBe(true);
  defaults.release();
  await confirmDialog(page, 'Default values restored');
  await button(page, `${soc} 30`).waitFor();
});

it('leaves without a question once the defaults are restored', async () => {
  const page = await app.signIn('owner', { path: '/page/vendors/workMode' });
  await saveExportLimit(page, '8');
  // They are restored, though the page can't show them.
  await page.route('**/getModeDefaultParam', refuse(''), { times: 1 });
  await button(page, 'Restore Default').click();
  await confirmDialog(page, 'Operation failed');
  await button(page, 'Restore Default').click();
  await confirmDialog(page, 'Default values restored');
  await goBack(page, 1);
  await button(page, /^Schedule Mode/).waitFor();
});

it('never saves what was typed for one work mode under another', async () => {
  const page = await app.signIn('owner');
  const maker = await hold(page, '**/getFrontSystemType**');
  await page.goto(`${app.demo.address}/page/vendors`);
  await button(page, /^Minimum state of charge/).click();
  await field(page, 'Minimum state of charge (%)').fill('66');
  await confirmDialog(page, 'Minimum state of charge');
  await button(page, /^Current Work Mode/).click();
  await page.waitForURL('**/workMode?**');
  // Nobody guesses whose schedule it is: one maker counts in minutes, another in seconds.
  expect(page.url()).not.toContain('vendor=');
  maker.release();
  await button(page, /^Force charge /).click();
  await confirmDialog(page, 'Enabled successfully');
  await goBack(page, 1);
  await button(page, /^Current Work Mode Force charge/).waitFor();
  await button(page, /^Minimum state of charge \(%\) 100/).waitFor();
});

it('offers to save no strategy where none runs', async () => {
  const page = await app.signIn('owner');
  await page.route('**/getCurrStrategy', (route) => route.fulfill({ json: { code: '200', success: true, data: null } }));
  await page.goto(`${app.demo.address}/page/vendors`);
  await page.getByText('Failed to fetch current strategy').waitFor();
  expect(await button(page, 'Save').isDisabled()).toBe(true);
});

it('keeps the time slot that another phone has added, and a schedule on that another phone has switched on', async () => {
  const page = await app.signIn('owner', { path: '/page/vendors/workMode' });
  const slots = button(page, /^Time Slot Setting/);
  await button(page, /^Schedule Mode/).click();
  await slots.first().waitFor();
  const count = await slots.count();
  await goBack(page, 1);

  const other = await app.signIn('owner', { path: '/page/vendors/FOX/schedule-config?strategyMode=SelfUse' });
  await button(other, 'Add Time Slot').click();
  await button(other, 'Save').click();
  await confirmDialog(other, 'Saved successfully');
  const isOn = other.getByRole('switch', { name: 'Enable / Disable' });
  const turn = async (text: string) => {
    await isOn.click();
    await confirmDialog(other, text);
  };
  if (!(await isOn.isChecked())) await turn('Enable the current');

  // The slots come late, and whether they run can't be read at all when the page opens.
  await page.route('**/getCurrStrategy', refuse(), { times: 1 });
  const late = await hold(page, '**/listStrategySchedule');
  await button(page, /^Schedule Mode/).click();
  const added = button(page, 'Add Time Slot').click();
  await letMomentPass(page);
  late.release();
  await added;
  const saved = page.waitForRequest('**/strategy/save');
  await button(page, 'Save').click();
  expect((await saved).postDataJSON()).toMatchObject({ scheduleEnabled: 1, scheduleParams: { length: count + 2 } });
  await confirmDialog(page, 'Saved successfully');

  await turn('Disable the current');
  await Promise.all([page.waitForResponse('**/listStrategy'), goBack(page, 1)]);
  await letMomentPass(page);
  await page.route('**/listStrategy', refuse());
  await turn('Enable the current');
  await button(page, /^Global strategy/).click();
  const savedGlobal = page.waitForRequest('**/strategy/save');
  await button(page, 'Save').click();
  expect((await savedGlobal).postDataJSON()).toMatchObject({ type: 0, scheduleEnabled: 1 });
});
