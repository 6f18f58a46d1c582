/*
 * Locates the Steam client, derives its libraries and looks for games in them. The client's folder
 * comes from the registry on Windows, or else from the usual places for the platform. Its library
 * list, extended by folders added by hand, feeds both the lookup of one game by its manifest and
 * the listing of all game folders. The client's folder and the listing are cached, while a lookup
 * by id reads the manifests afresh.
 */
import { join } from 'node:path';
import { pathExists, samePath } from '#node/paths.ts';
import { cachedFor, singleFlight } from '#shared/async.ts';
import { errorText } from '#shared/result.ts';
import { log } from '../engine-host.ts';
import type { Machine } from '../machine.ts';
import { thisMachine } from '../machine.ts';
import { queryRegistryValue } from './registry-value.ts';
import { parseAppManifestAcf, parseLibraryFoldersVdf } from './steam-files.ts';
import { subfolders } from './subfolders.ts';

const STEAM_DIR_NULL_RETRY_MS = 60_000;
const COMMON_DIRS_TTL_MS = 15_000;

/**
 * Tried in this order, and the first folder that exists wins. The two keys use different value
 * names; "next" is merely wording for the log.
 */
const REGISTRY = [
  {
    hive: 'HKLM',
    key: 'HKLM\\SOFTWARE\\WOW6432Node\\Valve\\Steam',
    value: 'InstallPath',
    next: 'trying HKCU',
  },
  {
    hive: 'HKCU',
    key: 'HKCU\\Software\\Valve\\Steam',
    value: 'SteamPath',
    next: 'trying hardcoded fallback paths',
  },
];

