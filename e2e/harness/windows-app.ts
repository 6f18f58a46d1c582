import { mkdir, rm, symlink } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { afterAll } from 'vitest';
import { buildMain } from '#start/build.mjs';

const root = process.cwd();
const whole = process.env.KELVORI_BUILD ?? '';
const REAL_MACHINE = join(root, 'main/mods/machine.ts');
const PRACTICE_MACHINE = join(root, 'e2e/harness/practice-machine.ts');

/** The application with one module changed: the one that says on what computer it runs. */
async function buildForWindows(): Promise<string> {
  // Test files run side by side, each in a process of its own, and a build's folder is named after its process.
  const folder = join(dirname(whole), String(process.pid));
  const remove = () => rm(folder, { recursive: true, force: true });
  await remove();
  await mkdir(folder);
  afterAll(remove);
  for (const part of ['launcher', 'bridge']) await symlink(join(whole, part), join(folder, part), 'junction');
  await buildMain(folder, [
    {
      name: 'practice-machine',
      enforce: 'pre',
      async resolveId(source, importer) {
        if (!source.endsWith('machine.ts') || importer === PRACTICE_MACHINE) return null;
        const found = await this.resolve(source, importer, { skipSelf: true });
        return found?.id === REAL_MACHINE ? PRACTICE_MACHINE : found;
      },
    },
  ]);
  return folder;
}

process.env.KELVORI_BUILD = await buildForWindows();
export const { startApp, until } = await import('./app.ts');
