/*
 * Finds the games folder on each drive and answers the other questions from that list of roots:
 * where a named game lies, which content folders exist, and whether a path belongs to the Xbox
 * app. Drives are asked in parallel, each under a time limit, and the list is cached for a short
 * time. On platforms other than Windows the list is empty, so every lookup based on it comes back
 * empty, null or false.
 */
import { readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { isBelow, pathExists, samePath } from '#node/paths.ts';
import { cachedFor, singleFlight } from '#shared/async.ts';
import { log } from '../engine-host.ts';
import type { Machine } from '../machine.ts';
import { thisMachine } from '../machine.ts';
import { isSteamLibraryInstall } from './steam-files.ts';
import { normalizeStoreGameName } from './store-name.ts';
import { subfolders } from './subfolders.ts';
import { parseGamingRootBuffer } from './xbox-package.ts';

const ROOTS_TTL_MS = 15_000;
const DEFAULT_ROOT_FOLDER = 'XboxGames';
const DRIVE_LETTERS = [...'CDEFGHIJKLMNOPQRSTUVWXYZ'];
/** An unreachable network drive may take a minute to fail. */
const DRIVE_LIMIT_MS = 2000;

/**
 * Install paths handed out here point to this inner folder, not to the folder that bears the
 * game's name.
 */
const contentOf = (gameFolder: string) => join(gameFolder, 'Content');

async function findXboxGameInstallPathInRoots(
  roots: readonly string[],
  gameName: string,
): Promise<string | null> {
  const wanted = normalizeStoreGameName(gameName);
  // A name made up of signs alone, such as "™", gives an empty key, which would match any folder
  // whose name is reduced to nothing as well.
  if (!wanted) return null;
  for (const root of roots) {
    for (const folder of await subfolders(root)) {
      if (normalizeStoreGameName(basename(folder)) !== wanted) continue;
      // A folder with the right name but no content doesn't end the search; a later root may hold
      // the real install.
      if (await pathExists(contentOf(folder))) return contentOf(folder);
    }
  }
  return null;
}

/** A Steam library kept inside an Xbox games folder counts as Steam. */
const isXboxInstallPathIn = async (roots: readonly string[], path: string): Promise<boolean> =>
  roots.some((root) => samePath(root, path) || isBelow(root, path)) && !(await isSteamLibraryInstall(path));

/** Finds what the Xbox app has installed. Nothing here throws: what can't be read counts as missing. */
export function createXboxFinder(machine: Machine) {
  // One read at a time for each drive: every read that waits for a dead drive blocks one of the few threads for files.
  const gamingRootForDrive = singleFlight(
    async (drive: string): Promise<string | null> => {
      const driveRoot = machine.driveRoot(drive);
      const marker = await readFile(join(driveRoot, '.GamingRoot')).catch(() => null);
      const named = marker && parseGamingRootBuffer(marker);
      // The named folder comes first and the usual one second. "Spiele\Für Xbox" is split into two
      // parts, so that join puts in the platform's own separator.
      const candidates = [...(named ? [named.split(/[\\/]/)] : []), [DEFAULT_ROOT_FOLDER]];
      for (const parts of candidates) {
        const folder = join(driveRoot, ...parts);
        // The marker may name a folder that has since been moved or deleted, so a valid marker
        // alone isn't enough.
        if (await pathExists(folder)) return folder;
      }
      return null;
    },
    (drive) => drive,
  );

  // Answers null when the limit passes first. The read itself isn't stopped: its late answer is
  // ignored, as a promise settles once, and a new request for that drive joins the pending read. A
  // search that ends in time cancels the timer.
  const withinLimit = (search: Promise<string | null>): Promise<string | null> =>
    new Promise((answer) => {
      const cancel = machine.clock.after(DRIVE_LIMIT_MS, () => answer(null));
      void search.then(answer).finally(cancel);
    });

  const listXboxGamingRoots = cachedFor(
    ROOTS_TTL_MS,
    singleFlight(async (): Promise<string[]> => {
      if (machine.platform !== 'win32') return [];
      // All 24 letters are asked at once, so dead drives cost about two seconds together; one
      // after another they could take 48.
      const found = await Promise.all(DRIVE_LETTERS.map((drive) => withinLimit(gamingRootForDrive(drive))));
      const roots: string[] = [];
      for (const root of found) {
        // Compared without case, because Windows paths differing only in case normally mean the
        // same folder. The first spelling stays, in order of drive letters.
        if (root && !roots.some((other) => other.toLowerCase() === root.toLowerCase())) roots.push(root);
      }
      if (roots.length) log('info', 'Xbox gaming roots detected', { roots });
      return roots;
    }),
    { clock: machine.clock },
  );

  return {
    gamingRootForDrive,
    listXboxGamingRoots,

    async findXboxGameInstallPath(gameName: string): Promise<string | null> {
      const path = await findXboxGameInstallPathInRoots(await listXboxGamingRoots(), gameName);
      if (path) log('info', 'Game install auto-detected via Xbox gaming root', { gameName, path });
      return path;
    },

    /** The content folder of every game, for games that are recognised by their files only. */
    async listXboxGameContentDirs(): Promise<string[]> {
      const folders = await Promise.all((await listXboxGamingRoots()).map(subfolders));
      const contents = folders.flat().map(contentOf);
      const exist = await Promise.all(contents.map(pathExists));
      // The checks ran in parallel but kept their positions, so the index ties each result to its
      // path.
      return contents.filter((_, index) => exist[index]);
    },

    // A root itself counts as well as anything below it, unless a Steam manifest claims the path.
    isXboxInstallPath: async (path: string): Promise<boolean> =>
      isXboxInstallPathIn(await listXboxGamingRoots(), path),
  };
}

/**
 * None of these uses "this", so they work apart from their finder, and they share its cached
 * roots.
 */
export const { findXboxGameInstallPath, listXboxGameContentDirs, isXboxInstallPath } =
  createXboxFinder(thisMachine);
