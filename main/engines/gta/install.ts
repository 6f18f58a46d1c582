import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import { GAME_FAILURES, LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { ModInstallResult } from '../../mods/engine-handler.ts';
import { getEngineHost, log } from '../../mods/engine-host.ts';
import { runFootprintedInstall } from '../../mods/install/footprinted-install.ts';
import { hasForeignPlugin, otherModsIn } from '../../mods/install/other-mods.ts';
import { getFootprint, getRuntimeOwner } from '../../mods/ledger/ledgers.ts';
import type { Loader } from '../loader/loader.ts';
import { isLoaderUnchanged } from '../loader/loader.ts';
import { removeLoader, uninstallWithLoaders } from '../loader/remove-loader.ts';
import { chaosModLoader } from './chaos-mod.ts';
import {
  editionOf,
  isSanAndreasConfig,
  isSanAndreasFamilyConfig,
  isSanAndreasNativeConfig,
} from './config.ts';
import { foreignProxyDll } from './conflicts.ts';
import { hasModAsync, markerFiles } from './files.ts';
import { chaosModHookBlacklistApplies, releaseChaosModHookBlacklist } from './hook-blacklist.ts';
import { listPlugins } from './plugins.ts';
import { sharedRuntimeFor } from './runtime.ts';
import { CLEO_REDUX_RUNTIME, cleoReduxLoader } from './san-andreas-runtime.ts';
import { keepUpdatedScriptHook, scriptHookLoader } from './script-hook.ts';

/** Mods under development are downloaded from their developer's machine. */
function withDevelopmentSource(game: CatalogGame): CatalogGame {
  const base = getEngineHost().isDev && process.env.KVR_DEV_MOD_BASE_URL;
  if (!base || !game.modSlug) return game;
  return { ...game, modFileUrl: `${base.replace(/\/$/, '')}/${encodeURIComponent(game.modSlug)}.zip` };
}

export async function installMod(
  folder: string,
  catalogGame: CatalogGame,
  config: GtaEngineConfig,
  signal: AbortSignal,
): Promise<ModInstallResult> {
  const game = withDevelopmentSource(catalogGame);
  if (!game.modFileUrl) throw new Error(fillParams(GAME_FAILURES.noModFile, { game: game.id }));
  if (isSanAndreasNativeConfig(config) && (await foreignProxyDll(folder, game.id, config))) {
    throw new Error(fillParams(LOADER_FAILURES.foreignFile, { file: config.proxyDll }));
  }
  const proxy = isSanAndreasNativeConfig(config) ? config.proxyDll.toLowerCase() : null;
  const own = markerFiles(config).map((rel) => rel.toLowerCase());
  return runFootprintedInstall({
    installPath: folder,
    game,
    runtime: sharedRuntimeFor(config) ?? undefined,
    archive: isSanAndreasFamilyConfig(config) ? { allowedFiles: config.modFiles, label: 'GTA' } : {},
    isExclusive: (rel) => own.includes(rel.toLowerCase()) && rel.toLowerCase() !== proxy,
    signal,
  });
}

/** No longer installed, but older versions of the application did. */
const SHVDN_RUNTIME = 'shvdn';
const retiredLoader = (installPath: string): Loader => ({
  installPath,
  runtime: SHVDN_RUNTIME,
  mainFiles: ['ScriptHookVDotNet3.dll'],
});

/**
 * Removes the loaders that no other mod needs. One that somebody has replaced since is kept; where ours had updated one
 * of the streamer's, theirs is restored, unless it is a ScriptHookV.
 */
async function removeLoaders(
  folder: string,
  game: CatalogGame,
  config: GtaEngineConfig,
  signal: AbortSignal,
): Promise<RemovalResult> {
  const result: RemovalResult = { removed: [], failed: [] };
  const remove = async (loader: Loader) => {
    const { removed, failed } = await removeLoader(loader, signal);
    result.removed.push(...removed);
    result.failed.push(...failed);
  };
  const others = otherModsIn(folder, game.id);
  const isNeededByTheirs = hasForeignPlugin(folder, await listPlugins(folder, config));
  if (isSanAndreasNativeConfig(config)) return result;
  if (isSanAndreasConfig(config)) {
    const isNeeded = others.some((id) => getFootprint(folder, id)?.runtime === CLEO_REDUX_RUNTIME);
    const isOurs = getRuntimeOwner(folder, CLEO_REDUX_RUNTIME)?.managedByUs;
    if (isOurs && !isNeeded && !isNeededByTheirs) await remove(cleoReduxLoader(folder, config));
    return result;
  }
  if (others.length) return result;
  const scriptHook = scriptHookLoader(folder, editionOf(config));
  for (const loader of [scriptHook, chaosModLoader(folder), retiredLoader(folder)]) {
    const owner = getRuntimeOwner(folder, loader.runtime);
    const stays = loader === scriptHook && owner?.managedByUs && isNeededByTheirs;
    if (!owner || stays || !(await isLoaderUnchanged(loader))) continue;
    if (loader === scriptHook) keepUpdatedScriptHook(folder);
    await remove(loader);
  }
  if (chaosModHookBlacklistApplies(config)) {
    await releaseChaosModHookBlacklist(folder).catch((error) => {
      log('warn', 'ChaosMod V: could not tidy the hook blacklist', {
        gameId: game.id,
        error: errorText(error),
      });
    });
  }
  return result;
}

export const uninstall = (
  folder: string,
  game: CatalogGame,
  config: GtaEngineConfig,
  signal: AbortSignal,
): Promise<RemovalResult> =>
  uninstallWithLoaders(
    { installPath: folder, gameId: game.id, isPresent: () => hasModAsync(folder, config), signal },
    () => removeLoaders(folder, game, config, signal),
  );
