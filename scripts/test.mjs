// Everything that must hold before a change lands: types, lint, module tests, both builds, journeys in a real browser.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { buildAndroidBundle, buildWeb, root } from './build.mjs';

const totals = { passed: 0, failed: 0 };
const broken = [];

function step(name, work) {
  const started = Date.now();
  console.log(`\n== ${name}`);
  try {
    work();
  } catch (error) {
    broken.push(name);
    console.error(error.message);
  }
  console.log(`   ${((Date.now() - started) / 1000).toFixed(0)} s`);
}

function run(command, ...args) {
  const { status, signal } = spawnSync(command, args, { cwd: root, stdio: 'inherit' });
  if (status !== 0) throw new Error(`${command} ended with ${signal ?? status}`);
}

function vitest(name, config) {
  const report = path.join(root, 'build', `${name}-report.json`);
  try {
    run('vitest', 'run', '--config', config, '--reporter=default', '--reporter=json', `--outputFile.json=${report}`);
  } finally {
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'));
    totals.passed += numPassedTests;
    totals.failed += numFailedTests;
  }
}

step('Types', () => run('tsc', '--noEmit'));
step('Lint', () => run('eslint', '.', '--max-warnings=0'));
step('Module tests', () => vitest('modules', './vitest.config.mts'));
step('Android bundle', () => buildAndroidBundle({ quiet: true }));
step('Browser build', () => buildWeb({ quiet: true }));
if (!broken.includes('Browser build')) step('Journeys', () => vitest('journeys', './journeys/vitest.config.mts'));

if (broken.length > 0) console.log(`\nFailed: ${broken.join(', ')}`);
console.log(`\n${totals.passed} passed, ${totals.failed} failed`);
process.exit(broken.length > 0 ? 1 : 0);
