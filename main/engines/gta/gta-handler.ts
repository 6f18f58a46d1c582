import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { EngineHandler, InstallInspection } from '../../mods/engine-handler.ts';
import { recoverFolder } from '../../mods/install/recover-folder.ts';
import { assertNoStoreAntiCheatConflict } from '../../mods/install/store-copies.ts';
import { ensureUserWritableInstallPath } from '../../mods/install/write-access.ts';
import { getRuntimeOwner } from '../../mods/ledger/ledgers.ts';
import { missingProgram } from '../missing-program.ts';
import { openFolder } from '../open-folder.ts';
import { inspectChaosMod } from './chaos-mod.ts';
import {
  cfgOf,
  chaosModPin,
  editionOf,
  isSanAndreasConfig,
  isSanAndreasFamilyConfig,
  isSanAndreasNativeConfig,
  sanAndreasProgram,
} from './config.ts';
import { detectConflicts, detectGtaConflicts, recoverConflicts } from './conflicts.ts';
import { detectInstalls, GTA_FINDERS } from './detect.ts';
import { gtaVEditionOfInstallPath, wrongEditionMessage } from './editions.ts';
import { hasModAsync } from './files.ts';
import { installMod, uninstall } from './install.ts';
import { launch } from './launch.ts';
import { installRuntime, latestRuntime, sharedRuntimeFor } from './runtime.ts';
import { inspectSanAndreasRuntime } from './san-andreas-runtime.ts';
import type { GtaRuntimeState } from './script-hook.ts';
import { inspectGtaRuntime } from './script-hook.ts';

const NO_RUNTIME: GtaRuntimeState = {
  present: true,
  baselineRequired: false,
  needsRepair: false,
  releaseId: null,
};

/** ChaosMod V counts as part of the loader where the game's mod needs it. */
async function inspectRuntime(folder: string, config: GtaEngineConfig) {
  if (isSanAndreasConfig(config))
    return { ...(await inspectSanAndreasRuntime(folder, config)), conflicts: [] };
  if (isSanAndreasFamilyConfig(config)) return null;
  const pin = chaosModPin(config);
  const [runtime, chaosMod] = await Promise.all([
    inspectGtaRuntime(folder, editionOf(config)),
    inspectChaosMod(folder, pin),
  ]);
  const isComplete = !pin || chaosMod.compatible;
  return {
    ...runtime,
    present: runtime.present && isComplete,
    needsRepair: runtime.needsRepair || (runtime.present && !isComplete),
    conflicts: await detectGtaConflicts(folder, config, chaosMod),
  };
}

async function inspect(folder: string, game: CatalogGame): Promise<InstallInspection> {
  const config = cfgOf(game);
  const runtimeId = sharedRuntimeFor(config);
  const found = (await inspectRuntime(folder, config)) ?? {
    ...NO_RUNTIME,
    conflicts: await detectConflicts(folder, game, config),
  };
  return {
    installed: await hasModAsync(folder, config),
    runtimePresent: found.present,
    runtimeManagedByUs: (runtimeId && getRuntimeOwner(folder, runtimeId)?.managedByUs) ?? false,
    runtimeReleaseId: found.releaseId,
    runtimeBaselineRequired: found.baselineRequired,
    runtimeNeedsRepair: found.needsRepair,
    conflicts: found.conflicts,
  };
}

function validateInstallPath(folder: string, game: CatalogGame): string | null {
  const config = cfgOf(game);
  if (isSanAndreasFamilyConfig(config)) return missingProgram(folder, [sanAndreasProgram(config)]);
  const edition = editionOf(config);
  return gtaVEditionOfInstallPath(folder) === edition ? null : wrongEditionMessage(edition);
}

/** The checks before an operation may write into a game's folder. */
async function prepareFolder(folder: string, game: CatalogGame): Promise<void> {
  await assertNoStoreAntiCheatConflict(folder, game);
  await ensureUserWritableInstallPath(folder);
  await recoverFolder(folder);
}

async function prepareOwnFolder(folder: string, game: CatalogGame): Promise<void> {
  const refusal = validateInstallPath(folder, game);
  if (refusal) throw new Error(refusal);
  await prepareFolder(folder, game);
}

/** GTA V in both editions, and San Andreas with and without a script loader. */
export const createGtaHandler = (find = GTA_FINDERS): EngineHandler => ({
  sharedRuntimeFor: (game) => sharedRuntimeFor(cfgOf(game)),
  validateInstallPath,
  detect: (game) => detectInstalls(find, game, cfgOf(game)),
  inspect,

  async ensureRuntime(folder, game, signal) {
    const config = cfgOf(game);
    if (isSanAndreasNativeConfig(config)) {
      throw new Error(`${game.name} has no separate mod runtime — install the mod directly.`);
    }
    await prepareOwnFolder(folder, game);
    await installRuntime(folder, game, config, signal);
  },

  async installMod(folder, game, signal) {
    await prepareOwnFolder(folder, game);
    return installMod(folder, game, cfgOf(game), signal);
  },

  async recoverConflicts(folder, game, signal) {
    await prepareFolder(folder, game);
    return recoverConflicts(folder, game, cfgOf(game), signal);
  },

  async uninstall(folder, game, signal) {
    await ensureUserWritableInstallPath(folder);
    return uninstall(folder, game, cfgOf(game), signal);
  },

  async launch(folder, game) {
    await assertNoStoreAntiCheatConflict(folder, game);
    await launch(find, folder, game, cfgOf(game));
    return { success: true };
  },

  openFolder,
  fetchRuntimeLatest: async (game) => latestRuntime(cfgOf(game)),
});

export const gtaHandler = createGtaHandler();
