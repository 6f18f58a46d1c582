import { GAME_FAILURES, LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fillParams } from '#shared/text-key.ts';
import type { EngineHandler, ModInstallResult } from '../../mods/engine-handler.ts';
import { getEngineHost } from '../../mods/engine-host.ts';
import { findSteamGameInstallPath } from '../../mods/find/steam.ts';
import { runFootprintedInstall } from '../../mods/install/footprinted-install.ts';
import { recoverFolder } from '../../mods/install/recover-folder.ts';
import { uninstallFootprint } from '../../mods/install/uninstall-footprint.ts';
import { ensureUserWritableInstallPath } from '../../mods/install/write-access.ts';
import { missingProgram } from '../missing-program.ts';
import { openFolder } from '../open-folder.ts';
import { recoverFromConflicts } from '../recover-conflicts.ts';
import { steamLaunchUrl } from '../steam-address.ts';
import { cfgOf, detectConflicts, modFilesPresent, NO_CONFIG, PROXY_DLL, requireCfg } from './mod-files.ts';

function validateInstallPath(folder: string, game: CatalogGame): string | null {
  const config = cfgOf(game);
  if (!config) return NO_CONFIG;
  return missingProgram(folder, [config.exeName]);
}

async function installMod(folder: string, game: CatalogGame, signal: AbortSignal): Promise<ModInstallResult> {
  const { modFiles } = requireCfg(game);
  const refusal = validateInstallPath(folder, game);
  if (refusal) throw new Error(refusal);
  await ensureUserWritableInstallPath(folder);
  if (!game.modFileUrl) throw new Error(fillParams(GAME_FAILURES.noModFile, { game: game.id }));
  // A killed install may have left our own proxy, without a record in the ledgers.
  await recoverFolder(folder);
  if ((await detectConflicts(folder, game.id, { modFiles })).length) {
    throw new Error(fillParams(LOADER_FAILURES.foreignFile, { file: PROXY_DLL }));
  }
  const ownNames = modFiles.map((name) => name.toLowerCase()).filter((name) => name !== PROXY_DLL);
  return runFootprintedInstall({
    installPath: folder,
    game,
    archive: { allowedFiles: modFiles, label: game.name },
    isExclusive: (rel) => ownNames.includes(rel.toLowerCase()),
    signal,
  });
}

/** The mod is a few files beside the game, one of them a proxy for a Windows library. */
export const createInsomniacHandler = (find = { findSteamGameInstallPath }): EngineHandler => ({
  validateInstallPath,

  async detect(game) {
    const config = cfgOf(game);
    const path = config && (await find.findSteamGameInstallPath(config.steamAppId));
    if (!path || validateInstallPath(path, game)) return [];
    const mod = (await modFilesPresent(path, config)) ? 'mod installed' : 'no mod';
    return [{ gameId: game.id, path, label: 'Steam', source: 'steam', details: [mod] }];
  },

  async inspect(folder, game) {
    const config = cfgOf(game);
    const state = { runtimePresent: true, runtimeManagedByUs: false };
    if (!config) return { installed: false, ...state, conflicts: [] };
    return {
      installed: await modFilesPresent(folder, config),
      ...state,
      runtimeReleaseId: null,
      runtimeBaselineRequired: false,
      runtimeNeedsRepair: false,
      conflicts: await detectConflicts(folder, game.id, config),
    };
  },

  async recoverConflicts(folder, game, signal) {
    const config = requireCfg(game);
    await ensureUserWritableInstallPath(folder);
    await recoverFolder(folder);
    const conflicts = await detectConflicts(folder, game.id, config);
    return recoverFromConflicts({ folder, gameId: game.id, conflicts, signal });
  },

  installMod,

  async uninstall(folder, game, signal) {
    await ensureUserWritableInstallPath(folder);
    return uninstallFootprint({
      installPath: folder,
      gameId: game.id,
      isPresent: () => modFilesPresent(folder, cfgOf(game) ?? { modFiles: [PROXY_DLL] }),
      signal,
    });
  },

  async launch(_, game) {
    await getEngineHost().openExternal(steamLaunchUrl(requireCfg(game).steamAppId));
    return { success: true };
  },

  openFolder,
});

export const insomniacHandler = createInsomniacHandler();
