/*
 * Bundles the bridge at once as a plain browser script, and the Electron runner as a Node module
 * only when asked, both into one new folder with fixed file names that the caller can rely on.
 */
import { mkdtemp } from 'node:fs/promises';
import { join } from 'node:path';
import type { BuildEnvironmentOptions } from 'vite';
import { build } from 'vite';

/** Builds what the runtime's contract needs, into a folder from where the packages can be found. */
export async function buildForContract() {
  const folder = await mkdtemp(join(process.env.KELVORI_BUILD ?? '', 'contract-'));
  // Both builds share the folder: emptying it would let the second delete bridge.js.
  const options = { outDir: folder, emptyOutDir: false, copyPublicDir: false };
  // Without the project's config file, only these options count, and entries resolve from the
  // working directory.
  const run = (environment: BuildEnvironmentOptions) =>
    build({ configFile: false, logLevel: 'error', build: { ...options, ...environment } });
  await run({
    target: 'chrome120',
    lib: {
      entry: 'runtime/testing/steered-bridge.ts',
      formats: ['iife'],
      name: 'steered',
      fileName: () => 'bridge.js',
    },
  });
  return {
    folder,
    bridgeFile: join(folder, 'bridge.js'),
    async buildElectronRun(): Promise<string> {
      await run({
        ssr: true,
        target: 'node22',
        rolldownOptions: {
          input: 'runtime/testing/run-in-electron.ts',
          output: { entryFileNames: 'run.mjs' },
        },
      });
      return join(folder, 'run.mjs');
    },
  };
}
