import { join } from 'node:path';
import { build } from 'vite';
import { installForWindows } from '#start/windows-packages.mjs';

// Vite and vitest don't run under Wine: the checks are bundled here, and run there by Node's own test runner.
const [folder] = process.argv.slice(2);
if (!folder) throw new Error('Name the folder for the bundle.');
installForWindows(folder);
await build({
  configFile: false,
  logLevel: 'warn',
  publicDir: false,
  ssr: { noExternal: true, external: ['koffi'] },
  build: {
    ssr: true,
    target: 'node20',
    outDir: folder,
    emptyOutDir: false,
    rolldownOptions: {
      input: ['checks.ts', 'second-start.ts'].map((name) => join(import.meta.dirname, name)),
    },
  },
});
