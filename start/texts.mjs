import { join } from 'node:path';
import { preparePackages, root, runOrExplain } from './prepare.mjs';

await runOrExplain(async () => {
  preparePackages();
  const { runnerImport } = await import('vite');
  /** @type {{ module: typeof import('./texts/commands.ts') }} */
  const { module } = await runnerImport(join(root, 'start/texts/commands.ts'), { root, logLevel: 'error' });
  process.exitCode = await module.run(root, process.argv.slice(2));
});
