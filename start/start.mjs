import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from './build.mjs';
import { prepare, runOrExplain, say } from './prepare.mjs';

await runOrExplain(async () => {
  prepare();
  say('Building the application.');
  const folder = await build();
  await import(pathToFileURL(join(folder, 'main', 'main.js')).href);
});
