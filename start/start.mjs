import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { prepare, runOrExplain, say } from './prepare.mjs';

await runOrExplain(async () => {
  prepare();
  say('Building the application.');
  // Only now are the packages there that the build needs.
  const { build } = await import('./build.mjs');
  const folder = await build();
  await import(pathToFileURL(join(folder, 'main', 'main.js')).href);
});
