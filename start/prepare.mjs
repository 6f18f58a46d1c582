import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { lstatSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { findBrowser, findHeadlessShell } from '../runtime/chromium/find-browser.mjs';
import { findElectron } from '../runtime/electron/find-electron.mjs';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));

/** @param {string} text */
export const say = (text) => console.log(`· ${text}`);

/** @typedef {{ cwd?: string, output?: 'ignore' | 'inherit' }} RunOptions */

/**
 * @param {string} program
 * @param {string[]} args
 * @param {RunOptions} [options]
 */
function run(program, args, { cwd = root, output = 'ignore' } = {}) {
  return spawnSync(program, args, { cwd, stdio: ['ignore', output, 'inherit'] }).status === 0;
}

/**
 * On Windows `npm` is a batch file, so the script of the npm that started this one runs where it is known.
 * @param {string[]} args
 * @param {RunOptions} [options]
 */
export function runNpm(args, options) {
  const script = process.env.npm_execpath;
  return script ? run(process.execPath, [script, ...args], options) : run('npm', args, options);
}

/**
 * Whether another process has this number.
 * @param {number} pid
 */
export function isRunning(pid) {
  try {
    process.kill(pid, 0);
    return pid !== process.pid;
  } catch {
    return false;
  }
}

/** @param {string | Buffer} text */
const digestOf = (text) => createHash('sha256').update(text).digest('hex');

/** @param {string} path */
function readIfPresent(path) {
  try {
    return readFileSync(path, 'utf8');
  } catch {
    return null;
  }
}

/**
 * Until no other run installs packages here: each begins by deleting what is there.
 * @param {string} claim Holds the number of the process that installs.
 */
function claimInstall(claim) {
  for (;;) {
    try {
      return writeFileSync(claim, String(process.pid), { flag: 'wx' });
    } catch {
      if (isRunning(Number(readIfPresent(claim))))
        Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200);
      else rmSync(claim, { force: true });
    }
  }
}

/** Installs the packages when the lock file has changed since the last time. */
export function preparePackages() {
  // Linked from another checkout, whose packages an install would delete.
  if (lstatSync(join(root, 'node_modules'), { throwIfNoEntry: false })?.isSymbolicLink()) return;
  const stamp = join(root, 'node_modules', '.kelvori-lock');
  const wanted = digestOf(readFileSync(join(root, 'package-lock.json')));
  if (readIfPresent(stamp) === wanted) return;
  const claim = join(tmpdir(), `kelvori-packages-${digestOf(root).slice(0, 16)}`);
  claimInstall(claim);
  try {
    if (readIfPresent(stamp) === wanted) return;
    say('Installing packages; this takes half a minute the first time.');
    // Its warnings are about packages that newer versions of Node would use; its errors still show.
    if (!runNpm(['ci', '--loglevel=error'])) throw new Error('The packages could not be installed.');
    writeFileSync(stamp, wanted);
  } finally {
    rmSync(claim, { force: true });
  }
}

/**
 * Only as root on a system with apt, which is how a fresh container comes; elsewhere it does nothing.
 * @param {string} purpose
 * @param {string[]} packages
 */
function installSystemPackages(purpose, packages) {
  if (process.platform !== 'linux' || process.getuid?.() !== 0 || !run('which', ['apt-get'])) return;
  say(purpose);
  if (run('apt-get', ['update'])) run('apt-get', ['install', '-y', '--no-install-recommends', ...packages]);
}

function prepareBrowser() {
  if (findBrowser()) return;
  // Viewers' names are full of emoji.
  const packages = ['chromium', 'fonts-noto-color-emoji'];
  installSystemPackages('Installing Chromium, in which the application is shown.', packages);
  if (findBrowser()) return;
  throw new Error('Please install Chromium, Google Chrome or Microsoft Edge, and start again.');
}

/** Electron's package comes without the program, and downloads it only when asked. False when there is none. */
function prepareElectron() {
  if (findElectron()) return true;
  if (process.platform !== 'win32' || process.env.KELVORI_ELECTRON === '') return false;
  say('Downloading Electron, in which the application is shown; this happens once.');
  run(process.execPath, [join(root, 'node_modules', 'electron', 'install.js')]);
  if (findElectron()) return true;
  say('Electron could not be downloaded: the application is shown in a browser instead.');
  return false;
}

/** Brings a machine that has only Node to the point where the application can be built and shown. */
export function prepare() {
  preparePackages();
  if (!prepareElectron()) prepareBrowser();
}

/** Tests and benchmarks drive a browser, also where Electron is installed. */
export function prepareTests() {
  prepare();
  prepareBrowser();
  if (findHeadlessShell()) return;
  installSystemPackages('Installing a lighter Chromium for the tests.', ['chromium-headless-shell']);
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
