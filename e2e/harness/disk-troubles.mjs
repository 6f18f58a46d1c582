import fs from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { homedir } from 'node:os';
import { join } from 'node:path';

// Loaded before the application: files that another program holds, folders of the administrator's, and a power cut in
// the middle of a change. The test writes their paths, or the ends of them, into its home folder.

/** @param {string} name */
const read = (name) => {
  const path = join(homedir(), name);
  return fs.existsSync(path) ? fs.readFileSync(path, 'utf8').split('\n').filter(Boolean) : [];
};

/** As Windows refuses to move or delete an open file, or a folder with one in it. @param {unknown[]} paths */
function refuseLocked(paths) {
  const isLocked = read('locked').some((locked) =>
    paths.some(
      (path) => typeof path === 'string' && (path.endsWith(locked) || locked.startsWith(`${path}/`)),
    ),
  );
  if (isLocked)
    throw Object.assign(new Error(`EBUSY: resource busy or locked, ${paths[0]}`), { code: 'EBUSY' });
}

/** @param {unknown} path */
function dieAfter(path) {
  if (!read('kill-at').some((end) => String(path).endsWith(end))) return;
  fs.rmSync(join(homedir(), 'kill-at'));
  process.kill(process.pid, 'SIGKILL');
}

const { rename, unlink, rm } = fs.promises;
const { renameSync, writeFileSync } = fs;
fs.promises.rename = async (from, to) => {
  refuseLocked([from, to]);
  await rename(from, to);
  dieAfter(to);
};
fs.promises.unlink = async (path) => {
  refuseLocked([path]);
  await unlink(path);
  dieAfter(path);
};
fs.promises.rm = async (path, options) => {
  refuseLocked([path]);
  await rm(path, options);
};
fs.renameSync = (from, to) => {
  refuseLocked([from, to]);
  renameSync(from, to);
};
fs.writeFileSync = (path, data, options) => {
  if (read('read-only').some((folder) => String(path).startsWith(folder)))
    throw Object.assign(new Error(`EPERM: operation not permitted, ${path}`), { code: 'EPERM' });
  writeFileSync(path, data, options);
};
syncBuiltinESMExports();
