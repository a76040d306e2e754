import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startApp } from './app';
import { chooseModel, connect, finish, next, pickWifi, shown, typeSerial, WIFI } from './addDeviceSteps';
import { addAction, button, choosePictures, confirmDialog, dialogWith, field, goBack, liftFinger, longPress, refuse, slide, swipeLeft, toast } from './steps';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

async function joinWifi(page: Page) {
  await pickWifi(page);
  await field(page, 'Wi-Fi Password').fill(WIFI.password);
  await next(page);
}

/** The code by which others join the home, as a picture. */
async function saveJoinCode(owner: Page) {
  await owner.goto(`${app.demo.address}/page/home/share?containerId=1001&homeId=1001&familyName=Harbour%20House`);
  const code = 'Long press the QR to save to album';
  await button(owner, code).waitFor();
  const [download] = await Promise.all([owner.waitForEvent('download'), longPress(owner, code)]);
  return { name: 'code.png', buffer: await readFile(await download.path()) };
}

it('a new owner registers, joins a home, brings a charger and a socket, and lets them work', async () => {
  const [email, password] = ['sam.reed@example.com', 'first-pass1'];
  const [page, owner] = await Promise.all([app.open(), app.signIn('owner')]);
  const code = saveJoinCode(owner);
  await page.getByRole('link', { name: 'Sign Up' }).click();
  await field(page, 'Enter email address').fill(email);
  await button(page, 'Send Code').click();
  await expect.poll(() => app.demo.lastCode(email)).toBeTruthy();
  await field(page, 'Enter verification code').fill(app.demo.lastCode(email)!);
  for (const name of ['Enter password', 'Re-enter password']) await field(page, name).fill(password);
  await page.getByRole('checkbox').filter({ visible: true }).click();
  await button(page, 'Submit').click();
  await confirmDialog(page, 'Account created');
  await field(page, 'Enter email address').fill(email);
  await field(page, 'Enter password').fill(password);
  await page.getByRole('checkbox', { name: 'I agree to the' }).filter({ visible: true }).click();
  await button(page, 'Sign In').click();

  await button(page, 'Join Plant').click();
  await liftFinger(page);
  await choosePictures(page, 'Choose from Album', await code);
  await confirmDialog(page, 'Family name: Harbour House');
  await confirmDialog(page, 'Application submitted successfully');
  // Until the owner has answered, the home's alarms are not theirs to see: nobody asks for them, or for those of other homes.
  await page.route('**/listAlarmMsg', refuse());
  await page.goto(`${app.demo.address}/page/alarms`);
  await page.getByText('No alarms').waitFor();
  await page.unroute('**/listAlarmMsg');
  await owner.goto(`${app.demo.address}/page/messages/family`);
  await button(owner, 'Approve').first().click();
  await owner.getByText('Approved', { exact: true }).first().waitFor();
  await page.goto(`${app.demo.address}/home`);
  await page.getByText('Harbour House').filter({ visible: true }).first().waitFor();

  await chooseModel(page, 'EVC P7');
  await typeSerial(page, 'ZDEV07K2604120000042');
  await connect(page, 'ZOZ1.1-0042');
  await joinWifi(page);
  await finish(page, 'Garage charger');

  // The one who created the home makes them its owner.
  await owner.goto(`${app.demo.address}/page/home/members?containerId=1001&homeId=1001&familyName=Harbour%20House`);
  await swipeLeft(owner, 'sam.reed');
  await button(owner, 'Set as owner, sam.reed').click();
  await confirmDialog(owner, 'Set as owner successfully');

  await button(page, /^Garage charger/).click();
  await button(page, /^Scheduled Charging/).click();
  await button(page, 'Add Rule').click();
  await page.getByRole('tab', { name: 'Repeat' }).click();
  await button(page, 'Tue').click();
  await button(page, /^Charging start time/).click();
  await dialogWith(page, 'Confirm').getByText('Confirm').click();
  await page.getByRole('switch', { name: 'Stop when full' }).click();
  await button(page, 'Save').click();
  await button(page, /^Tue /).waitFor();

  await page.goto(`${app.demo.address}/home`);
  await chooseModel(page, 'Smart Socket');
  await typeSerial(page, 'SS16A2400912');
  await joinWifi(page);
  await finish(page, 'Desk socket', 'Garage');

  await shown(page, 'Scene Management').click();
  await button(page, 'Add Scene').click();
  await field(page, 'Enter scene name').fill('Work');
  await addAction(page, /Desk socket/, 'On');
  await button(page, /^Add$/).click();
  await button(page, 'Execute Scene, Work').click();
  await toast(page, 'Executed successfully').waitFor();

  await page.goto(`${app.demo.address}/security`);
  await slide(page, 'One-tap Arm');
  await toast(page, 'Executed successfully').waitFor();

  await page.goto(`${app.demo.address}/page/messages`);
  await button(page, 'Alarm Messages 2').click();
  await button(page, /Garage camera/).click();
  await shown(page, 'Alarm Duration').waitFor();
  await goBack(page, 2);
  await button(page, 'Alarm Messages 1').waitFor();
}, 240_000);
