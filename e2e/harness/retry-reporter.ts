import type { Reporter } from 'vitest/node';

/** A test that passes only on its retry hides a race: the run ends by naming each, with its first failure. */
export const retryReporter: Reporter = {
  onTestRunEnd(modules) {
    const retried = modules
      .flatMap((module) => [...module.children.allTests('passed')])
      .filter((test) => test.diagnostic()?.flaky);
    if (!retried.length) return;
    console.log('Passed only on their retry:');
    for (const test of retried) {
      console.log(`  ${test.module.relativeModuleId} > ${test.fullName}`);
      console.log(`    ${test.result().errors?.[0]?.message.split('\n')[0]}`);
    }
  },
};
