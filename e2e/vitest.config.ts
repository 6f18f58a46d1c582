import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    dir: 'e2e',
    // Each test runs an application of its own; how long that takes is the machine's affair.
    testTimeout: 120_000,
    hookTimeout: 60_000,
    // A busy machine may stall a real browser once; a fault fails again.
    retry: 1,
    maxWorkers: 4,
    // The practice service serves style sheets, too.
    css: true,
  },
});
