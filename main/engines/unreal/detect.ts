/*
 * Collects candidate folders from the Steam, Epic and Xbox finders, merges duplicates, and keeps
 * those where the game's program exists under the path that the store's settings give. Each hit
 * also reports whether UE4SS and the mod are present. The finders are passed in, so detection can
 * run without real stores.
 */
import { pathExists } from '#node/paths.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { DetectedInstall, InstallSource } from '#shared/games/game-setup.ts';
import { findEpicGameInstallPath } from '../../mods/find/epic.ts';
import { findSteamGameInstallPath, listSteamCommonGameDirs } from '../../mods/find/steam.ts';
import { listXboxGameContentDirs } from '../../mods/find/xbox.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { cfgOf, mergeStoreOverlay } from './config.ts';
import { hasMod } from './mod-files.ts';
import { hasUe4ss, programOf } from './ue4ss-files.ts';

export interface UnrealFinders {
  findSteamGameInstallPath: (steamAppId: string) => Promise<string | null>;
  listSteamCommonGameDirs: () => Promise<string[]>;
  findEpicGameInstallPath: (gameName: string) => Promise<string | null>;
  listXboxGameContentDirs: () => Promise<string[]>;
}
export const UNREAL_FINDERS: UnrealFinders = {
  findSteamGameInstallPath,
  listSteamCommonGameDirs,
  findEpicGameInstallPath,
  listXboxGameContentDirs,
};

/**
 * The keys are also the sources that detection can report, which is why Source is derived from
 * them.
 */
const LABELS = { steam: 'Steam', epic: 'Epic Games', xbox: 'Xbox' };
type Source = keyof typeof LABELS & InstallSource;

/** Finds the game by its program, in the folders of every store. */
export async function detectInstalls(find: UnrealFinders, game: CatalogGame): Promise<DetectedInstall[]> {
  const base = cfgOf(game);
  // The lookups run side by side, and one that rejects makes the whole detection reject.
  const [steam, steamFolders, epic, xboxFolders] = await Promise.all([
    game.steamAppId ? find.findSteamGameInstallPath(game.steamAppId) : null,
    find.listSteamCommonGameDirs(),
    find.findEpicGameInstallPath(game.name),
    find.listXboxGameContentDirs(),
  ]);
  const candidates = new Map<string, { path: string; source: Source }>();
  const add = (source: Source, ...paths: (string | null)[]) => {
    for (const path of paths) {
      // Paths that differ only in case count as one folder: after "D:\Games\Harbor", a later
      // "d:\games\harbor" is dropped and the first spelling stays.
      const key = path?.toLowerCase();
      if (path && key && !candidates.has(key)) candidates.set(key, { path, source });
    }
  };
  // The order decides the label. A folder that both Steam and Epic name stays a Steam one, and is
  // then checked with the base settings.
  add('steam', steam, ...steamFolders);
  add('epic', epic);
  add('xbox', ...xboxFolders);

  const installs = await Promise.all(
    [...candidates.values()].map(async ({ path, source }): Promise<DetectedInstall[]> => {
      const config = source === 'steam' ? base : mergeStoreOverlay(base, game, source);
      // The listed folders can belong to other games, and this check drops them. It needs the
      // merged settings, since a store's build may keep its program under another path.
      if (!(await pathExists(placeOf(path, programOf(config))))) return [];
      const [loader, mod] = await Promise.all([hasUe4ss(path, config), hasMod(path, config)]);
      const details = [`UE4SS ${loader ? 'installed' : 'missing'}`, mod ? 'mod installed' : 'no mod'];
      return [{ gameId: game.id, path, label: LABELS[source], source, details }];
    }),
  );
  return installs.flat();
}
