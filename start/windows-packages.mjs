import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root, runNpm } from './prepare.mjs';

/** @param {string} name */
const readJson = (name) => JSON.parse(readFileSync(join(root, name), 'utf8'));

/**
 * Makes the folder a package with the Windows binaries of all that the build leaves out, at the versions of the lock
 * file, whatever system this is.
 * @param {string} folder
 * @param {Record<string, unknown>} [members] Of its package.json.
 */
export function installForWindows(folder, members) {
  const { name, version, description, type, dependencies: wanted } = readJson('package.json');
  const { packages } = readJson('package-lock.json');
  const dependencies = Object.fromEntries(
    Object.keys(wanted).map((each) => [each, packages[`node_modules/${each}`].version]),
  );
  const manifest = { name, version, description, type, dependencies, ...members };
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, 'package.json'), JSON.stringify(manifest, null, 2));
  const args = ['install', '--os=win32', '--cpu=x64', '--ignore-scripts', '--no-audit', '--no-fund'];
  if (!runNpm(args, { cwd: folder })) throw new Error('The packages for Windows could not be installed.');
}
