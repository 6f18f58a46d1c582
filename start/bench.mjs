import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { build } from './build.mjs';
import { prepare, root, runOrExplain, say } from './prepare.mjs';

await runOrExplain(async () => {
  prepare();
  say('Building the application');
  const built = await build();
  say('Measuring, which takes some two minutes');
  const runner = join(root, 'node_modules', 'vitest', 'vitest.mjs');
  const args = [runner, 'run', '--config', 'bench/vitest.config.ts', ...process.argv.slice(2)];
  const env = { ...process.env, KELVORI_BUILD: built };
  process.exitCode = spawnSync(process.execPath, args, { cwd: root, stdio: 'inherit', env }).status ?? 1;
});
