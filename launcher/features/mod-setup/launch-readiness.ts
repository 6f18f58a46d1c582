/*
 * Decides whether a game can be launched and words the reason when it can't. One function gives a
 * plain yes or no, one names the first missing piece, and one holds back an install that has all
 * its pieces. The first two weigh the same requirements and must change together: a game is ready
 * exactly when it has no blocker, which the tests check case by case.
 */
import { loaderNeeds } from '#launcher/data/loader-needs.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import { gtaProfileForGame } from '#shared/games/game-identity.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';

/** A newer mod loader alone stops nobody. */
export function isLaunchReady(engine: string | null, status: GameSetupState | undefined): boolean {
  const capabilities = engineCapabilities(engine);
  // An unknown engine, or one we install no mod for, has nothing to wait for, even without a
  // status.
  if (!capabilities?.installMod) return true;
  if (!status?.installPath || !status.hasMod || !status.modSourceHash) return false;
  // A status without dependency details counts as needing neither, so `hasDependencies` decides
  // alone.
  const { baselineRequired = false, needsRepair = false } = status.dependency ?? {};
  return !capabilities.installRuntime || (status.hasDependencies && !baselineRequired && !needsRepair);
}

/** The first reason why a game can't be launched yet. */
export function launchBlocker(
  t: Translate,
  game: Pick<CatalogGame, 'name' | 'engine' | 'engineConfig' | 'modFileUrl'>,
  status: GameSetupState | undefined,
): string | null {
  const capabilities = engineCapabilities(game.engine);
  if (!capabilities?.installMod) return null;
  // A mod that is already installed stays playable when the catalogue has no address for it.
  if (!game.modFileUrl && !status?.hasMod) return t('Once the mod is out');
  // Past this line the status is known to exist, which the checks below rely on.
  if (!status?.installPath) return t('Install {name} first', { name: game.name });
  const isGtaV = gtaProfileForGame(game) === 'gta-v';
  const { baselineRequired, needsRepair } = loaderNeeds(status);
  // Loader needs come before the plain "not installed" checks because their advice is more exact.
  if (baselineRequired)
    return isGtaV ? t('Update GTA Runtime before launching') : t('Finish mod loader setup before launching');
  if (needsRepair)
    return isGtaV
      ? t('Repair GTA Runtime before launching')
      : t(
          'Your mod loader is missing or was turned off — a game update may have reset it. Repairing reinstalls it.',
        );
  if (capabilities.installRuntime && !status.hasDependencies)
    return t("Run setup — the mod loader isn't installed yet");
  if (!status.hasMod || !status.modSourceHash) return t("Run setup — the mod isn't installed yet");
  return null;
}

/** Why a complete install mustn't be launched all the same. */
export function launchHold(t: Translate, status: GameSetupState | undefined): string | null {
  // A blocking conflict outranks stale interop files; an undefined status holds nothing back.
  if (status?.conflicts.some(({ severity }) => severity === 'blocking')) return t('Waiting for setup');
  return status?.il2cppInteropStale ? t('After the mod update') : null;
}
