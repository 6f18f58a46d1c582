import { readdir, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { renameWhenFree, SCANNED_WAITS_MS } from '#node/files.ts';
import { pathExists } from '#node/paths.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { getEngineHost } from '../../mods/engine-host.ts';

const gamesDir = (): string => join(getEngineHost().appDataDir(), 'internal-games');

/** The one folder that may hold an in-app game, whatever a record says. */
export function internalGameDir({ id }: Pick<CatalogGame, 'id'>): string {
  const isBareName = id !== '' && id !== '.' && !id.includes('..') && !/[/\\:]/.test(id);
  if (!isBareName) throw new Error(`Unsafe game id for internal-game dir: ${id}`);
  return join(gamesDir(), id);
}

/** Beside the game's folder, where a move is a renaming. No game's id begins with a dot. */
const INCOMING = '.incoming-';
/** Goes when the new version is in its place. */
const OUTGOING = '.outgoing-';
const REMOVED = '.removed-';
const beside = (folder: string, mark: string): string => join(dirname(folder), mark + basename(folder));
export const incomingDir = (folder: string): string => beside(folder, INCOMING);
const outgoingDir = (folder: string): string => beside(folder, OUTGOING);

const move = (from: string, to: string): Promise<void> => renameWhenFree(from, to, SCANNED_WAITS_MS);
const discard = (folder: string): Promise<void> => rm(folder, { recursive: true, force: true });

/** What killed operations have left: a game that stands beside its place goes back, the rest is refuse. */
export async function settleInterruptedBundles(): Promise<void> {
  for (const name of await readdir(gamesDir()).catch(() => [])) {
    const [found, place] = [join(gamesDir(), name), join(gamesDir(), name.slice(OUTGOING.length))];
    if (name.startsWith(OUTGOING) && !(await pathExists(place))) await move(found, place);
    else if ([INCOMING, OUTGOING, REMOVED].some((mark) => name.startsWith(mark))) await discard(found);
  }
}

/** Takes the game away as a whole, or fails and leaves it whole. */
export async function removeBundle(folder: string): Promise<void> {
  if (!(await pathExists(folder))) return;
  const removed = beside(folder, REMOVED);
  await discard(removed);
  await move(folder, removed);
  // What is still in use goes with the next start.
  await discard(removed).catch(() => {});
}

/** Puts the new game into its place. `record` is part of it: when it fails, the old game is back. */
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
