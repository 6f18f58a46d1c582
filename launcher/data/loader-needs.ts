import type { GameSetupState } from '#shared/games/game-setup.ts';

/**
 * What a game's mod loader needs. Before the first install there is nothing to repair: what lies in the loader's place
 * is somebody else's.
 */
export function loaderNeeds(
  status: Pick<GameSetupState, 'hasDependencies' | 'hasMod' | 'dependency'> | undefined,
) {
  const {
    installedReleaseId = null,
    baselineRequired = false,
    needsRepair = false,
  } = status?.dependency ?? {};
  const wasInstalled = Boolean(status?.hasDependencies || status?.hasMod || installedReleaseId);
  return {
    installedReleaseId,
    baselineRequired: wasInstalled && baselineRequired,
    needsRepair: wasInstalled && needsRepair,
  };
}
