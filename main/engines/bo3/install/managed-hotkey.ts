/*
 * Takes the mod's F8 line out of the player's binding files. A file is changed only if it and its
 * backup are plain files and it holds that line; otherwise both stay as they are.
 */
import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { writeFileAtomic } from '#node/files.ts';
import { isPlainFile, lstatOrNull } from './safe-paths.ts';

const BINDING_FILES = ['players/bindings_0.cfg', 'players/bindings_1.cfg'];
/**
 * The end of the text also ends a line, so a last line without a newline is found.
 */
const MANAGED_LINE = /^bind F8 "exec kvr_event\.cfg"\r?(?:\n|$)/gm;
/** Keeps every byte of a file, whatever its encoding. */
const BYTES = 'latin1';

const comparable = (text: string): string => text.replaceAll('\r\n', '\n').replace(/\n+$/, '');

function isPlain(path: string): boolean {
  const status = lstatOrNull(path);
  return status !== null && isPlainFile(status);
}

async function cleanBindings(path: string): Promise<void> {
  const backup = `${path}.kelvori-backup`;
  if (!isPlain(path) || !isPlain(backup)) return;
  const [bindings, before] = [await readFile(path, BYTES), await readFile(backup, BYTES)];
  const left = bindings.replace(MANAGED_LINE, '');
  if (left === bindings) return;
  // If only line endings or trailing newlines differ, the backup's exact bytes return.
  const isAsBefore = comparable(left) === comparable(before);
  await writeFileAtomic(path, Buffer.from(isAsBefore ? before : left, BYTES));
  // Deleted last, so that a failed write keeps the backup.
  await rm(backup);
}

/** Removes the mod's key from the player's own bindings, and keeps what they have changed since. */
export async function cleanManagedHotkey(folder: string): Promise<void> {
  for (const file of BINDING_FILES) await cleanBindings(join(folder, ...file.split('/'))).catch(() => {});
}
