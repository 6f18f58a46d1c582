/*
 * Searches for a game's folder in folders registered on the host, then in the paths named by the
 * launcher's settings, then in likely folders on the fixed drives, and returns the first hit. Each
 * candidate path goes through the same check, which needs a marker file on disk and the consent of
 * the caller's guard. The scan adds a stricter guard, because nothing there says who installed the
 * game. Host hints are remembered for a time, and settings results until the settings file
 * changes.
 */
import { readFile, stat } from 'node:fs/promises';
import { join, resolve, win32 } from 'node:path';
import { pathExists } from '#node/paths.ts';
import { cachedFor } from '#shared/async.ts';
import { log } from '../engine-host.ts';
import type { Machine } from '../machine.ts';
import { thisMachine } from '../machine.ts';
import { readRockstarHostHints, rockstarLibraryRoots } from './rockstar-hints.ts';
import { subfolders } from './subfolders.ts';

/**
 * One search may ask for the hints twice, first for install paths and later for drives; the memo
 * spares it the second read.
 */
const HINTS_MEMO_MS = 60_000;
const DEFAULT_MARKER_PATHS = ['GTA5.exe'];

export type AcceptInstallDir = (folder: string) => Promise<boolean>;

export interface RockstarSearch {
  /** Files that prove a game's folder, relative to it. */
  markerPaths?: readonly string[];
  /** Tells the editions of a game apart. */
  acceptInstallDir?: AcceptInstallDir;
}

/**
 * A single shared function, because the settings cache tells guards apart by identity. A new
 * function for each call would miss the cache every time.
 */
const acceptAll: AcceptInstallDir = async () => true;

/**
 * Brings markers to forward slashes without a leading one, so "\Bin\a.exe" becomes "Bin/a.exe".
 * Markers with a drive letter, an empty part or ".." are dropped, since they could not be relative
 * paths that stay inside the game's folder.
 */
const normalizedMarkerPaths = (markerPaths: readonly string[]): string[] =>
  markerPaths
    .map((marker) => marker.replaceAll('\\', '/').replace(/^\/+/, ''))
    .filter((marker) => !/^[a-z]:/i.test(marker) && marker.split('/').every((part) => part && part !== '..'));

/**
 * One existing marker is enough; the list holds alternatives, not requirements.
 */
const hasAnyMarker = async (folder: string, markers: readonly string[]): Promise<boolean> =>
  (await Promise.all(markers.map((marker) => pathExists(join(folder, ...marker.split('/')))))).includes(true);

/**
 * The game's folder to which a path leads: the path may be the marker itself, the game's folder, or the folder above
 * it.
 */
async function installDirForMarkers(
  value: string,
  markers: readonly string[],
  acceptInstallDir: AcceptInstallDir,
): Promise<string | null> {
  // A relative value would be resolved against the process's working directory, and the settings
  // contain plenty of strings that are no paths at all.
  if (!win32.isAbsolute(value)) return null;
  const path = resolve(value);
  // Used for comparison only. The returned folder keeps the spelling of the original path.
  const comparable = path.replaceAll('\\', '/').toLowerCase();
  for (const marker of markers) {
    // The slash in front makes the match start at a whole name, so "MyGTA5.exe" doesn't count as
    // "GTA5.exe".
    if (!comparable.endsWith(`/${marker.toLowerCase()}`) || !(await pathExists(path))) continue;
    // Climbs one level for each part of the marker: from "San
    // Andreas/Gameface/Binaries/SanAndreas.exe" three steps lead back to "San Andreas".
    const folder = resolve(path, ...marker.split('/').map(() => '..'));
    return (await acceptInstallDir(folder)) ? folder : null;
  }
  // Subfolders come before the folder itself, so a game one level down wins if both hold a marker.
  // The guard is asked only about folders that have one.
  for (const folder of [...(await subfolders(path)), path]) {
    if ((await hasAnyMarker(folder, markers)) && (await acceptInstallDir(folder))) return folder;
  }
  return null;
}

/** What the launcher leaves in its games' folders; a Steam copy has it too. */
async function looksRockstarInstalled(folder: string): Promise<boolean> {
  const has = (file: string) => pathExists(join(folder, file));
  const [uninstaller, index, steam] = await Promise.all([
    has('uninstall.exe'),
    has('index.bin'),
    has('steam_api64.dll'),
  ]);
  // Either file of the launcher will do, but Steam's library rules the folder out whatever else is
  // there.
  return (uninstaller || index) && !steam;
}

/**
 * Walks objects and arrays depth first and returns their string values in order, without the keys.
 * No layout of the settings is assumed: {"games":[{"note":"a","exe":"b"}]} gives "a" and "b".
 */
