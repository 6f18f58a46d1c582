/*
 * Downloads a game mode and exchanges the plugin in a server's folder for it. A path ending in
 * '.zip' is opened as an archive, and any other is taken as a single JAR. Both ways meet in
 * `exchangePlugin`, which checks the old files against their recorded hashes and hands files,
 * settings and the next record to `replaceServerFiles` together. Errors on the way leave as a
 * `CodedError`, and the temporary folder is removed either way.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { withArchive } from '#node/archive.ts';
import { DownloadError, download } from '#node/download.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { isSecureAddress } from '#shared/secure-address.ts';
import { fillParams } from '#shared/text-key.ts';
import { resolveModDownloadUrl } from '../../mods/install/mod-download.ts';
import { contentOfFile } from '../../mods/install/place-files.ts';
import type { McContext } from '../context.ts';
import type { McSetupGame } from '../setup-game.ts';
import { failedDownload } from '../sources/verified-download.ts';
import type { StoredServerConfig } from '../store.ts';
import type { PluginContent } from './plugin-archive.ts';
import { archiveContent, isMapFile } from './plugin-archive.ts';
import { hashesOf, outsideWorlds, unchangedFiles } from './recorded-files.ts';
import { recoverServerFiles, replaceServerFiles } from './replace-files.ts';

export const NOT_PUBLISHED: string = MINECRAFT_FAILURES.gameModeNotPublished;

const insecure = () => new CodedError('INSECURE_URL', MINECRAFT_FAILURES.gameModeInsecure);

function jarNameOf({ pathname }: URL): string {
  const segment = pathname.slice(pathname.lastIndexOf('/') + 1) || 'plugin-1.0.0.jar';
  // Decoded before it is split, because '%2F' is a separator too: 'a%2Fb.jar' gives 'b.jar'.
  const name = decodeURIComponent(segment).split(/[/\\]/).at(-1) ?? '';
  // Refuses an empty name, '.', '..' and characters that Windows doesn't allow in file names.
  if (!/^\.{0,2}$|[<>:"|?*]/.test(name)) return name;
  throw new CodedError('INVALID_FILENAME', 'Plugin filename contains invalid characters');
}

async function downloadPlugin({ machine }: McContext, game: McSetupGame, path: string, what: string) {
  const address = await resolveModDownloadUrl(game);
  await download(address, path, { clock: machine.clock }).catch((error) => {
    // A redirect can lead to a refused address after the first check has passed, so it gets the
    // same error as an insecure address in the catalogue.
    const isRefused = error instanceof DownloadError && error.code === 'REFUSED_ADDRESS';
    throw isRefused ? insecure() : failedDownload(what, error);
  });
}

async function exchangePlugin(
  context: McContext,
  gameId: string,
  { files, pack, properties, oldMap = [] }: PluginContent,
  pluginVersion: string | null,
): Promise<StoredServerConfig> {
  // Read after the download, so that the file list and hashes are those in force at the exchange.
  const { serverDir, pluginFiles, pluginFileHashes } = context.store.requireServerConfig(gameId);
  const unchanged = await unchangedFiles(serverDir, pluginFiles, pluginFileHashes);
  // Without a hash an edit can't be ruled out, so the old file is backed up when it is replaced.
  const proven = unchanged.filter(({ rel }) => pluginFileHashes?.[rel]);
  // Files proven unchanged need no backup. Old files inside worlds are kept out of `removable`, so
  // an update doesn't take away parts of a world.
  return replaceServerFiles(context, gameId, {
    files,
    unchanged: [...proven, ...oldMap],
    removable: [...(await outsideWorlds(serverDir, unchanged)), ...oldMap],
    properties,
    // The record is made from what was written, and the next update compares the disk with these
    // hashes. Map files are left out of the plugin's own.
    record(written) {
      const own = written.filter(({ rel }) => !isMapFile(rel));
      const rels = own.map(({ rel }) => rel).sort();
      return {
        pluginInstalled: true,
        pluginVersion,
        pluginFiles: rels,
        pluginFileHashes: hashesOf(own),
        pack,
      };
    },
  });
}

async function installArchive(context: McContext, game: McSetupGame, path: string) {
  await downloadPlugin(context, game, path, MINECRAFT_FAILURES.gameModeFile);
  // Tells a download that doesn't open as an archive, reported as INVALID_PACK, from a later
  // failure, which keeps its own error.
  let isOpen = false;
  return withArchive(path, async (files) => {
    isOpen = true;
    const content = await archiveContent(context.store.requireServerConfig(game.id), files);
    return exchangePlugin(context, game.id, content, game.modVersion ?? null);
  }).catch((error) => {
    if (isOpen) throw error;
    throw new CodedError(
      'INVALID_PACK',
      fillParams(MINECRAFT_FAILURES.gameModeNoZip, { reason: errorText(error) }),
    );
  });
}

async function installLegacyJar(context: McContext, game: McSetupGame, path: string, name: string) {
  await downloadPlugin(context, game, path, MINECRAFT_FAILURES.pluginFile);
  // Needs two or three numbers before '.jar': 'Game-1.4.2.jar' gives '1.4.2', while 'Game-2.jar'
  // falls back to the catalogue's version.
  const version = /(\d+(?:\.\d+){1,2})\.jar$/i.exec(name)?.[1] ?? game.modVersion ?? null;
  const files = [{ rel: `plugins/${name}`, content: contentOfFile(path) }];
  return exchangePlugin(context, game.id, { files }, version);
}

/** Installs the catalogue's game mode: a pack, an overlay or a single JAR. The caller has claimed the server. */
export async function installPlugin(context: McContext, game: McSetupGame): Promise<StoredServerConfig> {
  const config = context.store.requireServerConfig(game.id);
  if (!game.modFileUrl) throw new CodedError('INSTALL_FAILED', NOT_PUBLISHED);
  if (!isSecureAddress(game.modFileUrl)) throw insecure();
  const address = new URL(game.modFileUrl);
  const folder = await mkdtemp(join(context.machine.folders.temp, 'kvr-plugin-'));
  const path = join(folder, 'download');
  try {
    // An exchange that was cut off earlier is settled first, since the old files are compared with
    // their hashes afterwards.
    await recoverServerFiles(context.machine, config);
    // Without `await` a rejection would skip the catch, and the folder would be removed while the
    // download still runs.
    return await (/\.zip$/i.test(address.pathname)
      ? installArchive(context, game, path)
      : installLegacyJar(context, game, path, jarNameOf(address)));
  } catch (error) {
    throw error instanceof CodedError ? error : new CodedError('INSTALL_FAILED', errorText(error));
  } finally {
    // A folder that can't be removed must not fail a finished install or hide the real error.
    await rm(folder, { recursive: true, force: true }).catch(() => {});
  }
}
