/*
 * Carries out what a setup and a migration share, from Java to the entry in the player's server
 * list. The Paper version's facts come first, then the Java and JAR steps, then the other four in
 * a fixed order. Steps hand results on through the stored record: the map step reads the pack
 * after the plugin step, and a moved server's new folder must be stored by the JAR step before the
 * rest look it up. A step that throws ends the run.
 */
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { NewFile } from '../../mods/install/folder-changes.ts';
import { contentOfFile } from '../../mods/install/place-files.ts';
import type { McContext } from '../context.ts';
import { installPlugin, NOT_PUBLISHED } from '../files/install-plugin.ts';
import { DEFAULT_LEVEL, readLevelName } from '../files/levels.ts';
import { setServerProperties } from '../files/properties-file.ts';
import { hashesOf, unchangedFiles } from '../files/recorded-files.ts';
import { recoverServerFiles, replaceServerFiles } from '../files/replace-files.ts';
import { ensureServerEntry } from '../files/server-list.ts';
import {
  copyMapIntoWorld,
  hasPristineMap,
  isMapCopy,
  replaceWorldWithMap,
  worldExists,
} from '../files/worlds.ts';
import type { McSetupGame } from '../setup-game.ts';
import { findVanillaFolder } from '../sources/installs.ts';
import { resolvePaperVersionInfo, resolveViaPlugins } from '../sources/paper.ts';
import { isNotFound } from '../sources/release-data.ts';
import { downloadToCache } from '../sources/verified-download.ts';
import type { StoredServerConfig } from '../store.ts';
import type { McJavaChoice } from './java-step.ts';
import { stepJava } from './java-step.ts';
import type { ProgressReporter } from './progress.ts';
import { serverDisplayName, stepServerJar } from './server-step.ts';
import { backupBeforeSetup, playInMap } from './world-operations.ts';

type Step = (context: McContext, reporter: ProgressReporter, game: McSetupGame) => Promise<void>;

const stepPlugin: Step = async (context, reporter, game) => {
  if (!game.modFileUrl) return reporter.finish('plugin', 'skipped', NOT_PUBLISHED);
  reporter.active('plugin', game.modVersion);
  await installPlugin(context, game);
  reporter.finish('plugin', 'done', game.modVersion);
};

/** Another world in the map's place goes into a backup. */
async function placeMap(context: McContext, serverDir: string, levelName: string): Promise<void> {
  if (!(await worldExists(serverDir, levelName))) return copyMapIntoWorld(serverDir, levelName);
  // Must finish before the replacement: if the backup throws, the old world is still in place.
  await backupBeforeSetup(context, serverDir, levelName);
  await replaceWorldWithMap(serverDir, levelName);
}

const stepMap: Step = async (context, reporter, game) => {
  // Such a game has no map step in its progress, so a report under that key would throw.
  if (!game.map) return;
  if (!game.modFileUrl) return reporter.finish('map', 'skipped', NOT_PUBLISHED);
  reporter.active('map');
  const { serverDir, pack, installedMapVersion } = context.store.requireServerConfig(game.id);
  if (!pack?.hasMap || !(await hasPristineMap(serverDir))) {
    throw new CodedError('MAP_MISSING', fillParams(MINECRAFT_FAILURES.mapNotPublished, { game: game.name }));
  }
  const keep = () => reporter.finish('map', 'done', 'Kept your existing world');
  const { levelName } = pack;
  const inUse = await readLevelName(serverDir);
  // Once the game has had its map, the streamer chooses the world.
  const isRecorded = installedMapVersion !== undefined;
  // A recorded version or a marked world in use means that the game has had its map. The world in
  // use must exist too: with level-name=new and no such world, the search goes on with the map's
  // own level.
  if ((isRecorded || (await isMapCopy(serverDir, inUse))) && (await worldExists(serverDir, inUse)))
    return keep();

  // A marked copy needs no placing and is just switched to. Without a mark, an existing "arena"
  // counts as the map by its name, while a world with the default name counts as the map only if a
  // version is recorded, and otherwise goes into a backup.
  if (!(await isMapCopy(serverDir, levelName))) {
    // Copies had no mark at first. Every server makes the usual world, but only the map has a name of its own.
    const isMap = isRecorded || levelName !== DEFAULT_LEVEL;
    if (isMap && (await worldExists(serverDir, levelName))) {
      // The level in use may be another one, so keeping the map's world also means pointing the
      // server at it.
      await setServerProperties(serverDir, { 'level-name': levelName });
      return keep();
    }
    await placeMap(context, serverDir, levelName);
  }
  await playInMap(context, game.id, pack);
  reporter.finish('map', 'done', 'Map installed');
};

