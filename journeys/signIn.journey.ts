import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { Page } from 'playwright-core';
import { startApp } from './app';
import { button, confirmDialog, field, hold, refuse, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

const account = (kind: string) => app.demo.accounts.find((entry) => entry.kind === kind)!;

async function fillIn(page: Page, name: string, password: string) {
  await field(page, 'Enter email address').fill(name);
  await field(page, 'Enter password').fill(password);
}

const agree = (page: Page) => page.getByRole('checkbox', { name: 'I agree to the' }).filter({ visible: true }).click();
const signInButton = (page: Page) => button(page, 'Sign In');

describe('signing in', () => {
  it('takes an owner to the home tab, also after a restart', async () => {
    const page = await app.open();
    const owner = account('owner');
    await fillIn(page, owner.account, owner.password);
    expect(await signInButton(page).isDisabled()).toBe(true);
    await agree(page);
    await signInButton(page).click();
    await page.waitForURL('**/home');
    await page.getByRole('tab', { name: 'Energy' }).waitFor();

    const restarted = await page.context().newPage();
    await restarted.goto(app.demo.address);
    await restarted.waitForURL('**/home');
  });

  it('goes on with the service of the sign-in where the phone’s own place suggests another', async () => {
    const page = await app.open();
    // Nothing but the sign-in itself tells where the account is known.
    await page.route('**/container/page', refuse());
    await fillIn(page, account('owner').account, account('owner').password);
    await agree(page);
    await signInButton(page).click();
    await page.waitForURL('**/home');
    const abroad = await app.newPhone({ language: 'zh', timeZone: 'Asia/Shanghai' });
    await abroad.addInitScript((stored) => Object.assign(localStorage, stored), await page.evaluate(() => ({ ...localStorage })));
    const restarted = await abroad.newPage();
    const call = restarted.waitForRequest('**/container/page');
    await restarted.goto(app.demo.address);
    expect(new URL((await call).url()).pathname).toMatch(/^\/oc\//);
  });

  it('takes an installer to the home tab', async () => {
    const page = await app.open();
    const installer = account('installer');
    await page.getByRole('tab', { name: 'Installer' }).click();
    await page.getByPlaceholder('Enter installer account').fill(installer.account);
    await page.getByPlaceholder('Enter password').fill(installer.password);
    await agree(page);
    await signInButton(page).click();
    await page.waitForURL('**/home');
  });

  it('says why it failed and keeps what was typed', async () => {
    const page = await app.open();
    const { account: name, password } = account('owner');
    await agree(page);

    await fillIn(page, name, 'wrong-password');
    await signInButton(page).click();
    await toast(page, /password/i).waitFor();
    expect(await page.getByPlaceholder('Enter password').inputValue()).toBe('wrong-password');

    await fillIn(page, 'nobody', password);
    await signInButton(page).click();
    await page.getByRole('status').filter({ hasText: 'email' }).waitFor();

    await page.context().setOffline(true);
    await page.getByRole('alert').filter({ hasText: 'Network connection issue' }).waitFor();
    await fillIn(page, name, password);
    await signInButton(page).click();
    await page.getByRole('status').filter({ hasText: 'Please try again' }).waitFor();
    expect(await page.getByPlaceholder('Enter email address').inputValue()).toBe(name);

    await page.context().setOffline(false);
    await signInButton(page).click();
    await page.waitForURL('**/home');
  });

  it('leaves no half session behind when the profile can not be read', async () => {
    const page = await app.open();
    const installer = account('installer');
    await page.getByRole('tab', { name: 'Installer' }).click();
    await page.getByPlaceholder('Enter installer account').fill(installer.account);
    await page.getByPlaceholder('Enter password').fill(installer.password);
    await agree(page);
    await page.route('**/checkToken', refuse());
    await signInButton(page).click();
    await toast(page, 'Busy').waitFor();
    expect(await page.evaluate(() => localStorage.getItem('APP_AUTH_TOKEN'))).toBeNull();
  });

  it('hands the decision on the terms back to the form', async () => {
    const page = await app.open();
    await fillIn(page, 'someone@example.com', 'typed-already');
    await page.getByRole('link', { name: /User Agreement/ }).click();
    await page.getByRole('button', { name: 'Agree and Continue' }).click();
    await expect.poll(() => page.getByRole('checkbox', { name: 'I agree to the' }).getAttribute('aria-checked')).toBe('true');
    expect(await page.getByPlaceholder('Enter password').inputValue()).toBe('typed-already');
  });

  it('remembers a login on wish, and gives a new password to who can read the account’s e-mail', async () => {
    const page = await app.open();
    const { account: email } = account('member');
    await page.getByRole('link', { name: 'Forgot Password' }).click();

    await field(page, 'Enter email address').fill(email);
    await button(page, 'Send Code').click();
    await expect.poll(() => app.demo.lastCode(email)).toBeTruthy();
    await field(page, 'Enter new password').fill('evening-sun2');
    await field(page, 'Re-enter new password').fill('evening-sun2');
    await field(page, 'Enter verification code').fill('000000');
    await button(page, 'Submit').click();
    await toast(page, 'The verification code is wrong').waitFor();
    await field(page, 'Enter verification code').fill(app.demo.lastCode(email)!);
    await button(page, 'Submit').click();
    await confirmDialog(page, 'Password reset');

    await field(page, 'Enter email address').fill(email);
    await field(page, 'Enter password').fill('evening-sun2');
    const remember = page.getByRole('checkbox', { name: 'Remember password' }).filter({ visible: true });
    await remember.click();
    await agree(page);
    const answer = await hold(page, '**/loginV2');
    await signInButton(page).click();
    await expect.poll(() => remember.isDisabled()).toBe(true);
    answer.release();
    await page.waitForURL('**/home');
    // A browser remembers passwords only as long as the page lasts.
    await page.getByRole('tab', { name: 'Profile' }).click();
    await button(page, /@/).click();
    await button(page, 'Log Out').click();
    await button(page, 'Cancel').waitFor();
    await button(page, 'Log Out').last().click();
    await page.waitForURL('**/page/auth/login');
    await expect.poll(() => field(page, 'Enter password').inputValue()).toBe('evening-sun2');
  });

  it('talks to the chosen region, also after a restart', async () => {
    const page = await app.open({ path: '/page/region' });
    await page.getByRole('radio', { name: 'Asia' }).click();
    await button(page, 'Save').click();
    await page.waitForURL('**/page/auth/login');
    await page.reload();
    const call = page.waitForRequest('**/loginV2');
    await fillIn(page, account('owner').account, account('owner').password);
    await agree(page);
    await signInButton(page).click();
    expect(new URL((await call).url()).pathname).toMatch(/^\/as\//);
  });
});