/** Finds where the Steam client keeps its games. Nothing here throws: what can't be read counts as missing. */
export function createSteamFinder(machine: Machine) {
  // The order of the folders is the order of the search. The log texts travel with them, so the
  // search itself needs no cases for platforms.
  const usualPlaces = (): { folders: string[]; found: string; missing: string } => {
    const { platform, home } = machine;
    if (platform === 'win32') {
      return {
        folders: ['C:\\Program Files (x86)\\Steam', 'C:\\Program Files\\Steam', join(home, 'Steam')],
        found: 'Steam install dir detected via hardcoded fallback path',
        missing: 'Steam installation not found on any checked path (registry + hardcoded fallbacks)',
      };
    }
    if (platform === 'darwin') {
      return {
        folders: [join(home, 'Library', 'Application Support', 'Steam')],
        found: 'Steam install dir detected on macOS',
        missing: 'Steam installation not found on macOS expected path',
      };
    }
    return {
      folders: [join(home, '.steam', 'steam'), join(home, '.local', 'share', 'Steam')],
      found: 'Steam install dir detected on Linux',
      missing: 'Steam installation not found on Linux expected paths',
    };
  };

  async function registeredDir(): Promise<string | null> {
    // A missing value, a vanished folder and a failed query all lead to the next key. A failure at
    // the first key must not hide an answer at the second.
    for (const { hive, key, value, next } of REGISTRY) {
      try {
        const path = await queryRegistryValue(machine.run, key, value);
        // An uninstalled or moved client leaves its old folder in the registry.
        if (!path || !(await pathExists(path))) continue;
        log('info', `Steam install dir detected via ${hive} registry`, { path });
        return path;
      } catch (error) {
        log('warn', `Steam ${hive} registry lookup failed, ${next}`, { error: errorText(error) });
      }
    }
    return null;
  }

  // Callers that arrive while a search is running share its result, so the registry isn't queried
  // twice and the outcome is logged once.
  const search = singleFlight(async (): Promise<string | null> => {
    const registered = machine.platform === 'win32' ? await registeredDir() : null;
    if (registered) return registered;
    const { folders, found, missing } = usualPlaces();
    for (const path of folders) {
      // These paths are guesses, so the folder must contain "steamapps". A path from the registry
      // need only exist.
      if (!(await pathExists(join(path, 'steamapps')))) continue;
      log('info', found, { path });
      return path;
    }
    log('warn', missing);
    return null;
  });

  let known: string | null = null;
  // Minus infinity makes the first difference infinite, so the first call searches whatever the
  // clock reads. Zero would suppress it on a clock that starts near zero.
  let missingSince = Number.NEGATIVE_INFINITY;
  /** The folder is cached once found; until then it is searched for once a minute at most. */
  async function findSteamInstallDir(): Promise<string | null> {
    // After a miss at 0, a call at 59,999 gets null without a search and one at 60,000 searches
    // again. A folder once found is kept for the finder's lifetime and not checked again.
    if (known || machine.clock.now() - missingSince < STEAM_DIR_NULL_RETRY_MS) return known;
    known = await search();
    // Stamped after the search, so a slow search doesn't use up part of the minute.
    if (!known) missingSince = machine.clock.now();
    return known;
  }

  // The result has at least one entry: without a readable list, the client's own folder is still
  // searched.
  async function listLibraryPaths(steamDir: string): Promise<string[]> {
    const vdfPath = join(steamDir, 'steamapps', 'libraryfolders.vdf');
    const libraries = await parseLibraryFoldersVdf(vdfPath).catch((): string[] => {
      log('warn', 'libraryfolders.vdf not found', { path: vdfPath });
      return [];
    });
    if (!libraries.length) log('warn', 'No Steam library folders found in libraryfolders.vdf');
    // The user's registry key spells the folder in lower case and with slashes.
    return libraries.some((library) => samePath(library, steamDir)) ? libraries : [steamDir, ...libraries];
  }

  // Belongs to this one finder, and is read on every lookup, so a folder added later counts from
  // the next one. The cached listing of game folders may lag behind by its time to live.
  const addedLibraries: string[] = [];
  /** A library that Steam doesn't know of, searched after its own. */
  const addSteamLibrary = (folder: string): void => void addedLibraries.push(folder);

  async function allLibraries(): Promise<string[]> {
    const steamDir = await findSteamInstallDir();
    // Added libraries are searched even on a machine where no client was found.
    return [...(steamDir ? await listLibraryPaths(steamDir) : []), ...addedLibraries];
  }

  async function findSteamGameInstallPath(steamAppId: string): Promise<string | null> {
    const libraries = await allLibraries();
    // Empty means that there is no client and that nothing was added, because a known client
    // contributes at least its own folder.
    if (!libraries.length) {
      log('warn', 'Cannot find game install: Steam directory not found', { steamAppId });
      return null;
    }
    // Taken one by one in list order. If two libraries hold the game, the earlier one is returned.
    for (const library of libraries) {
      const steamapps = join(library, 'steamapps');
      const folder = await parseAppManifestAcf(join(steamapps, `appmanifest_${steamAppId}.acf`));
      const path = folder && join(steamapps, 'common', folder);
      // A manifest can outlive its folder when a game has been moved, so a missing folder sends
      // the search to the next library.
      if (!path || !(await pathExists(path))) continue;
      log('info', 'Game install auto-detected via Steam library', { steamAppId, path, library });
      return path;
    }
    log('info', 'Game not found in any Steam library folder', { steamAppId, libraries: libraries.length });
    return null;
  }

  /** Every game folder of every library, for games that are recognised by their files only. */
  const listSteamCommonGameDirs = cachedFor(
    COMMON_DIRS_TTL_MS,
    singleFlight(async (): Promise<string[]> => {
      const libraries = await allLibraries();
      // The libraries are read side by side, yet the results keep the order of the list. A library
      // that can't be read adds nothing.
      const folders = await Promise.all(
        libraries.map((library) => subfolders(join(library, 'steamapps', 'common'))),
      );
      // The same library may be both in Steam's list and added by hand; identical paths are
      // reported once.
      return [...new Set(folders.flat())];
    }),
    { clock: machine.clock },
  );

  return {
    addSteamLibrary,
    findSteamInstallDir,
    listLibraryPaths,
    findSteamGameInstallPath,
    listSteamCommonGameDirs,
  };
}

/**
 * These share one finder, so a library added through the first is seen by the lookups beside it. A
 * separately created finder wouldn't know of it.
 */
export const { addSteamLibrary, findSteamInstallDir, findSteamGameInstallPath, listSteamCommonGameDirs } =
  createSteamFinder(thisMachine);