const stepVia: Step = async (context, reporter, game) => {
  const { machine, store } = context;
  reporter.active('via');
  const plugins = await resolveViaPlugins(machine, game.serverVersion).catch((error) => {
    // A new Minecraft version isn't listed for a while, and its server works without them.
    if (!isNotFound(error)) throw error;
    reporter.finish('via', 'skipped', errorText(error));
  });
  // Undefined means that the catch above has already finished the step as skipped.
  if (!plugins) return;

  const total = plugins.reduce((sum, { size }) => sum + size, 0);
  const files: NewFile[] = [];
  let done = 0;
  reporter.bytes('via', done, total);
  for (const plugin of plugins) {
    // Adds up across the plugins: with sizes 100 and 50, the first 20 bytes of the second report
    // as 120 of 150.
    const onProgress = (bytes: number) => reporter.bytes('via', done + bytes, total);
    // onProgress stands after the spread, so it replaces the watcher's own, which would start from
    // zero for each plugin. The handling of waits stays.
    const cached = await downloadToCache(machine, plugin, { ...reporter.watcher('via'), onProgress });
    files.push({ rel: `plugins/${plugin.name}`, content: contentOfFile(cached) });
    done += plugin.size;
  }
  const config = store.requireServerConfig(game.id);
  // Comes before the hashes are compared, as an interrupted exchange may have left older files
  // behind.
  await recoverServerFiles(machine, config);
  // Only files that still match their recorded hash may be replaced or removed without further
  // care; one that was changed since drops out of the list.
  const unchanged = await unchangedFiles(config.serverDir, config.viaFiles, config.viaFileHashes);
  await replaceServerFiles(context, game.id, {
    files,
    unchanged,
    removable: unchanged,
    record: (written) => ({ viaFiles: written.map(({ rel }) => rel), viaFileHashes: hashesOf(written) }),
  });
  reporter.finish('via', 'done', plugins.map(({ name }) => name).join(', '));
};

/** Never fails the run: the address can be typed. */
const stepServersDat: Step = async ({ machine, store }, reporter, game) => {
  const finish = async (state: 'done' | 'skipped', detail: string) => {
    // Stored before the step is reported, so a listener that reads the config at that moment finds
    // the new value.
    await store.patchServerConfig(game.id, { isInServerList: state === 'done' });
    reporter.finish('serversDat', state, detail);
  };
  reporter.active('serversDat');
  const folder = await findVanillaFolder(machine);
  if (!folder) return finish('skipped', MINECRAFT_FAILURES.noLauncherFolder);
  // An error while adding the entry ends the step as skipped, with its text as the detail, and the
  // run goes on.
  await ensureServerEntry(folder, {
    name: serverDisplayName(game.name),
    ip: `localhost:${machine.ports.game}`,
  }).then(
    ({ added }) => finish('done', added ? 'Added' : 'Already listed'),
    (error) => finish('skipped', errorText(error)),
  );
};

/**
 * What a setup and a migration both do, in the folder that the game's record names. Each step can be repeated. `moving`
 * is the record of a server that gets a new folder.
 */
export async function runSharedSteps(
  context: McContext,
  reporter: ProgressReporter,
  game: McSetupGame,
  javaChoice: McJavaChoice,
  moving?: StoredServerConfig,
): Promise<void> {
  const { machine } = context;
  // If the version can't be resolved, the run fails here with all its steps still waiting.
  const { javaMinimum, recommendedFlags } = await resolvePaperVersionInfo(machine, game.serverVersion);
  const java = await stepJava(machine, reporter, javaChoice, javaMinimum);
  await stepServerJar(context, reporter, game, { ...java, jvmFlags: recommendedFlags }, moving);
  for (const step of [stepPlugin, stepMap, stepVia, stepServersDat]) await step(context, reporter, game);
}
