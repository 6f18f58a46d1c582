import { defineConfig } from 'vitest/config';

/** From version 25 Node has a `localStorage` of its own, without a file an empty one, which hides the test page's. */
const HIDES_NODE_STORAGE = '--no-experimental-webstorage';

export default defineConfig({
  test: {
    // None of them waits for real time, but a busy machine may keep them waiting.
    testTimeout: 60_000,
    expect: { poll: { timeout: 10_000 } },
    setupFiles: ['launcher/testing/setup.ts'],
    // Node 20 doesn't know the flag, and refuses to start with it.
    execArgv: process.allowedNodeEnvironmentFlags.has(HIDES_NODE_STORAGE) ? [HIDES_NODE_STORAGE] : [],
    exclude: ['node_modules/**', '.build/**', '.release/**', 'e2e/**'],
  },
});
