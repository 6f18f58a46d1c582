/*
 * Backs up, resets and replaces the worlds of one game's server, and records which map version it
 * plays. backupWorldNow, resetWorld and reinstallMap run inside withIdleServer, which holds the
 * guard's "world" claim until the work ends. The two that destroy a world take its backup first,
 * and a failed backup throws, so the deletion behind it isn't reached. backupBeforeSetup,
 * playInMap and dismissMapUpdate take no claim themselves.
 */
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError, errorText } from '#shared/result.ts';
import type { TextKey } from '#shared/text-key.ts';
import { fillParams } from '#shared/text-key.ts';
import { FREE_SOME_SPACE, isDiskFull } from '../../mods/install/write-failure.ts';
import type { McContext } from '../context.ts';
import { backupWorlds } from '../files/backup.ts';
import { readLevelName } from '../files/levels.ts';
import { setServerProperties } from '../files/properties-file.ts';
import { recoverServerFiles } from '../files/replace-files.ts';
import {
  checkMayDelete,
  deleteWorld,
  hasPristineMap,
  recoverWorlds,
  replaceWorldWithMap,
  worldInUse,
} from '../files/worlds.ts';
import type { McServerPack, StoredServerConfig } from '../store.ts';

type Backup = { backupPath: string | null };

function backupFailure(error: unknown, levelName: string): string {
  if (isDiskFull(error)) return FREE_SOME_SPACE;
  // A running server locks files of its world against reading, too.
  const isLocked = (error as NodeJS.ErrnoException).code === 'EBUSY';
  return errorText(isLocked ? worldInUse(levelName) : error);
}

/** Of the named level, else of the one in use. */
async function backup({ machine }: McContext, serverDir: string, failure: TextKey, named?: string) {
  // Read outside the try: a failure here reaches the caller as it is, not as BACKUP_FAILED.
  const levelName = named ?? (await readLevelName(serverDir));
  try {
    // Recovery comes before the copy, so the archive holds the state that it leaves behind.
    await recoverWorlds(machine, serverDir);
    return await backupWorlds(serverDir, levelName, machine.clock.now());
  } catch (error) {
    throw new CodedError('BACKUP_FAILED', fillParams(failure, { reason: backupFailure(error, levelName) }));
  }
}

export const backupBeforeSetup = (context: McContext, serverDir: string, levelName?: string) =>
  backup(context, serverDir, MINECRAFT_FAILURES.backupFailed, levelName);

const backupOrThrow = (context: McContext, serverDir: string, levelName?: string) =>
  backup(context, serverDir, MINECRAFT_FAILURES.backupFailedFirst, levelName);

function withIdleServer(
  { store, guard }: McContext,
  gameId: string,
  work: (config: StoredServerConfig) => Promise<string | null>,
): Promise<Backup> {
  // The config is looked up once the claim is held, so the work doesn't act on settings from
  // before it.
  return guard.withClaim(gameId, 'world', async () => ({
    backupPath: await work(store.requireServerConfig(gameId)),
  }));
}

export const backupWorldNow = (context: McContext, gameId: string): Promise<Backup> =>
  withIdleServer(context, gameId, ({ serverDir }) => backupOrThrow(context, serverDir));

/** The server makes a new world at its next start. */
export const resetWorld = (context: McContext, gameId: string): Promise<Backup> =>
  withIdleServer(context, gameId, async ({ serverDir, pack }) => {
    if (pack?.hasMap) throw new CodedError('MAP_GAME', MINECRAFT_FAILURES.ownMap);
    const levelName = await readLevelName(serverDir);
    // Comes before the backup: a level such as ".." ends the reset here, with no archive written
    // and nothing deleted.
    checkMayDelete(levelName);
    const backupPath = await backupOrThrow(context, serverDir, levelName);
    // The same levelName went to the backup, so the world deleted is the one just archived, even
    // if server.properties changes in between.
    await deleteWorld(serverDir, levelName);
    return backupPath;
  });

/** Once the map is in its place. */
export async function playInMap({ store }: McContext, gameId: string, pack: McServerPack): Promise<void> {
  // The properties go first: if writing them fails, the store doesn't yet claim a map version that
  // the server wouldn't load.
  await setServerProperties(store.requireServerConfig(gameId).serverDir, { 'level-name': pack.levelName });
  await store.patchServerConfig(gameId, {
    installedMapVersion: pack.mapVersion,
    dismissedMapVersion: undefined,
  });
}

export const reinstallMap = (context: McContext, gameId: string): Promise<Backup> =>
  withIdleServer(context, gameId, async (config) => {
    const { serverDir, pack } = config;
    // Must precede hasPristineMap, which then judges the folder as recovery leaves it.
    await recoverServerFiles(context.machine, config);
    if (!pack?.hasMap || !(await hasPristineMap(serverDir))) {
      throw new CodedError('MAP_MISSING', MINECRAFT_FAILURES.mapNotLoaded);
    }
    const { levelName } = pack;
    const replaced = await backupOrThrow(context, serverDir, levelName);
    // A world of another name stays in the folder but is no longer used, and the streamer was promised its backup.
    const inUse = await readLevelName(serverDir);
    // If the pack's level is "arena" and the server uses "arena", one backup is enough. If it uses
    // "old", that world is backed up as well and its path is returned; where that gives no path,
    // the one of "arena" is.
    const backupPath = (inUse !== levelName && (await backupOrThrow(context, serverDir, inUse))) || replaced;
    await replaceWorldWithMap(serverDir, levelName);
    await playInMap(context, gameId, pack);
    return backupPath;
  });

/** The streamer keeps their world, and isn't offered this version of the map again. */
export function dismissMapUpdate({ store }: McContext, gameId: string): Promise<StoredServerConfig> {
  // Without a map version the patch is empty, so an earlier dismissal isn't overwritten.
  const mapVersion = store.requireServerConfig(gameId).pack?.mapVersion;
  return store.patchServerConfig(gameId, mapVersion ? { dismissedMapVersion: mapVersion } : {});
}
