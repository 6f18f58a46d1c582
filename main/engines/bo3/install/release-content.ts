/*
 * Checks an unpacked release in its staging folder and changes nothing there. The files of the
 * given layout must exist and have content, then the version marker must equal the expected
 * version, and last the three configuration files are reduced to their active lines and compared
 * with what is allowed. The first failed check throws, so a plain return means that all of them
 * passed.
 */
import { readFile, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { BLACK_OPS3_RELEASE_LAUNCH_LINES } from '../../../mods/ledger/black-ops-3-content.ts';
import { EVENT_FILE, LAUNCH_FILE, MOD_CONFIG_FILE, VERSION_FILE } from './runtime-layout.ts';

/**
 * Compared by position and exact spelling, so a change to the shipped zm_mod.cfg needs the same
 * change here. The two file names are written out and have to stay equal to EVENT_FILE and
 * LAUNCH_FILE.
 */
const MOD_CONFIG_LINES = ['bind F8 "exec kvr_event.cfg"', 'exec kvr_launch.cfg'];

/**
 * Accepts "3" and "1.12.0"; refuses "v1.2", "1." and text with a line break at its end, which is
 * why the marker is trimmed first.
 */
export const isDottedVersion = (text: unknown): text is string =>
  typeof text === 'string' && /^\d+(\.\d+)*$/.test(text);

/** The lines of a configuration file that the game executes. */
const activeConfigLines = (text: string): string[] =>
  text
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter((line) => line && !line.startsWith('//'));

const isSame = (lines: readonly string[], expected: readonly string[]): boolean =>
  lines.length === expected.length && lines.every((line, index) => line === expected[index]);

/**
 * The game executes its configuration files, so a release may only contain the known lines. Checks the unpacked files
 * before they are copied to the game.
 */
export async function validateBlackOps3StagedRuntime(
  folder: string,
  layout: readonly string[],
  expectedVersion: string,
): Promise<void> {
  for (const file of layout) {
    const status = await stat(join(folder, file)).catch(() => null);
    if (!status) throw new Error(`BO3 staged runtime file is missing: ${file}`);
    if (status.size) continue;
    throw new Error(`BO3 ${file.endsWith('.ff') ? 'compiled fastfile' : 'runtime file'} is empty: ${file}`);
  }
  const read = (file: string) => readFile(join(folder, file), 'utf8');
  const linesOf = async (file: string) => activeConfigLines(await read(file));

  const version = (await read(VERSION_FILE)).trim();
  if (!isDottedVersion(version)) throw new Error('BO3 runtime version marker is invalid.');
  if (version !== expectedVersion) {
    throw new Error(
      `BO3 runtime version mismatch: catalog expects ${expectedVersion}, archive contains ${version}.`,
    );
  }
  // The size check above has already refused a file of zero bytes, so a valid inbox still holds
  // something: comments or blank lines.
  if ((await linesOf(EVENT_FILE)).length) {
    throw new Error('BO3 release inbox must not contain a queued event.');
  }
  if (!isSame(await linesOf(LAUNCH_FILE), BLACK_OPS3_RELEASE_LAUNCH_LINES)) {
    throw new Error('BO3 launch config contains unsafe or unrecognised commands.');
  }
  if (!isSame(await linesOf(MOD_CONFIG_FILE), MOD_CONFIG_LINES)) {
    throw new Error('BO3 mod config contains unsafe or unrecognised commands.');
  }
}
