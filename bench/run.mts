import { execFileSync } from 'node:child_process';
import { createServer } from 'node:http';
import { readFile } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright-core';
import { startApp } from '../journeys/app';

/** Starts of the app beside starts of an empty Expo app, on the same machine and in the same browser. */

const ROUNDS = 9;
const emptyApp = fileURLToPath(new URL('./empty-app', import.meta.url));
const emptyBuild = fileURLToPath(new URL('../build/empty-app', import.meta.url));

async function serveEmptyApp() {
  execFileSync('expo', ['export', '--platform', 'web', '--output-dir', emptyBuild], { cwd: emptyApp, env: { ...process.env, CI: '1', EXPO_OFFLINE: '1' } });
  const server = createServer(async (request, response) => {
    const file = request.url === '/' ? '/index.html' : request.url!.split('?')[0]!;
    const body = await readFile(path.join(emptyBuild, file)).catch(() => null);
    response.writeHead(body ? 200 : 404, { 'content-type': file.endsWith('.js') ? 'text/javascript' : 'text/html' }).end(body);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`, close: () => server.close() };
}

/** Milliseconds from opening the address until the page shows the text. */
async function timeUntil(page: Page, address: string, text: string) {
  await page.goto(address, { waitUntil: 'commit' });
  const shown = await page.waitForFunction((wanted) => (new RegExp(wanted).test(document.body?.innerText ?? '') ? performance.now() : false), text, {
    polling: 'raf',
  });
  return (await shown.jsonValue()) as number;
}

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

const app = await startApp();
const empty = await serveEmptyApp();
try {
  const signedIn = await app.signIn('owner');
  // A page of its own for each: changing the origin would cost a new process.
  const starts = [
    { name: 'empty app, first text', page: await (await app.newPhone()).newPage(), address: empty.address, text: 'Open up' },
    { name: 'sign-in screen', page: await app.open(), address: `${app.demo.address}/`, text: 'Welcome' },
    { name: 'home tab, first live numbers', page: signedIn, address: `${app.demo.address}/`, text: process.env.HOME_TEXT ?? '\\d\\s*kW' },
  ].map((start) => ({ ...start, times: [] as number[] }));
  for (let round = 0; round <= ROUNDS; round += 1) {
    for (const start of starts) {
      const time = await timeUntil(start.page, start.address, start.text);
      // The first round fills the caches.
      if (round > 0) start.times.push(time);
    }
  }
  const base = median(starts[0]!.times);
  for (const { name, times } of starts) {
    console.log(`${name.padEnd(32)} ${median(times).toFixed(0).padStart(6)} ms   ${(median(times) / base).toFixed(2)} times the empty app`);
  }
} finally {
  empty.close();
  await app.close();
}
