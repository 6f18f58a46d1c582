/*
 * Puts a Paper build into the server's folder, writes the properties that the application relies
 * on and records the result. The exported step resolves the build, takes it from the folder or
 * through the download cache, settles the RCON port and password, and stores all of it as one set
 * of facts. The record changes after the files, so a failed download leaves the old version and
 * JAR on record. The old JAR is removed last.
 */
import { randomInt } from 'node:crypto';
import { copyFile, link, mkdir, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { renameWhenFree } from '#node/files.ts';
import { pathExists } from '#node/paths.ts';
import { errorText } from '#shared/result.ts';
import { newBackupFolder } from '../../mods/install/conflict-backups.ts';
import { NEW_FILE_SUFFIX } from '../../mods/install/place-files.ts';
import type { McContext } from '../context.ts';
import { findFreePort, LOOPBACK } from '../files/ports.ts';
import { escapePropertyValue, withProperties } from '../files/properties.ts';
import { readMaxPlayers, setServerProperties } from '../files/properties-file.ts';
import { jarHashOf, removeRecordedFiles } from '../files/recorded-files.ts';
import { recoverServerFiles } from '../files/replace-files.ts';
import type { McSetupGame } from '../setup-game.ts';
import type { PaperBuild } from '../sources/paper.ts';
import { resolvePaperBuild } from '../sources/paper.ts';
import { cachePathOf, downloadToCache, isVerifiedFile } from '../sources/verified-download.ts';
import type { StoredServerConfig } from '../store.ts';
import { adminModeOf, isV2Config } from '../store.ts';
import type { JavaFacts } from './java-step.ts';
import type { ProgressReporter } from './progress.ts';

const PASSWORD_ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
const PASSWORD_LENGTH = 32;

export const serverDisplayName = (gameName: string): string => `KVR · ${gameName}`;

/**
 * Draws each of the 32 characters from 62 letters and digits with the random source of
 * node:crypto.
 */
const generateRconPassword = (): string =>
  Array.from({ length: PASSWORD_LENGTH }, () => PASSWORD_ALPHABET[randomInt(PASSWORD_ALPHABET.length)]).join(
    '',
  );

/** What a new server starts with, beside the keys that every setup writes. */
const buildServerPropertiesV2 = (gameName: string): string =>
  withProperties('', {
    'max-players': 2,
    'spawn-protection': 0,
    'white-list': false,
    'pause-when-empty-seconds': -1,
    motd: escapePropertyValue(serverDisplayName(gameName)),
  });

/** Creates a hard link where possible. An existing file may be a link too, so it is replaced and never written to. */
async function placeFromCache(cached: string, destination: string, now: number): Promise<void> {
  // Built beside the destination, so that the last step is a rename within one folder and no
  // half-written JAR appears under the final name.
  const beside = destination + NEW_FILE_SUFFIX;
  // A leftover from an interrupted run would make the link fail, and the copy would then write
  // into that leftover, which may itself be a link to a cached file.
  await rm(beside, { force: true });
  // Hard links fail across volumes and on some file systems; a copy does the same job there.
  await link(cached, beside).catch(() => copyFile(cached, beside));
  if (await pathExists(destination)) {
    // Other content under this name: the streamer may have put it there.
    const keptIn = join(dirname(destination), newBackupFolder(dirname(destination), now));
    await mkdir(keptIn, { recursive: true });
    // Copied and not moved, so the destination keeps its file until the rename replaces it.
    await copyFile(destination, join(keptIn, basename(destination)));
  }
  await renameWhenFree(beside, destination);
}

/** Returns whether the build was in the folder already. */
async function placeBuild(
  { machine }: McContext,
  reporter: ProgressReporter,
  serverDir: string,
  build: PaperBuild,
) {
  const destination = join(serverDir, basename(cachePathOf(machine, build.name)));
  // Compares the file with the build and not just its name. Another file called paper-1.22-5.jar
  // counts as absent, and is backed up before it is replaced.
  const preexisted = await isVerifiedFile(destination, build);
  reporter.bytes('server', preexisted ? build.size : 0, build.size);
  if (preexisted) return true;
  const cached = await downloadToCache(machine, build, reporter.watcher('server'));
  await placeFromCache(cached, destination, machine.clock.now());
  return false;
}

/** "server-ip" also keeps RCON off the network. */
async function configureServer({ machine }: McContext, game: McSetupGame, prior: StoredServerConfig) {
  // A current record keeps its RCON port and password through repeated setups. A legacy record
  // gets new ones.
  const kept = isV2Config(prior) ? prior : null;
  const rconPort = kept?.rconPort ?? (await findFreePort(machine.ports.rcon));
  const rconPassword = kept?.rconPassword ?? generateRconPassword();
  const values = {
    'server-ip': LOOPBACK,
    'server-port': machine.ports.game,
    'enable-rcon': true,
    'rcon.port': rconPort,
    'rcon.password': escapePropertyValue(rconPassword),
  };
  await setServerProperties(prior.serverDir, values, buildServerPropertiesV2(game.name));
  // Read back after the write, so that a number in the file wins over the record: with
  // max-players=7 the record gets 7. The earlier number serves when the file yields none.
  return { rconPort, rconPassword, maxPlayers: (await readMaxPlayers(prior.serverDir)) ?? prior.maxPlayers };
}

/** Brings the newest stable Paper build and switches RCON on. From here on the record is of the current kind. */
export async function stepServerJar(
  context: McContext,
  reporter: ProgressReporter,
  game: McSetupGame,
  java: JavaFacts & Pick<StoredServerConfig, 'jvmFlags'>,
  moving?: StoredServerConfig,
): Promise<void> {
  const { store, machine, log } = context;
  const { id: gameId, serverVersion } = game;
  reporter.active('server', `Paper ${serverVersion}`);
  const build = await resolvePaperBuild(machine, serverVersion);
  // For a move the store still names the old folder, so the new folder comes from the record
  // passed in.
  const prior = moving ?? store.requireServerConfig(gameId);
  // An interrupted exchange may still hold an older `server.properties`.
  await recoverServerFiles(machine, prior);
  const preexisted = await placeBuild(context, reporter, prior.serverDir, build);
  // A JAR that was found in place becomes managed only if the record said so before: preexisted
  // true and a prior false give false, so a later setup won't delete it. A download gives true.
  // The admin is read from the store again, as it may have changed during the awaits above.
  const facts = {
    ...java,
    ...(await configureServer(context, game, prior)),
    stack: 'v2' as const,
    serverVersion,
    serverJar: build.name,
    serverJarHash: build.sha256,
    paperBuild: build.build,
    paperJarManaged: !preexisted || prior.paperJarManaged,
    admin: adminModeOf(moving ?? store.requireServerConfig(gameId)),
  };
  // A move stores the whole record, which switches the game to its new folder in one write.
  // Otherwise a patch leaves the other fields as they are.
  if (moving) {
    await store.setServerConfig(gameId, { ...moving, ...facts });
    context.recordInstall(gameId, moving.serverDir);
  } else await store.patchServerConfig(gameId, facts);
  // Only now does no record name the old JAR any more.
  if (prior.paperJarManaged && prior.serverJar !== build.name) {
    // The recorded hash goes along, so that a file with other content under the old name stays. A
    // failure is just logged, because the new JAR is already in place and on record.
    await removeRecordedFiles(prior.serverDir, [prior.serverJar], jarHashOf(prior)).catch((error) =>
      log('warn', 'Minecraft: the old server JAR is left over', { gameId, error: errorText(error) }),
    );
  }
  reporter.finish('server', 'done', `Paper ${serverVersion} #${build.build}`);
}
