import { cp, mkdir, rmdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { isHeld } from '#node/files.ts';
import { pathExists } from '#node/paths.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { McMachine } from '../machine.ts';
import { endLeftoverServer } from '../server/leftover.ts';
import type { StoredServerConfig } from '../store.ts';
import { filterAsync, isFile, moveAll, moveFolder, namesIn, removeFolder } from './disk.ts';
import { isSafeLevelName, PRISTINE_MAP_DIR, worldFolders } from './levels.ts';

export const hasPristineMap = (serverDir: string): Promise<boolean> =>
  isFile(join(serverDir, PRISTINE_MAP_DIR, 'level.dat'));

/** In every copy of the map: the server's record may have gone while its worlds stayed. */
const MAP_MARK = 'kvr-map';
export const isMapCopy = (serverDir: string, levelName: string): Promise<boolean> =>
  isFile(join(serverDir, levelName, MAP_MARK));

export const worldExists = (serverDir: string, levelName: string): Promise<boolean> =>
  pathExists(join(serverDir, levelName));

/** Copies had no mark at first, so they get it before the record that knows of them goes. */
export async function markMap({ serverDir, pack, installedMapVersion }: StoredServerConfig): Promise<void> {
  if (!pack || installedMapVersion === undefined || !(await worldExists(serverDir, pack.levelName))) return;
  // Without it, a later setup still backs the world up before it replaces it.
  await writeFile(join(serverDir, pack.levelName, MAP_MARK), '').catch(() => {});
}

export function checkMayDelete(levelName: string): void {
  if (!isSafeLevelName(levelName)) throw new Error(`Refusing to delete an unsafe world folder: ${levelName}`);
}

/** Holds the old world until all folders of the new one are in their places. */
const leavingDir = (serverDir: string, levelName: string) => join(serverDir, `.${levelName}.kvr-leaving`);
const LEAVING = /^\.(.+)\.kvr-leaving$/;
const trashDir = (serverDir: string, levelName: string) => join(serverDir, `.${levelName}.kvr-deleting`);

/**
 * Ends a server that a killed application left running, and completes or rolls back an exchange that was interrupted
 * with it. Otherwise the server would generate the missing part of the world, and the streamer would find an empty
 * Nether beside their old world.
 */
export async function recoverWorlds(machine: McMachine, serverDir: string): Promise<void> {
  await endLeftoverServer(machine, serverDir);
  for (const name of await namesIn(serverDir)) {
    const levelName = LEAVING.exec(name)?.[1];
    if (!levelName) continue;
    const leaving = leavingDir(serverDir, levelName);
    const old = await namesIn(leaving);
    if (old.includes(levelName) && (await worldExists(serverDir, levelName))) {
      const trash = trashDir(serverDir, levelName);
      await removeFolder(trash);
      await moveFolder(leaving, trash);
      continue;
    }
    // A server that was started by hand may have generated its own meanwhile.
    const missing = await filterAsync(old, async (folder) => !(await worldExists(serverDir, folder)));
    await moveAll(missing.map((folder) => ({ from: join(leaving, folder), to: join(serverDir, folder) })));
    await rmdir(leaving).catch(() => {});
  }
}

export const worldInUse = (levelName: string) =>
  new CodedError('WORLD_IN_USE', fillParams(MINECRAFT_FAILURES.worldInUse, { name: levelName }));

/**
 * The old world is renamed, not deleted in place, so that no server ever loads half of one. The caller has backed it
 * up.
 */
async function exchangeWorld(serverDir: string, levelName: string, replacement?: string): Promise<void> {
  checkMayDelete(levelName);
  const [leaving, trash] = [leavingDir(serverDir, levelName), trashDir(serverDir, levelName)];
  for (const folder of [leaving, trash]) await removeFolder(folder);
  await mkdir(leaving);
  const present = await filterAsync(worldFolders(levelName), (name) => worldExists(serverDir, name));
  await moveAll([
    ...present.toReversed().map((name) => ({ from: join(serverDir, name), to: join(leaving, name) })),
    ...(replacement ? [{ from: replacement, to: join(serverDir, levelName) }] : []),
    { from: leaving, to: trash },
  ]).catch((error) => {
    throw isHeld(error) ? worldInUse(levelName) : error;
  });
  // What can't be deleted now goes with the next exchange.
  await removeFolder(trash).catch(() => {});
}

export const deleteWorld = (serverDir: string, levelName: string): Promise<void> =>
  exchangeWorld(serverDir, levelName);

async function withMapCopy(serverDir: string, levelName: string, place: (copy: string) => Promise<void>) {
  if (!isSafeLevelName(levelName)) throw new Error(`Unsafe world folder name: ${levelName}`);
  const staging = join(serverDir, `.${levelName}.kvr-copying`);
  await removeFolder(staging);
  try {
    await cp(join(serverDir, PRISTINE_MAP_DIR), staging, { recursive: true });
    await writeFile(join(staging, MAP_MARK), '');
    await place(staging);
  } finally {
    await removeFolder(staging).catch(() => {});
  }
}

/** For a level that isn't there yet. */
export async function copyMapIntoWorld(serverDir: string, levelName: string): Promise<void> {
  const world = join(serverDir, levelName);
  if (await pathExists(world)) throw new Error(`A world already exists at ${world}`);
  await withMapCopy(serverDir, levelName, (copy) => moveFolder(copy, world));
}

/** The old world stays in its place until the copy of the map is complete. */
export const replaceWorldWithMap = (serverDir: string, levelName: string): Promise<void> =>
  withMapCopy(serverDir, levelName, (copy) => exchangeWorld(serverDir, levelName, copy));
