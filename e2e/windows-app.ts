import { mkdtemp, symlink } from 'node:fs/promises';
import { join } from 'node:path';
import { build } from 'vite';

const root = process.cwd();
const whole = process.env.KELVORI_BUILD ?? '';
const REAL_MACHINE = join(root, 'main/mods/machine.ts');
const PRACTICE_MACHINE = join(root, 'e2e/practice-machine.ts');

/** The application with one module changed: the one that says on what computer it runs. */
async function buildForWindows(): Promise<string> {
  // Test files run side by side, each in a process of its own.
  const folder = await mkdtemp(join(whole, 'windows-'));
  for (const part of ['launcher', 'bridge']) await symlink(join(whole, part), join(folder, part));
  await build({
    root,
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    plugins: [
      {
        name: 'practice-machine',
        enforce: 'pre',
        async resolveId(source, importer) {
          if (!source.endsWith('machine.ts') || importer === PRACTICE_MACHINE) return null;
          const found = await this.resolve(source, importer, { skipSelf: true });
          return found?.id === REAL_MACHINE ? PRACTICE_MACHINE : found;
        },
      },
    ],
    build: {
      ssr: true,
      target: 'node20',
      outDir: join(folder, 'main'),
      emptyOutDir: false,
      rolldownOptions: { input: join(root, 'start/main.ts') },
    },
  });
  return folder;
}

process.env.KELVORI_BUILD = await buildForWindows();
export const { startApp, until } = await import('./app.ts');
