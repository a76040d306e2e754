/*
 * Drives the app in a browser as an owner and as a member, against one started app that both tests
 * share. The first test follows a code from the owner's download into the member's album, through
 * an application and its review, until the site shows up for the member, and then removes the
 * member again. The second fills in the price form and the control password form of the same site.
 * Calls to the service are refused or held to look at failures and waiting states; such a route
 * has to stand before the action that sends the call.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { button, choosePictures, confirmDialog, field, hold, liftFinger, longPress, refuse, returnToApp, swipeLeft, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

/** A second site of the owner, which nobody else belongs to yet. */
const SITE = 'containerId=1002&homeId=1002&familyName=Berlin%20Flat';

/**
 * Reads the address when called, since app has no value until beforeAll has run.
 */
const open = (page: Page, path: string) => page.goto(app.demo.address + path);

it('an owner shares a site, and manages who joined by the code', async () => {
  const [owner, member] = await Promise.all([app.signIn('owner'), app.signIn('member')]);

  // Set up before the page opens, or the request could pass unseen. The promise is kept, because
  // the helper further down takes the address of the request from it again.
  const codeRequest = owner.waitForRequest('**/getGenerateQrCodeInfo**');
  await open(owner, `/page/home/share?${SITE}`);
  const { authorization, ...headers } = await (await codeRequest).allHeaders();
  await button(owner, 'Long press the QR to save to album').waitFor();
  const [download] = await Promise.all([owner.waitForEvent('download'), longPress(owner, 'Long press the QR to save to album')]);
  const picture = await readFile(await download.path());
  await confirmDialog(owner, 'Saved to album');
  // A code lasts for some time only: an old one doesn't pass for a new one.
  await owner.route('**/getGenerateQrCodeInfo**', refuse('No codes today'));
  await returnToApp(owner);
  await owner.getByRole('alert').filter({ hasText: 'No codes today' }).waitFor();
  // Lifted before Retry is pressed, otherwise the retry would be refused as well.
  await owner.unroute('**/getGenerateQrCodeInfo**');
  await button(owner, 'Retry').click();
  await owner.getByRole('alert').waitFor({ state: 'detached' });

  const code = { name: 'code.png', buffer: picture };
  await open(member, '/page/scan?bizType=joinFamily');
  // Refuses one application and then steps aside, so the later attempt gets through without an
  // unroute.
  await member.route('**/saveFamilyJoinApplication', refuse(), { times: 1 });
  await choosePictures(member, 'Choose from Album', code);
  await confirmDialog(member, 'Family name: Berlin Flat');
  await confirmDialog(member, 'Busy');
  await open(member, '/page/scan?bizType=joinFamily');
  await choosePictures(member, 'Choose from Album', code);
  await confirmDialog(member, 'Family name: Berlin Flat', 'Cancel');
  await choosePictures(member, 'Choose from Album', code);
  // Held from before the confirmation, so that the loading toast stays long enough to be seen. The
  // count at the end doesn't wait: the toast has to be gone once the success dialog is answered.
  const sending = await hold(member, '**/saveFamilyJoinApplication');
  await confirmDialog(member, 'Family name: Berlin Flat');
  await toast(member, 'Loading').waitFor();
  sending.release();
  await confirmDialog(member, 'Application submitted successfully');
  expect(await toast(member, 'Loading').count()).toBe(0);

  // Calls the service directly with the headers of the owner's own request. Everything from v1/ on
  // is replaced, query included: .../v1/a/b?c=d with the action x/y becomes .../v1/x/y.
  const call = async (action: string, data: object) => {
    const path = (await codeRequest).url().replace(/v1\/.*/, `v1/${action}`);
    const answer = await owner.request.post(path, { data, headers: { ...headers, authorization: authorization!, 'content-type': 'application/json' } });
    return (await answer.json()) as { code: string; data: unknown };
  };
  const { data } = await call('familyJoinApplication/getFamilyJoinApplicationMsgs', { pageNum: 1, pageSize: 20 });
  const application = (data as { list: { containerId: string; applicationId: string }[] }).list.find(({ containerId }) => containerId === '1002')!;
  expect(await call('family/joinFamilyApplyReview', { ...application, status: 2 })).toMatchObject({ code: '200' });

  await open(member, '/page/home');
  await member.getByText('Berlin Flat').filter({ visible: true }).first().waitFor();

  await open(owner, `/page/home/members?${SITE}`);
  await swipeLeft(owner, 'Leo Carter');
  await owner.route('**/managerFamilyMember', refuse());
  // What stands against it may be a change made elsewhere.
  await Promise.all([owner.waitForRequest('**/searchFamilyDetail**'), button(owner, 'Set as owner').click()]);
  await confirmDialog(owner, 'Busy');
  await owner.unroute('**/managerFamilyMember');
  await swipeLeft(owner, 'Leo Carter');
  await button(owner, 'Set as owner').click();
  await confirmDialog(owner, 'Set as owner successfully');
  // Exact, because a loose match ignores case and would also find the words Set as owner.
  await owner.getByText('Owner', { exact: true }).waitFor();
  await swipeLeft(owner, 'Leo Carter');
  // Who pushes the row back over its button doesn't press it.
  const { x, y } = (await button(owner, 'Delete').boundingBox())!;
  // Presses 8 pixels inside the left edge of the button and drags 30 to the right, from x + 8 to x
  // + 38.
  await owner.mouse.move(x + 8, y + 20);
  await owner.mouse.down();
  await owner.mouse.move(x + 38, y + 20);
  await owner.mouse.up();
  // More than 50 pixels is further than the 30 the pointer moved, so the row has to finish closing
  // by itself, and polling gives it the time. Confirm Delete is looked for after that, when a
  // press would have had its effect.
  await expect.poll(async () => (await button(owner, 'Delete').boundingBox())!.x).toBeGreaterThan(x + 50);
  expect(await button(owner, 'Confirm Delete').isVisible()).toBe(false);
  await swipeLeft(owner, 'Leo Carter');
  await button(owner, 'Delete').click();
  await button(owner, 'Confirm Delete').click();
  await confirmDialog(owner, 'Removed family member successfully');
  await owner.getByText('Leo Carter').waitFor({ state: 'detached' });

  await open(member, `/page/home/members?${SITE}`);
  await member.getByRole('alert').filter({ hasText: 'not yours to see' }).waitFor();
});

