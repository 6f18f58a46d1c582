import { readdir, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { renameWhenFree, SCANNED_WAITS_MS } from '#node/files.ts';
import { pathExists } from '#node/paths.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { getEngineHost } from '../../mods/engine-host.ts';

const gamesDir = (): string => join(getEngineHost().appDataDir(), 'internal-games');

/** The only folder that may hold an in-app game, whatever the records say. */
export function internalGameDir({ id }: Pick<CatalogGame, 'id'>): string {
  const isBareName = id !== '' && id !== '.' && !id.includes('..') && !/[/\\:]/.test(id);
  if (!isBareName) throw new Error(`Unsafe game id for internal-game dir: ${id}`);
  return join(gamesDir(), id);
}

/** Prefixes of folders beside the game's, so that a move is a rename. No game's id begins with a dot. */
const INCOMING = '.incoming-';
/** The old version, until the new one is in its place. */
const OUTGOING = '.outgoing-';
const REMOVED = '.removed-';
const beside = (folder: string, mark: string): string => join(dirname(folder), mark + basename(folder));
export const incomingDir = (folder: string): string => beside(folder, INCOMING);
const outgoingDir = (folder: string): string => beside(folder, OUTGOING);

const move = (from: string, to: string): Promise<void> => renameWhenFree(from, to, SCANNED_WAITS_MS);
const discard = (folder: string): Promise<void> => rm(folder, { recursive: true, force: true });

/** Cleans up after killed operations: an old version without a new one is restored, the rest is deleted. */
export async function settleInterruptedBundles(): Promise<void> {
  for (const name of await readdir(gamesDir()).catch(() => [])) {
    const [found, place] = [join(gamesDir(), name), join(gamesDir(), name.slice(OUTGOING.length))];
    if (name.startsWith(OUTGOING) && !(await pathExists(place))) await move(found, place);
    else if ([INCOMING, OUTGOING, REMOVED].some((mark) => name.startsWith(mark))) await discard(found);
  }
}

/** Removes the game as a whole, or fails and leaves it whole. */
export async function removeBundle(folder: string): Promise<void> {
  if (!(await pathExists(folder))) return;
  const removed = beside(folder, REMOVED);
  await discard(removed);
  await move(folder, removed);
  // Files that are still in use are deleted at the next start.
  await discard(removed).catch(() => {});
}

/** Replaces the old version by the new one. When `record` fails, the old version is restored. */
export async function replaceBundle(folder: string, record: () => void): Promise<void> {
  const [incoming, outgoing] = [incomingDir(folder), outgoingDir(folder)];
  await discard(outgoing);
  const isUpdate = await pathExists(folder);
  if (isUpdate) await move(folder, outgoing);
  let isPlaced = false;
  try {
    await move(incoming, folder);
    isPlaced = true;
    record();
  } catch (error) {
    if (isPlaced) await discard(folder);
    if (isUpdate) await move(outgoing, folder);
    throw error;
  }
  await discard(outgoing).catch(() => {});
}
