// Types, lint, format and module tests, all at once: `npm run check`.
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import path from 'node:path';
import { root, run } from './build.mjs';
import { writeRoutes } from './routes.mjs';

/** Tells how a step went and how long it took; yields whether it went well. */
export async function step(name, work) {
  const started = Date.now();
  const problem = await work().then(
    () => null,
    (error) => error,
  );
  console.log(`${problem ? 'FAILED' : 'passed'}  ${name}, ${((Date.now() - started) / 1000).toFixed(0)} s`);
  if (problem) console.log(problem.message);
  return !problem;
}

export const totals = { passed: 0, failed: 0 };

const MOST_REPEATED = 3;

/** With `mayRepeat`, few failed files run once more, as a machine that stalls fails them as well. What failed at first is told all the same. */
export async function runTests(name, config, { files = [], mayRepeat = false } = {}) {
  const report = path.join(root, 'build', `${name}-report.json`);
  rmSync(report, { force: true });
  const problem = await run('vitest', ['run', ...files, '--config', config, '--reporter=default', '--reporter=json', `--outputFile.json=${report}`]).then(
    () => null,
    (error) => error,
  );
  if (!existsSync(report)) throw problem;
  const { testResults } = JSON.parse(readFileSync(report, 'utf8'));
  const failed = testResults.filter(({ status }) => status === 'failed');
  const isRepeated = mayRepeat && failed.length > 0 && failed.length <= MOST_REPEATED;
  const final = isRepeated ? testResults.filter((file) => !failed.includes(file)) : testResults;
  for (const { status } of final.flatMap((file) => file.assertionResults)) if (status in totals) totals[status]++;
  if (isRepeated) {
    console.log(`FAILED  at first, and run once more: ${failed.map((file) => path.relative(root, file.name)).join(', ')}\n${problem.message}`);
    await runTests(name, config, { files: failed.map((file) => file.name) });
  } else if (problem) {
    throw problem;
  }
}

/** What hasn't changed since the last run isn't looked at again. */
export async function runChecks() {
  mkdirSync(path.join(root, 'build'), { recursive: true });
  const results = await Promise.all([
    step('Types', () => run('tsc', ['--noEmit', '--incremental', '--tsBuildInfoFile', 'build/types.cache'])),
    step('Lint', () => run('eslint', ['.', '--max-warnings=0', '--cache', '--cache-location', 'build/lint.cache'])),
    step('Format', () => run('prettier', ['.', '--check', '--log-level=warn', '--cache', '--cache-location', 'build/format.cache'])),
    step('Module tests', () => runTests('modules', './vitest.config.mts')),
  ]);
  return results.every(Boolean);
}

if (import.meta.filename === process.argv[1]) {
  writeRoutes();
  process.exit((await runChecks()) ? 0 : 1);
}
