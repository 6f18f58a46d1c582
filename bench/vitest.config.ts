import { defineConfig } from 'vitest/config';
import type { Reporter } from 'vitest/node';

const figuresOnly: Reporter = {
  onTestCaseAnnotate: (_, { message }) => console.log(message),
  onTestRunEnd(modules, unhandled) {
    const failed = modules.flatMap((module) => [...module.children.allTests('failed')]);
    const errors = [
      ...unhandled,
      ...modules.flatMap((module) => module.errors()),
      ...failed.flatMap((test) => test.result().errors ?? []),
    ];
    for (const { stack, message } of errors) console.error(stack ?? message);
  },
};

export default defineConfig({
  test: {
    dir: 'bench',
    include: ['**/*.bench.ts'],
    reporters: [figuresOnly],
    // One after the other: side by side they would measure each other.
    fileParallelism: false,
    execArgv: ['--expose-gc'],
    testTimeout: 600_000,
  },
});
