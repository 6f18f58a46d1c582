import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // None of them waits for real time, but a busy machine may keep them waiting.
    testTimeout: 60_000,
    expect: { poll: { timeout: 10_000 } },
    setupFiles: ['launcher/testing/setup.ts'],
    exclude: ['node_modules/**', '.build/**', '.release/**', 'e2e/**'],
  },
});
