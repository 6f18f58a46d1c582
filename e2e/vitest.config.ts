import { availableParallelism } from 'node:os';
import { defineConfig } from 'vitest/config';
import { retryReporter } from './harness/retry-reporter.ts';

export default defineConfig({
  test: {
    dir: 'e2e',
    globalSetup: 'e2e/harness/quiet-build.ts',
    // Each test runs an application of its own; how long that takes is the machine's affair.
    testTimeout: 300_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 20_000 } },
    // A busy machine may stall a real browser once; a fault fails again.
    retry: 1,
    reporters: ['default', retryReporter],
    // A worker keeps an application and a browser busy, but also waits for them.
    maxWorkers: Math.ceil(availableParallelism() * 0.75),
    // The practice service serves style sheets, too.
    css: true,
  },
});
