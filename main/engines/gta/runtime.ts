import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import type { GtaVEngineConfig } from '#shared/engine-config/gta-v.ts';
import type { GtaSanAndreasDeEngineConfig } from '#shared/engine-config/san-andreas.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RuntimeRelease } from '#shared/games/game-setup.ts';
import type { SharedRuntimeId } from '../../mods/engine-handler.ts';
import { installChaosMod } from './chaos-mod.ts';
import { chaosModPin, editionOf, isSanAndreasConfig, isSanAndreasNativeConfig } from './config.ts';
import { chaosModHookBlacklistApplies, ensureChaosModHookBlacklist } from './hook-blacklist.ts';
import { CLEO_REDUX_RUNTIME, installSanAndreasRuntime, sanAndreasReleaseId } from './san-andreas-runtime.ts';
import { installScriptHookV, SCRIPTHOOKV_RUNTIME } from './script-hook.ts';
import { fetchLatestShv } from './script-hook-page.ts';

export function sharedRuntimeFor(config: GtaEngineConfig): SharedRuntimeId | null {
  if (isSanAndreasNativeConfig(config)) return null;
  return isSanAndreasConfig(config) ? CLEO_REDUX_RUNTIME : SCRIPTHOOKV_RUNTIME;
}

export async function installRuntime(
  folder: string,
  game: CatalogGame,
  config: GtaVEngineConfig | GtaSanAndreasDeEngineConfig,
  signal: AbortSignal,
): Promise<void> {
  if (isSanAndreasConfig(config)) return installSanAndreasRuntime(folder, config, signal);
  await installScriptHookV(folder, editionOf(config), signal);
  const pin = chaosModPin(config);
  if (pin) await installChaosMod(folder, pin, game.id, signal);
  if (chaosModHookBlacklistApplies(config)) await ensureChaosModHookBlacklist(folder);
}

/** What an update would install now. */
export async function latestRuntime(config: GtaEngineConfig): Promise<RuntimeRelease | null> {
  if (isSanAndreasNativeConfig(config)) return null;
  if (isSanAndreasConfig(config)) {
    const { cleoRedux, ultimateAsiLoader } = config.runtimes;
    const displayVersion = `CLEO Redux ${cleoRedux.version} + Ultimate ASI Loader ${ultimateAsiLoader.version}`;
    return { releaseId: sanAndreasReleaseId(config), displayVersion };
  }
  const { version } = await fetchLatestShv();
  return { releaseId: version, displayVersion: version };
}
