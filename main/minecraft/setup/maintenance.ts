import { basename, join, parse } from 'node:path';
import { pathExists } from '#node/paths.ts';
import { keyedQueue } from '#shared/async.ts';
import type { McConfigChange } from '#shared/channels/minecraft.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import type { McContext } from '../context.ts';
import { isDirectory, removeFolder } from '../files/disk.ts';
import { installPlugin } from '../files/install-plugin.ts';
import { PRISTINE_MAP_DIR } from '../files/levels.ts';
import { readServerProperty, setServerProperties, writeEula } from '../files/properties-file.ts';
import { jarHashOf, removeRecordedFiles } from '../files/recorded-files.ts';
import { recoverServerFiles } from '../files/replace-files.ts';
import { markMap } from '../files/worlds.ts';
import type { McSetupGame } from '../setup-game.ts';
import { resolveDefaultServerPath } from '../sources/default-location.ts';
import type { StoredServerConfig } from '../store.ts';
import { checkedAdmin, forgetLastRun } from './records.ts';

const inTurn = keyedQueue();

/** With OneDrive Windows moves the documents, and the servers in them. It tells a program that starts afterwards. */
export async function findMovedServers({ store, machine, recordInstall }: McContext): Promise<void> {
  // Side by side: a drive that sleeps holds up no other server.
  const searches = [...store.loadAllConfigs()].map(async ([gameId, { serverDir, rconPassword }]) => {
    const passwordIn = (folder: string) => readServerProperty(folder, 'rcon.password');
    // While its drive is unplugged, an older copy of it may lie in the documents.
    if (!(await isDirectory(parse(serverDir).root))) return;
    // The old folder may still be there, with a file that was in use.
    if ((await passwordIn(serverDir)) !== null) return;
    const present = resolveDefaultServerPath(machine.folders.documents, basename(serverDir));
    // Another server may have the same name.
    if ((await passwordIn(present)) !== rconPassword) return;
    await store.patchServerConfig(gameId, { serverDir: present });
    recordInstall(gameId, present);
  });
  await Promise.all(searches);
}

export async function acceptEula({ store }: McContext, gameId: string): Promise<StoredServerConfig> {
  await writeEula(store.requireServerConfig(gameId).serverDir);
  return store.patchServerConfig(gameId, { eulaAccepted: true });
}

export async function openServerFolder({ store, desktop }: McContext, gameId: string): Promise<void> {
  const { serverDir } = store.requireServerConfig(gameId);
  if (!(await pathExists(serverDir))) throw new CodedError('NOT_FOUND', MINECRAFT_FAILURES.folderMissing);
  await desktop.openPath(serverDir);
}

/** Changes only what is given. Quick changes are stored in the order in which they came. */
export const updateServerConfig = (
  context: McContext,
  gameId: string,
  change: McConfigChange,
): Promise<StoredServerConfig> =>
  inTurn(gameId, async () => {
    const { store } = context;
    const { serverDir } = store.requireServerConfig(gameId);
    const { admin, maxPlayers, javaPath } = change;
    if (admin) checkedAdmin(admin);
    if (maxPlayers) await setServerProperties(serverDir, { 'max-players': maxPlayers });
    const given = Object.entries(change).filter(([, value]) => value !== undefined);
    const config = await store.patchServerConfig(gameId, Object.fromEntries(given));
    if (javaPath) forgetLastRun(context, gameId);
    return config;
  });

export const updatePlugin = (context: McContext, game: McSetupGame): Promise<StoredServerConfig> =>
  context.guard.withClaim(game.id, 'plugin', () => installPlugin(context, game));

/** Only what the application placed and nobody changed. Worlds, backups and settings stay. */
async function deleteOwnFiles({ machine }: McContext, config: StoredServerConfig): Promise<boolean> {
  const { serverDir, pluginFiles, viaFiles = [], paperJarManaged, serverJar } = config;
  await recoverServerFiles(machine, config);
  const recorded = [...pluginFiles, ...viaFiles, ...(paperJarManaged ? [serverJar] : [])];
  const count = await removeRecordedFiles(serverDir, recorded, {
    ...config.pluginFileHashes,
    ...config.viaFileHashes,
    ...jarHashOf(config),
  });
  const map = join(serverDir, PRISTINE_MAP_DIR);
  const hadMap = await pathExists(map);
  await removeFolder(map);
  return count > 0 || hadMap;
}

export function removeServer(context: McContext, gameId: string, deleteFiles: boolean) {
  const { store, guard } = context;
  return guard.withClaim(gameId, deleteFiles ? 'delete' : 'forget', async () => {
    const config = store.getServerConfig(gameId);
    if (config) await markMap(config);
    const filesDeleted = deleteFiles && config !== null && (await deleteOwnFiles(context, config));
    await store.removeServerConfig(gameId);
    context.recordInstall(gameId, null);
    forgetLastRun(context, gameId);
    return { filesDeleted };
  });
}
