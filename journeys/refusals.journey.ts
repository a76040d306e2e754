import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, confirmDialog, dialogWith, field, swipeLeft } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const WORDS = 'Not while the plant is being serviced';
const CHARGER = '/page/devices-v2/devices/chargingPile';
const charger = '?deviceId=1001-charger&homeId=1001&deviceTypeId=charging_pile';
const choose = (page: Page, action: string) => page.getByText(action, { exact: true }).filter({ visible: true }).click();

type Case = {
  call: string;
  kind: 'owner' | 'installer';
  path: string;
  code?: string;
  /** In place of the service's words. */
  told?: string;
  act: (page: Page) => Promise<void>;
};

const cases: Record<string, Case> = {
  'deleting a plant': {
    call: '**/deleteContainer**',
    kind: 'installer',
    path: '/home',
    async act(page) {
      await button(page, 'More').click();
      await choose(page, 'Delete Plant');
      await confirmDialog(page, 'Delete Plant', 'Confirm');
    },
  },
  'unbinding its devices': {
    call: '**/unbindEnergyDevice**',
    kind: 'installer',
    path: '/home',
    async act(page) {
      await button(page, 'More').click();
      await choose(page, 'Unbind Device');
      await confirmDialog(page, 'Unbind Device', 'Confirm');
    },
  },
  'choosing a work mode': { call: '**/switchStrategy', kind: 'owner', path: '/page/vendors/workMode', act: (page) => button(page, /^Backup /).click() },
  'deleting a time slot': {
    call: '**/removeScheduleParam',
    kind: 'owner',
    path: '/page/vendors/FOX/schedule-config?strategyMode=SelfUse',
    act: (page) => button(page, /^Delete, 06:30/).click(),
  },
  'switching the schedule': {
    call: '**/switchStrategySchedule',
    kind: 'owner',
    path: '/page/vendors/FOX/schedule-config?strategyMode=SelfUse',
    async act(page) {
      await page.getByRole('switch', { name: 'Enable / Disable' }).click();
      await confirmDialog(page, 'Enable the current weekly schedule configuration?');
    },
  },
  'running a scene': { call: '**/scene/**xecute**', kind: 'owner', path: '/home', act: (page) => button(page, 'Away').click() },
  // Every answer that isn't refused says "Success" or the like.
  'running a scene that then does not run': {
    call: '**/scene/**xecute**',
    kind: 'owner',
    path: '/home',
    code: '200',
    told: 'Execution failed',
    act: (page) => button(page, 'Away').click(),
  },
  'deleting a scene': {
    call: '**/scene/manage/deleteScene',
    kind: 'owner',
    path: '/page/scene/scene-config',
    async act(page) {
      await button(page, 'More actions').first().click();
      await page.getByRole('menuitem', { name: 'Delete' }).click();
      await confirmDialog(page, 'Delete Scene');
    },
  },
  'deleting a message': {
    call: '**/deleteMsgSubInfo',
    kind: 'owner',
    path: '/page/messages/system',
    async act(page) {
      await swipeLeft(page, 'Welcome');
      await button(page, 'Delete, Welcome').click();
      await confirmDialog(page, 'Are you sure');
    },
  },
  'setting the price': { call: '**/setHomeFixElePrice', kind: 'owner', path: '/page/home/elePrice?homeId=1001', act: (page) => button(page, 'Save').click() },
  'limiting the current': {
    call: '**/actionType/param/set',
    kind: 'owner',
    path: `${CHARGER}/pages/currentSettings${charger}`,
    act: (page) => button(page, 'Save').click(),
  },
  'deleting a charging rule': {
    call: '**/schedule/delete',
    kind: 'owner',
    path: `${CHARGER}/pages/scheduledCharging${charger}`,
    async act(page) {
      await swipeLeft(page, 'Sat, Sun');
      await button(page, /^Delete, Sat, Sun/).click();
    },
  },
  'removing the charger': {
    call: '**/quonRemove**',
    kind: 'owner',
    path: CHARGER + charger,
    async act(page) {
      await button(page, 'More').click();
      await page.getByRole('menuitem', { name: 'Delete Device' }).click();
      await confirmDialog(page, 'Are you sure you want to delete this device?');
    },
  },
  'changing the name': {
    call: '**/user/edit**',
    kind: 'owner',
    path: '/page/user/account/editUsername',
    async act(page) {
      await field(page, 'Username').fill('Robin Hill');
      await button(page, 'Save').click();
    },
  },
  'choosing a unit': {
    call: '**/user/edit**',
    kind: 'owner',
    path: '/page/user/settings/units',
    async act(page) {
      await button(page, /^Temperature/).click();
      await page.getByRole('radio', { name: /Fahrenheit/ }).click();
    },
  },
  'changing a plant': {
    call: '**/editContainer**',
    kind: 'owner',
    path: '/page/home/edit?containerId=1001',
    async act(page) {
      await field(page, 'Postcode').fill('2001');
      await button(page, 'Save').click();
    },
  },
  'mailing a code': {
    call: '**/emailCaptcha',
    kind: 'owner',
    path: '/page/home/editControlPassword?containerId=1001',
    act: (page) => button(page, 'Send Code').click(),
  },
  'deleting a room': {
    call: '**/removeRoom',
    kind: 'owner',
    path: '/page/smartHome/room-management',
    async act(page) {
      await button(page, 'Delete room Garage').click();
      await dialogWith(page, 'This room still contains devices.').getByRole('button', { name: 'Delete' }).click();
    },
  },
  'putting devices into a room': {
    call: '**/saveRoomDevice',
    kind: 'owner',
    path: '/page/smartHome/room-config',
    async act(page) {
      await page.getByRole('checkbox').first().click();
      await button(page, 'Save').click();
    },
  },
  'letting devices join a gateway': {
    call: '**/switchZigbee',
    kind: 'owner',
    path: '/page/smartHome/zigbee?deviceId=1001-gateway',
    async act(page) {
      await page.getByRole('tab', { name: 'Zigbee Access' }).click();
      await page.getByRole('switch', { name: 'Zigbee Pairing' }).click();
    },
  },
  'adding a device through a gateway': {
    call: '**/initSubDevices',
    kind: 'owner',
    path: '/page/smartHome/zigbee?deviceId=1001-gateway',
    async act(page) {
      await page.getByRole('tab', { name: 'Zigbee Access' }).click();
      await page.getByRole('switch', { name: 'Zigbee Pairing' }).click();
      await page.getByRole('checkbox', { name: 'Study window' }).click();
      await button(page, 'Done').click();
    },
  },
  'deleting the account': {
    call: '**/user/delete/*',
    kind: 'owner',
    path: '/page/user/settings',
    async act(page) {
      await button(page, 'Delete Account').click();
      await confirmDialog(page, 'Delete this account', 'Delete Account');
    },
  },
};

it.each(Object.entries(cases))('%s: a refusal is told as one', async (_name, { call, kind, path, code = '500', told = WORDS, act }) => {
  const page = await app.signIn(kind, { path });
  await page.route(call, (route) => route.fulfill({ json: { code, msg: WORDS, data: 0 } }));
  await act(page);
  await page.getByText(told).filter({ visible: true }).waitFor();
  expect(page.url()).toBe(app.demo.address + path);
});
