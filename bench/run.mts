import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import os from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium, type BrowserContext, type Page } from 'playwright-core';
import { createStaticFiles } from '../demo/staticFiles';
import { startApp } from '../journeys/app';
import { findBrowser } from '../journeys/browser';
import { run } from '../scripts/build.mjs';

/**
 * Starts of the app beside starts of an empty Expo app and of Expo's own starter project, on the same machine, in the same browser, served alike.
 * The browser asks for reduced motion, so the start-up animation is left out.
 */

const ROUNDS = 9;
const emptyApp = fileURLToPath(new URL('./empty-app', import.meta.url));
const emptyBuild = fileURLToPath(new URL('../build/empty-app', import.meta.url));

const starterDir = fileURLToPath(new URL('../build/starter-app', import.meta.url));
const starterApp = path.join(starterDir, 'package');
const starterBuild = path.join(starterDir, 'web');

const exportWeb = (folder: string, output: string) =>
  run('expo', ['export', '--platform', 'web', '--output-dir', output, folder], { CI: '1', EXPO_OFFLINE: '1' });

/** Fetches Expo's starter project for the version that the app uses, once, and builds it as a single page. */
async function buildStarter() {
  if (existsSync(starterBuild)) return;
  const expo = JSON.parse(await readFile(new URL('../node_modules/expo/package.json', import.meta.url), 'utf8')) as { version: string };
  await rm(starterDir, { recursive: true, force: true });
  await mkdir(starterDir, { recursive: true });
  // Windows finds npm only through a shell.
  const npm = (cwd: string, ...args: string[]) => execFileSync('npm', args, { cwd, shell: true, stdio: ['ignore', 'pipe', 'inherit'] }).toString();
  const archive = npm(starterDir, 'pack', `expo-template-default@${expo.version.split('.')[0]}`, '--silent').trim();
  execFileSync('tar', ['xzf', archive], { cwd: starterDir });
  npm(starterApp, 'install', '--no-audit', '--no-fund');
  const settings = path.join(starterApp, 'app.json');
  const { expo: config } = JSON.parse(await readFile(settings, 'utf8')) as { expo: { web: object } };
  await writeFile(settings, JSON.stringify({ expo: { ...config, web: { ...config.web, output: 'single' } } }));
  await exportWeb(starterApp, starterBuild);
}

async function serveBuild(folder: string) {
  const serve = createStaticFiles(folder);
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

await exportWeb(emptyApp, emptyBuild);
await buildStarter();
const app = await startApp();
const [empty, starter] = [await serveBuild(emptyBuild), await serveBuild(starterBuild)];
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
    { name: "Expo's starter, first text", browser: owner, address: starter.address, text: 'Welcome' },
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
    const title = { inNewTab: 'In a new tab', onReload: 'On a reload' }[kind];
    const [base, common] = starts;
    console.log(`\n${title.padEnd(32)}     time   times empty   times starter      busy   times empty   times starter`);
    for (const { name, ...start } of starts) {
      const columns = (['wall', 'busy'] as const).map((measured) => {
        const [own, its, starters] = [start, base!, common!].map((one) => median(one[kind].map((time) => time[measured])));
        return `${own!.toFixed(0).padStart(6)} ms ${(own! / its!).toFixed(2).padStart(13)} ${(own! / starters!).toFixed(2).padStart(15)}`;
      });
      console.log(name.padEnd(32) + columns.join(' '));
    }
  }
  console.log('\nThe start-up animation is left out.');
} finally {
  await Promise.all([stranger.close(), owner.close()]);
  await Promise.all(profiles.map((profile) => rm(profile, { recursive: true, force: true })));
  empty.close();
  starter.close();
  await app.close();
}
