import { samePath } from '#node/paths.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { McAdmin } from '#shared/minecraft/server.ts';
import { isMcUsername } from '#shared/minecraft/username.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { McContext } from '../context.ts';
import type { StoredServerConfig } from '../store.ts';

export function checkedAdmin(admin: McAdmin): McAdmin {
  if (admin.mode !== 'username' || isMcUsername(admin.username)) return admin;
  throw new CodedError('INVALID_USERNAME', MINECRAFT_FAILURES.badUsername);
}

/**
 * The reason why the server last ended, or didn't start, such as too old a Java, no longer applies. A server that still
 * runs stays known, so that it can be stopped.
 */
export function forgetLastRun({ guard, processes, refusals }: McContext, gameId: string): void {
  if (!guard.isServerActive(gameId)) processes.delete(gameId);
  refusals.delete(gameId);
}

/** Two games in one folder would share a world, an RCON password and each other's plugins. */
export async function refuseFolderOf({ nameOf }: McContext, otherGameId: string): Promise<never> {
  throw new CodedError(
    'FOLDER_IN_USE',
    fillParams(MINECRAFT_FAILURES.folderTaken, { game: await nameOf(otherGameId) }),
  );
}

/** The record that a setup in this folder starts from. Facts about files hold for one folder; choices hold for any. */
export function recordFor(serverDir: string, prior: StoredServerConfig | null): StoredServerConfig {
  if (prior && samePath(prior.serverDir, serverDir)) return prior;
  return {
    serverDir,
    serverJar: '',
    pluginInstalled: false,
    pluginVersion: null,
    pluginFiles: [],
    paperJarManaged: false,
    eulaAccepted: false,
    ramGb: prior?.ramGb ?? 4,
    maxPlayers: prior?.maxPlayers ?? 10,
    adminAssigned: false,
    javaPath: prior?.javaPath ?? null,
    installJava: false,
    // "off" may have been forced by a public server in the old folder.
    admin: prior?.admin?.mode === 'username' ? prior.admin : undefined,
    autoStartOnLive: prior?.autoStartOnLive,
  };
}
