import { execFileSync } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import os from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium, type BrowserContext, type Page } from 'playwright-core';
import { createStaticFiles } from '../demo/staticFiles';
import { startApp } from '../journeys/app';
import { findBrowser } from '../journeys/browser';

/** Starts of the app beside starts of an empty Expo app, on the same machine, in the same browser, served alike. */

const ROUNDS = 9;
const emptyApp = fileURLToPath(new URL('./empty-app', import.meta.url));
const emptyBuild = fileURLToPath(new URL('../build/empty-app', import.meta.url));

async function serveEmptyApp() {
  execFileSync('expo', ['export', '--platform', 'web', '--output-dir', emptyBuild], { cwd: emptyApp, env: { ...process.env, CI: '1', EXPO_OFFLINE: '1' } });
  const serve = createStaticFiles(emptyBuild);
  const server = createServer((request, response) => void serve(request, response, request.url!.split('?')[0]!));
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`, close: () => server.close() };
}

/** Milliseconds until the page shows the text, and how many of them its main thread was busy. */
async function measure(page: Page, address: string, text: string) {
  const session = await page.context().newCDPSession(page);
  // Counted in processor time, which other work on the machine doesn't lengthen.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const readBusy = async () => (await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
  const before = await readBusy();
  await page.goto(address, { waitUntil: 'commit' });
  const shown = await page.waitForFunction((wanted) => (new RegExp(wanted).test(document.body?.innerText ?? '') ? performance.now() : false), text, {
    polling: 'raf',
  });
  const wall = (await shown.jsonValue()) as number;
  const busy = (await readBusy()) - before;
  await session.detach();
  return { wall, busy };
}

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

const app = await startApp();
const empty = await serveEmptyApp();
const profiles: string[] = [];

/** A browser with a profile on disk, which keeps compiled scripts between visits as a user's does. */
async function openBrowser(): Promise<BrowserContext> {
  const profile = await mkdtemp(path.join(os.tmpdir(), 'bench-'));
  profiles.push(profile);
  return chromium.launchPersistentContext(profile, { ...(await findBrowser()), viewport: { width: 390, height: 844 }, reducedMotion: 'reduce' });
}

const stranger = await openBrowser();
const owner = await openBrowser();
try {
  const signedIn = await app.signIn('owner');
  const stored = await signedIn.evaluate(() => Object.entries(localStorage));
  await signedIn.close();
  const visit = await owner.newPage();
  await visit.goto(`${app.demo.address}/page/welcome`);
  await visit.evaluate((entries) => entries.forEach(([key, value]) => localStorage.setItem(key, value)), stored);
  await visit.close();

  const starts = [
    { name: 'empty app, first text', browser: owner, address: empty.address, text: 'Open up' },
    { name: 'sign-in screen', browser: stranger, address: `${app.demo.address}/`, text: 'Welcome' },
    { name: 'home tab, first live numbers', browser: owner, address: `${app.demo.address}/`, text: '\\d\\s*kW' },
  ].map((start) => ({ ...start, inNewTab: [] as { wall: number; busy: number }[], onReload: [] as { wall: number; busy: number }[] }));
  for (let round = 0; round <= ROUNDS; round += 1) {
    for (const start of starts) {
      const page = await start.browser.newPage();
      const first = await measure(page, start.address, start.text);
      const second = await measure(page, start.address, start.text);
      await page.close();
      // The first round fills the caches.
      if (round === 0) continue;
      start.inNewTab.push(first);
      start.onReload.push(second);
    }
  }
  for (const kind of ['inNewTab', 'onReload'] as const) {
    console.log(`\n${{ inNewTab: 'In a new tab', onReload: 'On a reload' }[kind].padEnd(32)}   time   times the empty app   busy   times`);
    const [base] = starts;
    for (const { name, ...start } of starts) {
      const [wall, busy] = (['wall', 'busy'] as const).map((measured) => {
        const [own, its] = [start, base!].map((one) => median(one[kind].map((time) => time[measured])));
        return { time: own!.toFixed(0), ratio: (own! / its!).toFixed(2) };
      });
      console.log(`${name.padEnd(32)} ${wall!.time.padStart(4)} ms ${wall!.ratio.padStart(14)} ${busy!.time.padStart(13)} ms ${busy!.ratio.padStart(7)}`);
    }
  }
} finally {
  await Promise.all([stranger.close(), owner.close()]);
  await Promise.all(profiles.map((profile) => rm(profile, { recursive: true, force: true })));
  empty.close();
  await app.close();
}
