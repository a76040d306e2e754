import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, confirmDialog } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const WORDS = 'Not while the plant is being serviced';
const choose = (page: Page, action: string) => page.getByText(action, { exact: true }).filter({ visible: true }).click();

type Case = { call: string; kind: 'owner' | 'installer'; path: string; code?: string; act: (page: Page) => Promise<void> };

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
  'running a scene': { call: '**/scene/**xecute**', kind: 'owner', path: '/home', code: '200', act: (page) => button(page, 'Away').click() },
  'setting the price': { call: '**/setHomeFixElePrice', kind: 'owner', path: '/page/home/elePrice?homeId=1001', act: (page) => button(page, 'Save').click() },
  'mailing a code': {
    call: '**/emailCaptcha',
    kind: 'owner',
    path: '/page/home/editControlPassword?containerId=1001',
    act: (page) => button(page, 'Send Code').click(),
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

it.each(Object.entries(cases))('%s: a refusal is told as one', async (_name, { call, kind, path, code = '500', act }) => {
  const page = await app.signIn(kind, { path });
  await page.route(call, (route) => route.fulfill({ json: { code, msg: WORDS, data: 0 } }));
  await act(page);
  await page.getByText(WORDS).filter({ visible: true }).waitFor();
  expect(page.url()).toBe(app.demo.address + path);
});
