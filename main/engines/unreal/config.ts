/*
 * Works out which settings hold for one copy of a game. copyIn reads the catalogue's base
 * settings, asks the store finders whose folder it is, and lays that store's overlay over the
 * base. Without a store, or without an overlay for it, the base comes back as it is.
 */
import { storeOverlay } from '#shared/engine-config/stores.ts';
import type { UnrealEngineConfig } from '#shared/engine-config/unreal.ts';
import { parseUnrealEngineConfig } from '#shared/engine-config/unreal.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { findEpicAppByInstallPath } from '../../mods/find/epic.ts';
import { isXboxInstallPath } from '../../mods/find/xbox.ts';

export type UnrealStore = 'xbox' | 'epic';

export function cfgOf({ id, engineConfig }: CatalogGame): UnrealEngineConfig {
  const config = parseUnrealEngineConfig(engineConfig);
  if (config) return config;
  throw new Error(`Game ${id} has no valid 'unreal' engine_config`);
}

/** The build of a store may keep its program elsewhere, and need other settings. */
export function mergeStoreOverlay(
  base: UnrealEngineConfig,
  game: CatalogGame,
  store: UnrealStore,
): UnrealEngineConfig {
  const overlay = storeOverlay(game, store);
  if (!overlay) return base;
  // A field that the overlay leaves undefined keeps the base's path or program name. antiCheat has
  // no such fallback: the overlay's value replaces the base's even when it is null.
  const { binariesPath = base.binariesPath, exeName = base.exeName, ue4ssSettingsPatch, antiCheat } = overlay;
  const { ue4ss } = base;
  // Merged key by key, and the overlay is spread last, so its value wins where both set the same
  // key.
  const settingsPatch = { ...ue4ss.settingsPatch, ...ue4ssSettingsPatch };
  return {
    ...base,
    binariesPath,
    exeName,
    antiCheat,
    ue4ss: ue4ssSettingsPatch ? { ...ue4ss, settingsPatch } : ue4ss,
  };
}

export interface StoreFinders {
  isXboxInstallPath: (path: string) => Promise<boolean>;
  findEpicAppByInstallPath: typeof findEpicAppByInstallPath;
}
export const STORE_FINDERS: StoreFinders = { isXboxInstallPath, findEpicAppByInstallPath };

/** Null for a Steam copy, and for folders that no store claims. */
async function activeStoreFor(find: StoreFinders, folder: string): Promise<UnrealStore | null> {
  // Xbox is asked first; the Epic lookup runs only when the answer is no.
  if (await find.isXboxInstallPath(folder)) return 'xbox';
  return (await find.findEpicAppByInstallPath(folder)) ? 'epic' : null;
}

/** One copy of a game on this machine. */
export interface UnrealCopy {
  folder: string;
  store: UnrealStore | null;
  /** Of this copy's build. */
  config: UnrealEngineConfig;
}

export async function copyIn(find: StoreFinders, folder: string, game: CatalogGame): Promise<UnrealCopy> {
  // Read before the finders are asked, so a game with an invalid config throws without any store
  // lookup.
  const base = cfgOf(game);
  const store = await activeStoreFor(find, folder);
  return { folder, store, config: store ? mergeStoreOverlay(base, game, store) : base };
}
