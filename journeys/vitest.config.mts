import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  root: fileURLToPath(new URL('..', import.meta.url)),
  resolve: {
    alias: [{ find: /^@\//, replacement: fileURLToPath(new URL('../src/', import.meta.url)) }],
  },
  test: {
    include: ['journeys/**/*.journey.ts'],
    globalSetup: ['./journeys/prepare.ts'],
    setupFiles: ['journeys/setup.ts'],
    testTimeout: 120_000,
    hookTimeout: 60_000,
    // As long as playwright waits for what it looks for.
    expect: { poll: { timeout: 30_000 } },
    maxWorkers: 4,
    // A phone that is put away breaks off the answers that are still being changed, also those of a route that is no longer there.
    onUnhandledError: ({ message }) => !/(Request context|Response has been) disposed/.test(message),
  },
});
