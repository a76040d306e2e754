// Everything that must hold before a change lands: the quick checks, both builds, and journeys on a phone and in a real browser.
import { buildPhone, buildWeb } from './build.mjs';
import { runChecks, runTests, step, totals } from './check.mjs';

const isSound = await runChecks();
const isBuilt = [await step('Phone bundle', buildPhone), await step('Browser build', buildWeb)].every(Boolean);
const isWorking = isBuilt && (await step('Journeys', () => runTests('journeys', './journeys/vitest.config.mts', { mayRepeat: true })));

console.log(`\n${totals.passed} passed, ${totals.failed} failed`);
process.exit(isSound && isWorking ? 0 : 1);