function collectStrings(value: unknown): string[] {
  if (typeof value === 'string') return [value];
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(collectStrings) : [];
}

/**
 * Finds what the Rockstar Games Launcher has installed. It keeps no reliable list, so there are three ways to search.
 */
export function createRockstarFinder(machine: Machine) {
  const memoizedHostHints = cachedFor(HINTS_MEMO_MS, () => readRockstarHostHints(machine), {
    clock: machine.clock,
  });

  // Functions can't be part of a string key, so each guard gets a number on first use. The weak
  // map doesn't keep a guard alive once its caller has dropped it.
  const guardNumbers = new WeakMap<AcceptInstallDir, number>();
  let guards = 0;
  const numberOf = (guard: AcceptInstallDir): number => {
    const number = guardNumbers.get(guard) ?? ++guards;
    guardNumbers.set(guard, number);
    return number;
  };

  // Holds the promise rather than its result, so a second search that starts during the walk waits
  // for it instead of starting another.
  type Detection = { mtimeMs: number; size: number; result: Promise<string | null> };
  const detectionCache = new Map<string, Detection>();

  async function walkSettings(
    settingsPath: string,
    markers: readonly string[],
    acceptInstallDir: AcceptInstallDir,
  ): Promise<string | null> {
    // An unreadable file or broken JSON becomes null, which yields no strings and so no folder.
    const settings = await readFile(settingsPath, 'utf8')
      .then(JSON.parse)
      .catch(() => null);
    for (const value of collectStrings(settings)) {
      const folder = await installDirForMarkers(value, markers, acceptInstallDir);
      if (folder) return folder;
    }
    return null;
  }

  /** The launcher's settings may name many folders, so the result is cached until the file changes. */
  async function findInSettings(
    markers: readonly string[],
    acceptInstallDir: AcceptInstallDir,
  ): Promise<string | null> {
    // The variable is looked up in two spellings because a copied environment object, unlike the
    // system's own, is case-sensitive. Empty values are skipped too.
    const programData = machine.env.ProgramData || machine.env.PROGRAMDATA || 'C:\\ProgramData';
    const settingsPath = join(programData, 'Rockstar Games', 'Launcher', 'settings.json');
    const found = await stat(settingsPath).catch(() => null);
    if (!found) return null;
    const { mtimeMs, size } = found;
    const key = [settingsPath, markers.join('|'), numberOf(acceptInstallDir)].join('\n');
    const known = detectionCache.get(key);
    if (known?.mtimeMs === mtimeMs && known.size === size) {
      // A cached null stands until the file changes. A cached folder is checked again, since the
      // game may have been removed without a change to the settings; if it fails, the file is
      // walked anew.
      const folder = await known.result;
      if (!folder) return null;
      if ((await hasAnyMarker(folder, markers)) && (await acceptInstallDir(folder))) return folder;
    }
    const result = walkSettings(settingsPath, markers, acceptInstallDir);
    detectionCache.set(key, { mtimeMs, size, result });
    return result;
  }

  return {
    async findRockstarGtaInstallPath({
      markerPaths = DEFAULT_MARKER_PATHS,
      acceptInstallDir = acceptAll,
    }: RockstarSearch = {}): Promise<string | null> {
      const markers = normalizedMarkerPaths(markerPaths);
      if (machine.platform !== 'win32' || !markers.length) return null;

      for (const path of (await memoizedHostHints()).installPaths) {
        const folder = await installDirForMarkers(path, markers, acceptInstallDir);
        if (folder) return folder;
      }
      const inSettings = await findInSettings(markers, acceptInstallDir);
      if (inSettings) return inSettings;

      // Only the scan demands the launcher's own files. Registered folders and settings entries
      // are accepted on marker and guard alone.
      const isOurs: AcceptInstallDir = async (folder) =>
        (await looksRockstarInstalled(folder)) && acceptInstallDir(folder);
      const { fixedDrives } = await memoizedHostHints();
      // Only the letter is passed on: "F:\" becomes "F", and the machine decides where that drive
      // lies.
      const driveRoots = fixedDrives.map((drive) => machine.driveRoot(drive.charAt(0)));
      for (const root of rockstarLibraryRoots(driveRoots, machine.env)) {
        const path = await installDirForMarkers(root, markers, isOurs);
        if (!path) continue;
        log('info', 'Rockstar GTA install found by folder scan (not registered with the launcher)', { path });
        return path;
      }
      return null;
    },
  };
}

/**
 * The method doesn't use "this", so it can be taken off its finder. All importers share this
 * finder's caches.
 */
export const { findRockstarGtaInstallPath } = createRockstarFinder(thisMachine);
