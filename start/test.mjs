import { relative, resolve, sep } from 'node:path';
import { build } from './build.mjs';
import { preparePackages, prepareTests, root, runOrExplain, say } from './prepare.mjs';
import { runTool } from './tools.mjs';

/**
 * @param {string} title
 * @param {Parameters<typeof runTool>} command
 */
function check(title, ...command) {
  say(title);
  if (runTool(...command).status !== 0) throw new Error(`Failed: ${title.toLowerCase()}`);
}

/**
 * Prints every type error, but stops only for those in the folder: work on one folder goes on while another is broken.
 * @param {string} folder
 */
function checkTypesOf(folder) {
  say('Types');
  const { status, stdout, stderr } = runTool('tsc', ['--noEmit', '--pretty', 'false'], { capture: true });
  if (status === 0) return;
  process.stdout.write(stdout + stderr);
  const files = stdout.match(/^\S.*?(?=\(\d+,\d+\): error )/gm);
  if (!files || files.some((file) => `${file}/`.startsWith(`${folder}/`))) throw new Error('Failed: types');
  say(`None of these errors is in ${folder}.`);
}

await runOrExplain(async () => {
  const folder = relative(root, resolve(process.argv[2] ?? root)).replaceAll(sep, '/');
  const only = folder ? [folder] : [];
  const isEndToEnd = folder.split('/')[0] === 'e2e';
  const runsApplication = !folder || isEndToEnd;
  if (runsApplication) prepareTests();
  else preparePackages();

  if (folder) checkTypesOf(folder);
  else check('Types', 'tsc', ['--noEmit']);
  check('Lint and import rules', 'biome', ['check', '--error-on-warnings', folder || '.']);
  if (!isEndToEnd) check('Unit tests', 'vitest', ['run', '--passWithNoTests', ...only]);
  if (!runsApplication) return;
  say('Building the application');
  const env = { KELVORI_BUILD: await build() };
  check('The whole application', 'vitest', ['run', '--config', 'e2e/vitest.config.ts', ...only], { env });
});
