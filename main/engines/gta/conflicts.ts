/*
 * Finds files in a GTA folder that clash with the mod, and clears them away on request. Which
 * checks apply depends on the game's profile: GTA V looks for a second ASI loader and a wrong
 * ChaosMod V, and the native San Andreas mod looks for a foreign proxy library. Recovery runs the
 * same detection again, lets the shared recovery move the files, and then reinstalls ChaosMod V if
 * it was among them.
 */
import { pathExists } from '#node/paths.ts';
import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import type { GtaVEngineConfig } from '#shared/engine-config/gta-v.ts';
import type { GtaSanAndreasDeNativeEngineConfig } from '#shared/engine-config/san-andreas.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { CONFLICT_TEXTS } from '#shared/games/conflict-texts.ts';
import type { ConflictRecoveryResult, ModConflict } from '#shared/games/game-setup.ts';
import { errorText } from '#shared/result.ts';
import { log } from '../../mods/engine-host.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { foreignProxyConflict, isForeignFile } from '../foreign-file.ts';
import { recoverFromConflicts } from '../recover-conflicts.ts';
import type { ChaosModState } from './chaos-mod.ts';
import { CHAOS_MOD_FOLDER, CHAOS_MOD_PLUGIN, inspectChaosMod, installChaosMod } from './chaos-mod.ts';
import { chaosModPin, editionOf, isSanAndreasConfig, isSanAndreasNativeConfig } from './config.ts';
import { GTA_ASI_LOADER } from './script-hook.ts';

const OTHER_LOADER = 'dsound.dll';
const INCOMPATIBLE_CHAOS_MOD = 'gta-incompatible-chaosmod';

/** The texts are keys of the translations. */
export async function detectGtaConflicts(
  folder: string,
  config: GtaVEngineConfig,
  { fingerprint, compatible }: ChaosModState,
): Promise<ModConflict[]> {
  // The expected loader differs by edition, so its name can't be fixed.
  const loader = GTA_ASI_LOADER[editionOf(config)];
  const [hasLoader, hasOther, hasSettings] = await Promise.all(
    [loader, OTHER_LOADER, CHAOS_MOD_FOLDER].map((rel) => pathExists(placeOf(folder, rel))),
  );
  const conflicts: ModConflict[] = [];
  // The other loader alone doesn't block yet. It does once the expected one stands beside it,
  // which is why the severity depends on hasLoader.
  if (hasOther) {
    conflicts.push({
      code: 'gta-multiple-asi-loaders',
      severity: hasLoader ? 'blocking' : 'upcoming',
      ...CONFLICT_TEXTS.multipleAsiLoaders,
      detailParams: { loader },
      paths: [OTHER_LOADER],
      recoverable: true,
    });
  }
  const pin = config.runtimes?.chaosModV;
  // The fingerprint is null when the plugin is absent or the pin has no hash, so neither case is
  // reported here.
  if (pin && fingerprint && !compatible) {
    conflicts.push({
      code: INCOMPATIBLE_CHAOS_MOD,
      severity: 'blocking',
      ...CONFLICT_TEXTS.incompatibleChaosMod,
      detailParams: { version: pin.tag },
      paths: [CHAOS_MOD_PLUGIN, ...(hasSettings ? [CHAOS_MOD_FOLDER] : [])],
      recoverable: true,
    });
  }
  // Both conflicts can be present at once, with the loader first.
  return conflicts;
}

export const foreignProxyDll = (
  folder: string,
  gameId: string,
  { proxyDll }: GtaSanAndreasDeNativeEngineConfig,
): Promise<boolean> => isForeignFile(folder, gameId, proxyDll);

export async function detectConflicts(
  folder: string,
  { id }: Pick<CatalogGame, 'id'>,
  config: GtaEngineConfig,
): Promise<ModConflict[]> {
  // The script profile has no check of its own, so its list is always empty.
  if (isSanAndreasConfig(config)) return [];
  if (isSanAndreasNativeConfig(config)) {
    const { proxyDll } = config;
    if (!(await foreignProxyDll(folder, id, config))) return [];
    // The path stays whole, while the text shows only the last part: for bin/a.dll that is a.dll.
    return [foreignProxyConflict('gta-sa-foreign-proxy-dll', proxyDll, proxyDll.split('/').at(-1) ?? '')];
  }
  return detectGtaConflicts(folder, config, await inspectChaosMod(folder, config.runtimes?.chaosModV));
}

/** Moves the conflicting files aside, and replaces another build of ChaosMod V by the supported one. */
export async function recoverConflicts(
  folder: string,
  game: CatalogGame,
  config: GtaEngineConfig,
  signal: AbortSignal,
): Promise<ConflictRecoveryResult> {
  // Detected afresh, so recovery works on the folder as it is now.
  const conflicts = await detectConflicts(folder, game, config);
  const pin = chaosModPin(config);
  return recoverFromConflicts({
    folder,
    gameId: game.id,
    conflicts,
    async repair(moved) {
      // Moving only the other loader needs no reinstall.
      if (!pin || !moved.includes(CHAOS_MOD_PLUGIN)) return false;
      try {
        // The plugin has been moved away, so the installer finds none and treats this as a first
        // install rather than an update.
        await installChaosMod(folder, pin, game.id, signal);
        return false;
      } catch (error) {
        // An abort is passed on as such, and isn't logged as a failed reinstall.
        signal.throwIfAborted();
        log('error', 'Mod conflicts: supported runtime reinstall failed after quarantine', {
          gameId: game.id,
          codes: conflicts.map(({ code }) => code),
          error: errorText(error),
        });
        // True reports that the reinstall failed. The error goes to the log and isn't thrown.
        return true;
      }
    },
    signal,
  });
}
