import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import react from '@vitejs/plugin-react';
import { build as viteBuild } from 'vite';
import { root } from './prepare.mjs';

const BUILDS = join(root, '.build');

/** @param {number} pid */
function isRunning(pid) {
  try {
    process.kill(pid, 0);
    return true;
  } catch {
    return false;
  }
}

/** Each run builds into a folder of its own, so that no run changes the files from which another one lives. */
function ownFolder() {
  mkdirSync(BUILDS, { recursive: true });
  for (const name of readdirSync(BUILDS)) {
    if (!isRunning(Number(name))) rmSync(join(BUILDS, name), { recursive: true, force: true });
  }
  const folder = join(BUILDS, String(process.pid));
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
  return folder;
}

/** Builds the main process, the pages and their bridges; answers the folder. */
export async function build() {
  const folder = ownFolder();
  /** @type {import('vite').InlineConfig} */
  const common = { root, configFile: false, logLevel: 'warn', publicDir: false };
  /**
   * @param {string} entry
   * @param {string} name
   */
  const buildBridge = (entry, name) =>
    viteBuild({
      ...common,
      build: {
        target: 'chrome120',
        outDir: join(folder, 'bridge'),
        emptyOutDir: false,
        lib: {
          entry: join(root, entry),
          formats: ['iife'],
          name: 'kelvoriBridge',
          fileName: () => name,
        },
      },
    });
  await Promise.all([
    viteBuild({
      ...common,
      build: {
        ssr: true,
        target: 'node20',
        outDir: join(folder, 'main'),
        emptyOutDir: false,
        rolldownOptions: { input: join(root, 'start/main.ts') },
      },
    }),
    viteBuild({
      ...common,
      root: join(root, 'launcher'),
      base: './',
      plugins: [react()],
      build: {
        target: 'chrome120',
        outDir: join(folder, 'launcher'),
        emptyOutDir: false,
        rolldownOptions: {
          input: ['index.html', 'jumpscare/jumpscare-overlay.html'].map((page) =>
            join(root, 'launcher', page),
          ),
        },
      },
    }),
    buildBridge('runtime/page/launcher.ts', 'launcher.js'),
    buildBridge('runtime/page/scare-window.ts', 'scare-window.js'),
    buildBridge('runtime/page/hosted-game.ts', 'hosted-game.js'),
  ]);
  return folder;
}
