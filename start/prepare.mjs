import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { lstatSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { findBrowser } from '../runtime/chromium/find-browser.mjs';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));

/** @param {string} text */
export const say = (text) => console.log(`· ${text}`);

/**
 * @param {string} program
 * @param {string[]} args
 */
function run(program, args) {
  const { status } = spawnSync(program, args, { cwd: root, stdio: ['ignore', 'ignore', 'inherit'] });
  return status === 0;
}

/** Installs the packages when the lock file has changed since the last time. */
function preparePackages() {
  // Linked from another checkout, whose packages an install would delete.
  if (lstatSync(join(root, 'node_modules'), { throwIfNoEntry: false })?.isSymbolicLink()) return;
  const stamp = join(root, 'node_modules', '.kelvori-lock');
  const wanted = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');
  try {
    if (readFileSync(stamp, 'utf8') === wanted) return;
  } catch {
    // Never installed.
  }
  say('Installing packages; this takes half a minute the first time.');
  const npm = process.env.npm_execpath;
  const installed = npm ? run(process.execPath, [npm, 'ci']) : run('npm', ['ci']);
  if (!installed) throw new Error('The packages could not be installed.');
  writeFileSync(stamp, wanted);
}

function prepareBrowser() {
  if (findBrowser()) return;
  if (process.platform === 'linux' && process.getuid?.() === 0 && run('which', ['apt-get'])) {
    say('Installing Chromium, in which the application is shown.');
    if (run('apt-get', ['update'])) {
      run('apt-get', ['install', '-y', '--no-install-recommends', 'chromium']);
    }
    if (findBrowser()) return;
  }
  throw new Error('Please install Chromium, Google Chrome or Microsoft Edge, and start again.');
}

/** Brings a machine that has only Node to the point where everything can be built. */
export function prepare() {
  preparePackages();
  prepareBrowser();
}

/** @param {() => Promise<void>} work */
export async function runOrExplain(work) {
  try {
    await work();
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exit(1);
  }
}