it('an owner sets the price of electricity and the control password', async () => {
  const owner = await app.signIn('owner');
  // Held until a price is typed, so that the answer arrives when the owner has already touched one
  // of the fields.
  const prices = await hold(owner, '**/getHomeFixElePrice**');
  await open(owner, `/page/home/elePrice?${SITE}`);
  await field(owner, 'Selling Price').fill('0,05');
  prices.release();
  // The untouched field filling up shows that the answer is in. Only then does the next check
  // prove that it left the typed price alone, whose comma has become a point.
  await expect.poll(() => field(owner, 'Purchase Price').inputValue()).toBe('0.36');
  expect(await field(owner, 'Selling Price').inputValue()).toBe('0.05');
  await field(owner, 'Purchase Price').fill('100');
  await button(owner, 'Save').click();
  await toast(owner, 'Purchase price must be').waitFor();
  await field(owner, 'Purchase Price').fill('0,41');
  await button(owner, /^Currency/).click();
  await owner.getByRole('radio', { name: 'USD' }).click();
  await liftFinger(owner);
  await button(owner, 'Save').click();
  await confirmDialog(owner, 'Saved successfully');
  // Opened anew, so that the values come from what was saved and not from the form that was on
  // screen.
  await open(owner, `/page/home/elePrice?${SITE}`);
  await button(owner, /^Currency, USD/).waitFor();
  expect(await field(owner, 'Purchase Price').inputValue()).toBe('0.41');

  await open(owner, '/page/home/editControlPassword?containerId=1002');
  await button(owner, 'Send Code').click();
  // Waits for the countdown, a text such as 59s, before the last code is read; too early there
  // might be none.
  await button(owner, /^\d+s$/).waitFor();
  await field(owner, 'Enter verification code').fill(app.demo.lastCode('owner@example.com')!);
  await field(owner, 'Enter control password').fill(' 1234 ');
  // The same digits without the spaces around them don't match, so spaces count as part of the
  // password.
  await field(owner, 'Confirm control password').fill('1234');
  await owner.getByText('Passwords do not match').waitFor();
  await field(owner, 'Confirm control password').fill(' 1234 ');
  await button(owner, 'Save').click();
  await confirmDialog(owner, 'Control password has been saved');
  await owner.waitForURL('**/home');
});
