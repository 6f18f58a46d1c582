import fs from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { homedir } from 'node:os';
import { join } from 'node:path';
import type { Machine } from '#main/mods/machine.ts';
import { thisMachine as realMachine } from '#main/mods/machine.ts';

export type { Machine };

/** Says that it is Windows. The system's tools are those that the test puts into the path. */
export const thisMachine: Machine = { ...realMachine, platform: 'win32' };

const killAt = join(homedir(), 'kill-at');
const { rename } = fs.promises;

/** Ends the process the moment an install has noted the phase that the test has written down. */
async function renameAndMaybeDie(from: fs.PathLike, to: fs.PathLike): Promise<void> {
  await rename(from, to);
  if (!String(to).endsWith('.kvr-transaction.json') || !fs.existsSync(killAt)) return;
  const { phase } = JSON.parse(fs.readFileSync(to, 'utf8'));
  if (fs.readFileSync(killAt, 'utf8') !== phase) return;
  fs.rmSync(killAt);
  process.kill(process.pid, 'SIGKILL');
}
fs.promises.rename = renameAndMaybeDie;
syncBuiltinESMExports();
