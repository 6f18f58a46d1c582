import { createHash } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { isRunning, root } from './prepare.mjs';

const BUILDS = join(root, '.build');
/** In a finished build: what it was made from. */
const DIGEST = 'sources.sha256';

function digestSources() {
  const tops = readdirSync(root, { withFileTypes: true }).filter(
    ({ name }) => !name.startsWith('.') && name !== 'node_modules',
  );
  const below = tops
    .filter((entry) => entry.isDirectory())
    .flatMap(({ name }) => readdirSync(join(root, name), { recursive: true, withFileTypes: true }));
  const hash = createHash('sha256');
  for (const entry of [...tops, ...below]) {
    if (!entry.isFile()) continue;
    const path = join(entry.parentPath, entry.name);
    hash.update(`${path}\n`).update(readFileSync(path));
  }
  return hash.digest('hex');
}

/**
 * @param {string} folder
 * @param {string} digest
 */
function takeOver(folder, digest) {
  for (const name of readdirSync(BUILDS)) {
    if (isRunning(Number(name))) continue;
    try {
      renameSync(join(BUILDS, name), folder);
      if (readFileSync(join(folder, DIGEST), 'utf8') === digest) return true;
    } catch {
      // Another start was faster, or the build was never finished.
    }
    rmSync(folder, { recursive: true, force: true });
  }
  return false;
}

/**
 * Resolves to a folder with a build. Each run has one of its own, so that no run changes the files from which another one
 * lives; what an ended run has left serves again as long as the sources are the same.
 * @param {(folder: string) => Promise<void>} make
 */
export async function findOrMakeBuild(make) {
  mkdirSync(BUILDS, { recursive: true });
  const folder = join(BUILDS, String(process.pid));
  const digest = digestSources();
  if (!takeOver(folder, digest)) {
    await make(folder);
    writeFileSync(join(folder, DIGEST), digest);
  }
  return folder;
}
