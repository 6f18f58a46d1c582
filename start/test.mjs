import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { build } from './build.mjs';
import { prepare, root, runOrExplain, say } from './prepare.mjs';

/**
 * @param {string} title
 * @param {string[]} command
 * @param {Record<string, string>} [env]
 */
function check(title, [program = '', ...args], env) {
  say(title);
  const path = join(root, 'node_modules', '.bin', process.platform === 'win32' ? `${program}.cmd` : program);
  const { status } = spawnSync(path, args, {
    cwd: root,
    stdio: 'inherit',
    env: { ...process.env, ...env },
    shell: process.platform === 'win32',
  });
  if (status !== 0) throw new Error(`Failed: ${title.toLowerCase()}`);
}

await runOrExplain(async () => {
  const folder = (process.argv[2] ?? '.').replace(/\/$/, '');
  const isEndToEnd = folder.split('/')[0] === 'e2e';
  prepare();
  check('Types', ['tsc', '--noEmit']);
  check('Lint and import rules', ['biome', 'check', '--error-on-warnings', folder]);
  if (!isEndToEnd) {
    check('Unit tests', ['vitest', 'run', '--passWithNoTests', ...(folder === '.' ? [] : [folder])]);
  }
  if (folder !== '.' && !isEndToEnd) return;
  say('Building the application');
  const built = await build();
  const only = folder === '.' ? [] : [folder];
  check('The whole application', ['vitest', 'run', '--config', 'e2e/vitest.config.ts', ...only], {
    KELVORI_BUILD: built,
  });
});
