/*
 * Builds the application, then runs the benchmarks against that build with any further
 * command-line arguments; a run that ends without a status counts as failed.
 */
import { build } from './build.mjs';
import { prepareTests, runOrExplain, say } from './prepare.mjs';
import { runTool } from './tools.mjs';

await runOrExplain(async () => {
  prepareTests();
  say('Building the application');
  const built = await build();
  say('Measuring, which takes some ten minutes');
  const args = ['run', '--config', 'bench/vitest.config.ts', ...process.argv.slice(2)];
  process.exitCode = runTool('vitest', args, { env: { KELVORI_BUILD: built } }).status ?? 1;
});
