import { accessSync, constants, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'microsoft-edge',
  'microsoft-edge-stable',
  'msedge',
];

const WINDOWS_PLACES = [
  'Google\\Chrome\\Application\\chrome.exe',
  'Microsoft\\Edge\\Application\\msedge.exe',
];
const MAC_PLACES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
];

/** @param {string} path */
function isProgram(path) {
  try {
    accessSync(path, constants.X_OK);
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

/**
 * @param {string[]} names
 * @param {NodeJS.ProcessEnv} env
 */
const onPath = (names, env) =>
  (env.PATH ?? '')
    .split(delimiter)
    .filter(Boolean)
    .flatMap((folder) => names.map((name) => join(folder, name)));

/**
 * Chromium without its user interface. It shows no window, and needs half of the processor time.
 * @returns {string | null}
 */
export const findHeadlessShell = (env = process.env) =>
  onPath(['chromium-headless-shell'], env).find(isProgram) ?? null;

/**
 * An installed Chromium, Chrome or Edge; KELVORI_BROWSER names another one. Plain JavaScript, because it is asked
 * before anything is installed or built.
 * @returns {string | null}
 */
export function findBrowser(env = process.env, platform = process.platform) {
  if (env.KELVORI_BROWSER) return env.KELVORI_BROWSER;
  const suffix = platform === 'win32' ? '.exe' : '';
  const programs = NAMES.map((name) => name + suffix);
  const windows = [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA]
    .filter((folder) => folder !== undefined)
    .flatMap((folder) => WINDOWS_PLACES.map((place) => `${folder}\\${place}`));
  const usual = platform === 'win32' ? windows : platform === 'darwin' ? MAC_PLACES : [];
  return [...onPath(programs, env), ...usual].find(isProgram) ?? null;
}
