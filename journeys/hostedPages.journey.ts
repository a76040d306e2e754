/*
 * Checks the pages that the app shows inside a frame: the ecology page, the manual and a demo of
 * messages. The tests act in two documents, the app through page and the hosted page through
 * inside(page), and look at what passes between them, such as closing, links and messages. Routes
 * supply the failing, redirected or wrong answers. A frame that moves to another site by itself is
 * taken away, while an address that redirects there is shown under the origin of that site.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it, onTestFinished } from 'vitest';
import { startApp } from './app';

let app: Awaited<ReturnType<typeof startApp>>;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app.close());

/** The assistant waits in a frame of its own. */
const FRAME = 'iframe:not([title="Lumora AI"])';
/**
 * Searches for the frame anew at each use, so it also finds one that was loaded again.
 */
const inside = (page: Page) => page.frameLocator(FRAME);

it('opens the ecology page from the user tab, goes back within it, and closes it when it asks', async () => {
  const page = await app.signIn('owner');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: /Ecosystem/ }).click();
  await inside(page).getByRole('button', { name: 'Cameras' }).click();
  await inside(page).getByText('Indoor and outdoor cameras').waitFor();
  // Called in the window of the app. Steps taken in a frame belong to the same history, so this
  // goes back inside the frame while the address of the app stays.
  await page.evaluate(() => history.back());
  await inside(page).getByRole('heading', { name: 'Device ecosystem' }).waitFor();
  expect(page.url()).toContain('/page/webview/ecology');
  // Its charts take the whole screen, which lies on its side then.
  const assistant = page.getByRole('button', { name: 'Open AI Assistant' });
  await assistant.waitFor();
  await page.setViewportSize({ width: 844, height: 390 });
  await assistant.waitFor({ state: 'detached' });
  await page.setViewportSize({ width: 390, height: 844 });
  await inside(page).getByRole('button', { name: 'Close' }).click();
  await page.getByRole('tab', { name: 'Profile' }).waitFor();
});

it('dials the numbers of the page, sends links to other sites to the browser, and loads neither', async () => {
  const page = await app.signIn('owner', { path: '/page/webview/ecology' });
  await page.evaluate(() => {
    // Notes the addresses instead of opening them, and returns null as window.open does when no
    // window comes up. It stands in the window of the app, so a link of the frame is noted only if
    // the app opens it.
    window.open = (address) => (((window as unknown as { opened: unknown[] }).opened ??= []).push(address), null);
  });
  await inside(page).getByRole('link', { name: 'Call an adviser' }).click();
  await inside(page)
    .getByRole('link', { name: 'Call an adviser' })
    .evaluate((link) => {
      (link as HTMLAnchorElement).href = 'https://elsewhere.example.com/';
      (link as HTMLAnchorElement).click();
    });
  expect(await page.evaluate(() => (window as unknown as { opened: unknown[] }).opened)).toEqual(['tel:+61255500100', 'https://elsewhere.example.com/']);
  // The frame must still show its own page after both links.
  await inside(page).getByRole('heading', { name: 'Device ecosystem' }).waitFor();
});

it('shows what is wrong when the page fails, and the page once it is back', async () => {
  const page = await app.signIn('owner');
  await page.route('**/ecology/?*', (route) => route.fulfill({ status: 503 }));
  await page.goto(`${app.demo.address}/page/webview/ecology`);
  await page.getByText('Failed to load ecology').waitFor();
  // Lifted before Reload is pressed, or the page would fail again.
  await page.unroute('**/ecology/?*');
  await page.getByRole('button', { name: 'Reload' }).click();
  await inside(page).getByRole('heading', { name: 'Device ecosystem' }).waitFor();
  await expect.poll(() => page.getByRole('button', { name: 'Back' }).count()).toBe(0);
});

it('leaves a page that moved to another site by itself', async () => {
  const page = await app.signIn('owner', { path: '/page/webview/ecology' });
  // Answered by the route, so the frame does arrive at another site without a request going out to
  // it.
  await page.route('https://elsewhere.example.com/', (route) => route.fulfill({ contentType: 'text/html', body: 'Enter your password' }));
  await inside(page)
    .getByRole('heading', { name: 'Device ecosystem' })
    .evaluate(() => void (location.href = 'https://elsewhere.example.com/'));
  await page.getByText('Failed to load ecology').waitFor();
  // The message alone isn't enough: the frame has to be gone too, or the foreign page could still
  // ask for a password within the app.
  expect(await page.locator(FRAME).count()).toBe(0);
});

it('shows the manual, once the service tells where it is', async () => {
  const page = await app.signIn('owner', { language: 'zh' });
  // HTML with a success status in place of the expected answer, as a network that wants a sign-in
  // first may give. It has to count as a failure.
  await page.route('**/getResUrl', (route) => route.fulfill({ contentType: 'text/html', body: '<h1>Sign in to this Wi-Fi</h1>' }));
  await page.goto(`${app.demo.address}/page/user/service/manual`);
  await page.getByText('用户手册加载失败').waitFor();
  await page.unroute('**/getResUrl');
  await page.getByRole('button', { name: '重新加载' }).click();
  await inside(page).getByRole('heading', { name: '用户手册' }).waitFor();
});

it('shows a page that its address leads on to another site as that site’s', async () => {
  const page = await app.signIn('owner');
  // A server of its own gives the redirect a real second origin. The page writes the origin it
  // runs under, so it couldn't name this one if the app fetched the text and showed it itself. The
  // access header would let a script of the app do just that.
  const other = createServer((_request, response) => {
    response
      .writeHead(200, { 'content-type': 'text/html', 'access-control-allow-origin': '*' })
      .end('<script>document.write("I am " + location.origin)</script>');
  });
  // Registered before the server listens, so it is closed even when a later step fails.
  onTestFinished(() => void other.close());
  // Port 0 lets the system pick a free port, which address() can tell only once the server
  // listens.
  await new Promise<void>((done) => other.listen(0, '127.0.0.1', done));
  const address = `http://127.0.0.1:${(other.address() as AddressInfo).port}`;
  await page.route('**/pages/manual*', (route) => route.fulfill({ status: 302, headers: { location: `${address}/` } }));
  await page.goto(`${app.demo.address}/page/user/service/manual`);
  await inside(page).getByText(`I am ${address}`).waitFor();
});

it('carries messages in both directions', async () => {
  const page = await app.signIn('owner', { path: '/page/webview/demo' });
  await page.getByText('No message received').waitFor();
  await page.getByRole('button', { name: 'Local HTML' }).click();
  // This message comes out of the frame. The theme sent next goes the other way, and the frame
  // itself has to show it.
  await page.getByText('"type": "web.ready"').waitFor();
  await page.getByRole('button', { name: 'Send Theme' }).click();
  await inside(page).getByText('"mode": "local"').waitFor();
});
