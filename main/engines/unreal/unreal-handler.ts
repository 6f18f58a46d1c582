/*
 * Puts the Unreal parts together into the handler that the application calls for these games.
 * Calls that take a folder first resolve it to a copy, meaning the folder with the config for its
 * store, and pass that on to the module doing the work. Launching gets the finders and the folder
 * directly, and validation tries the possible builds instead. The steps that add or repair files
 * also check for an anti-cheat conflict before resolving the copy.
 */
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { EngineHandler, InstallInspection } from '../../mods/engine-handler.ts';
import { assertNoStoreAntiCheatConflict } from '../../mods/install/store-copies.ts';
import { getFootprint, getRuntimeOwner, runtimeFootprintOwner } from '../../mods/ledger/ledgers.ts';
import { isUnfinished, trackedFilesMatch } from '../loader/loader.ts';
import { missingProgram } from '../missing-program.ts';
import { openFolder } from '../open-folder.ts';
import type { UnrealCopy } from './config.ts';
import { cfgOf, copyIn, mergeStoreOverlay, STORE_FINDERS } from './config.ts';
import { deepClean } from './deep-clean.ts';
import { detectInstalls, UNREAL_FINDERS } from './detect.ts';
import { installMod, uninstall } from './install.ts';
import { launch } from './launch.ts';
import { hasMod, installedModVersion } from './mod-files.ts';
import { ensureRuntime, fetchRuntimeLatest } from './runtime.ts';
import { hasUe4ss, programOf, UE4SS_RUNTIME, ue4ssLoader } from './ue4ss-files.ts';

async function inspect({ folder, config }: UnrealCopy): Promise<InstallInspection> {
  // The owner record may be missing. The loader then counts as not ours, with no known release,
  // even if its files are present.
  const owner = getRuntimeOwner(folder, UE4SS_RUNTIME);
  const { mainFiles } = await ue4ssLoader(folder, config);
  const footprint = getFootprint(folder, runtimeFootprintOwner(UE4SS_RUNTIME));
  return {
    installed: await hasMod(folder, config),
    installedVersion: await installedModVersion(folder, config),
    runtimePresent: await hasUe4ss(folder, config),
    runtimeManagedByUs: owner?.managedByUs ?? false,
    runtimeReleaseId: owner?.releaseId ?? null,
    runtimeNeedsRepair: isUnfinished(owner) && !(await trackedFilesMatch(folder, mainFiles, footprint)),
  };
}

/** A copy may come from any store, and the folder alone doesn't show which one. */
function validateInstallPath(folder: string, game: CatalogGame): string | null {
  const base = cfgOf(game);
  // The default build and both store builds are tried, as an overlay can move the program:
  // Harbor/Binaries/Win64 by default, for example, but Harbor/Binaries/Epic for Epic.
  const builds = [base, mergeStoreOverlay(base, game, 'xbox'), mergeStoreOverlay(base, game, 'epic')];
  return missingProgram(folder, builds.map(programOf));
}

/** Unreal games are modded through UE4SS, which runs the mod's Lua scripts. */
export function createUnrealHandler(find = { ...UNREAL_FINDERS, ...STORE_FINDERS }): EngineHandler {
  const copyOf = (folder: string, game: CatalogGame) => copyIn(find, folder, game);
  // The check comes first and is awaited, so a conflict rejects the call before any file is
  // touched.
  const moddableCopy = async (folder: string, game: CatalogGame) => {
    await assertNoStoreAntiCheatConflict(folder, game, find);
    return copyOf(folder, game);
  };
  return {
    // The same id for every Unreal game, and the one under which the ledger keeps the loader's
    // owner.
    sharedRuntimeFor: () => UE4SS_RUNTIME,
    detect: (game) => detectInstalls(find, game),
    validateInstallPath,
    // Inspecting skips the anti-cheat check, so the state of a copy with a conflict can still be
    // shown.
    inspect: async (folder, game) => inspect(await copyOf(folder, game)),
    ensureRuntime: async (folder, game, signal) =>
      ensureRuntime(await moddableCopy(folder, game), game, signal),
    installMod: async (folder, game, signal) => installMod(await moddableCopy(folder, game), game, signal),
    // Uninstalling skips it as well, so a mod can be removed from a copy that may no longer be
    // modded.
    uninstall: async (folder, game, signal) => uninstall(await copyOf(folder, game), game, signal),
    deepClean: async (folder, game, signal) => deepClean(await moddableCopy(folder, game), game, signal),
    launch: (folder, game) => launch(find, folder, game),
    openFolder,
    fetchRuntimeLatest,
  };
}

/**
 * The handler with the real finders, made once when the module loads.
 */
export const unrealHandler = createUnrealHandler();
