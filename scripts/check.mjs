// Types, lint, format and module tests, all at once: `npm run check`.
import { spawn } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { root } from './build.mjs';
import { writeRoutes } from './routes.mjs';

// What hasn't changed since the last run isn't looked at again.
const checks = {
  Types: ['tsc', '--noEmit', '--incremental', '--tsBuildInfoFile', 'build/types.tsbuildinfo'],
  Lint: ['eslint', '.', '--max-warnings=0', '--cache', '--cache-location', 'build/lint.cache'],
  Format: ['prettier', '.', '--check', '--log-level=warn', '--cache', '--cache-location', 'build/format.cache'],
  'Module tests': ['vitest', 'run', '--reporter=default', '--reporter=json', '--outputFile.json=build/modules-report.json'],
};

function run(name, [command, ...args]) {
  const started = Date.now();
  return new Promise((resolve) => {
    const child = spawn(command, args, {
      cwd: root,
      stdio: ['ignore', 'pipe', 'pipe'],
      env: { FORCE_COLOR: process.stdout.isTTY ? '1' : '0', ...process.env },
    });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (data) => (output += data));
    const end = (isGood, text) => {
      console.log(`${isGood ? 'passed' : 'FAILED'}  ${name} (${((Date.now() - started) / 1000).toFixed(0)} s)`);
      if (!isGood) console.log(text);
      resolve(isGood ? null : name);
    };
    child.on('error', (error) => end(false, error.message));
    child.on('close', (code) => end(code === 0, output));
  });
}

/** Runs them all and returns the names of those that failed. */
export async function runChecks() {
  mkdirSync(new URL('../build', import.meta.url), { recursive: true });
  const failed = await Promise.all(Object.entries(checks).map(([name, command]) => run(name, command)));
  return failed.filter(Boolean);
}

if (import.meta.filename === process.argv[1]) {
  writeRoutes();
  process.exit((await runChecks()).length > 0 ? 1 : 0);
}
