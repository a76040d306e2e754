import { execFileSync } from 'node:child_process';
import { existsSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { LaunchOptions } from 'playwright-core';
import { readVersion, root } from '../scripts/build.mjs';

const PACKAGE = '@sparticuz/chromium';

function findOnPath(): string | null {
  for (const name of ['chromium', 'google-chrome', 'chromium-browser', 'chrome']) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim();
    } catch {
      // Not on the path; the next one may be.
    }
  }
  return null;
}

/** The package unpacks into the temporary folder and takes what it finds there for whole: so it gets one of its own, which counts once it is finished. */
function unpack(): string {
  const folder = path.join(tmpdir(), `journeys-chromium-${readVersion(PACKAGE)}`);
  if (!existsSync(folder)) {
    const fresh = mkdtempSync(`${folder}.`);
    const code = `import('${PACKAGE}').then(({ default: browser }) => browser.executablePath())`;
    execFileSync(process.execPath, ['-e', code], { cwd: root, env: { ...process.env, TMPDIR: fresh }, stdio: ['ignore', 'ignore', 'inherit'] });
    try {
      renameSync(fresh, folder);
    } catch (error) {
      // Another run was first.
      rmSync(fresh, { recursive: true });
      if (!existsSync(folder)) throw error;
    }
  }
  return path.join(folder, 'chromium');
}

/** This machine's Chrome or Chromium, else the one that the packages bring (for Linux). */
export async function findBrowser(): Promise<LaunchOptions> {
  const installed = findOnPath();
  if (installed) return { executablePath: installed };
  if (process.platform !== 'linux') return { channel: 'chrome' };
  const { default: packaged } = await import('@sparticuz/chromium');
  return { executablePath: unpack(), args: packaged.args };
}
