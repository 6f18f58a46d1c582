/*
 * Finds the copies of a Unity game that Steam, Epic and Xbox know of, and describes each for the
 * setup screen. A store's path is first checked for existence, then moved to the folder that
 * really holds the game, and only then examined for a mod and its loader. A store without a usable
 * copy adds nothing to the list.
 */
import { readdirSync } from 'node:fs';
import { readdir } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { DetectedInstall } from '#shared/games/game-setup.ts';
import { subfolders } from '../../mods/find/subfolders.ts';
import { xboxStoreOverlay } from '../../mods/install/store-copies.ts';
import { hasBepInEx, hasMod, nativeUnityConfig } from './loader.ts';

export interface UnityFinders {
  findSteamGameInstallPath: (steamAppId: string) => Promise<string | null>;
  findEpicGameInstallPath: (gameName: string) => Promise<string | null>;
  findXboxGameInstallPath: (gameName: string) => Promise<string | null>;
}

const isProgram = (name: string): boolean => /\.exe$/i.test(name);

/**
 * Looks at the folder itself, not below it. One that is missing or can't be read counts as having
 * no program.
 */
export function hasProgram(folder: string): boolean {
  try {
    return readdirSync(folder).some(isProgram);
  } catch {
    return false;
  }
}

/** The player's program stands beside a data folder of the same name. */
async function isUnityGameRoot(folder: string): Promise<boolean> {
  const names = await readdir(folder).catch((): string[] => []);
  // Game.exe needs a Game_Data beside it. The last four characters are the extension, and the rest
  // has to match in case too.
  return names.some((name) => isProgram(name) && names.includes(`${name.slice(0, -4)}_Data`));
}

/** Some stores put the game one folder deeper. */
export async function normalizeUnityInstallRoot(folder: string, { name }: CatalogGame): Promise<string> {
  if (await isUnityGameRoot(folder)) return folder;
  const children = await subfolders(folder);
  const areRoots = await Promise.all(children.map(isUnityGameRoot));
  const roots = children.filter((_, index) => areRoots[index]);
  // A single game folder is taken whatever its name. Among several, only the one named like the
  // game will do, and without it the folder stays as given.
  if (roots.length === 1) return roots[0] as string;
  const named = roots.filter((root) => root.toLowerCase() === join(folder, name).toLowerCase());
  return named.length === 1 ? (named[0] as string) : folder;
}

export async function detectUnityInstalls(find: UnityFinders, game: CatalogGame): Promise<DetectedInstall[]> {
  // The searches run side by side. Steam's needs an app id, so it is skipped for a game without
  // one.
  const [steam, epic, xbox] = await Promise.all([
    game.steamAppId ? find.findSteamGameInstallPath(game.steamAppId) : null,
    find.findEpicGameInstallPath(game.name),
    find.findXboxGameInstallPath(xboxStoreOverlay(game)?.folderName ?? game.name),
  ]);
  // When Steam and Epic report the same folder, it is listed once, as Steam's.
  const copies = [
    { found: steam, label: 'Steam', source: 'steam' as const },
    {
      found: steam && epic && resolve(steam) === resolve(epic) ? null : epic,
      label: 'Epic Games',
      source: 'epic' as const,
    },
    { found: xbox, label: 'Xbox', source: 'xbox' as const },
  ];
  const installs = await Promise.all(
    copies.map(async ({ found, label, source }) => {
      if (!found || !(await pathExists(found))) return [];
      const path = await normalizeUnityInstallRoot(found, game);
      // Steam's record is there before the game is, when a removed game's mod may still lie in the folder.
      if (source === 'steam' && ![path, ...(await subfolders(path))].some(hasProgram)) return [];
      // An array of one, where the exits above return an empty one, so that flattening leaves just
      // the copies found.
      return [{ gameId: game.id, path, label, source, details: await describe(path, game) }];
    }),
  );
  return installs.flat();
}

async function describe(path: string, game: CatalogGame): Promise<string[]> {
  const mod = (await hasMod(path, game)) ? 'mod installed' : 'no mod';
  // A game with a native loader doesn't use BepInEx, so its absence isn't reported.
  if (nativeUnityConfig(game)) return ['Native mod loader', mod];
  return [(await hasBepInEx(path)) ? 'BepInEx installed' : 'BepInEx missing', mod];
}
