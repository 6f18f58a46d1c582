/*
 * Boils a game's setup status, its catalogue version, the loader's update info and the live
 * build's hash down to one state to show. The checks run from what blocks everything to what is
 * merely out of date, and the first that applies wins. Moving one changes what the player is told
 * to do first.
 */
import type { DependencyUpdate } from '#launcher/data/setup.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';

/** The one thing that a game's mod needs next. */
export type ModStripState =
  | { kind: 'loading' | 'setup' | 'conflict' | 'il2cpp-repair' }
  | {
      kind: 'tooling-update';
      reason: 'repair' | 'baseline' | 'upstream';
      from: string | null;
      to: string | null;
    }
  | { kind: 'update'; subtitle: string }
  | { kind: 'ready'; modVersion: string };

interface ModBuilds {
  installedHash: string | null;
  liveHash: string | null;
  installedVersion: string | null;
  liveVersion: string | null;
}

/** A build is told by the address that it came from, as versions aren't always counted on. */
export function isModUpdateAvailable(builds: ModBuilds): boolean {
  const { installedHash, liveHash, installedVersion, liveVersion } = builds;
  // Versions decide only when both are known and differ: 1.1.0 against 1.2.0 is an update whatever
  // the hashes say.
  if (installedVersion && liveVersion && installedVersion !== liveVersion) return true;
  // Without a live hash there is nothing to compare. An installed mod with no recorded hash counts
  // as outdated once a live one is known.
  return liveHash !== null && installedHash !== liveHash;
}

export function deriveState(
  status: GameSetupState,
  game: Pick<CatalogGame, 'modVersion'>,
  loader: DependencyUpdate,
  liveHash: string | null,
): ModStripState {
  const { installPath, hasDependencies, hasMod, modVersion: installedVersion, modSourceHash } = status;
  const liveVersion = game.modVersion ?? null;
  const isComplete = Boolean(installPath) && hasDependencies && hasMod;
  const toolingUpdate = (reason: 'repair' | 'baseline' | 'upstream'): ModStripState => ({
    kind: 'tooling-update',
    reason,
    from: loader.installedReleaseId,
    to: loader.latestReleaseId,
  });

  if (!installPath) return { kind: 'setup' };
  // Comes before the completeness check, as foreign files can block a folder that has neither
  // loader nor mod yet.
  if (status.conflicts.some(({ severity }) => severity === 'blocking')) return { kind: 'conflict' };
  // Repair and first update also precede completeness, so a loader in need isn't reported as plain
  // setup.
  if (loader.needsRepair) return toolingUpdate('repair');
  if (loader.baselineRequired) return toolingUpdate('baseline');
  if (!isComplete) return { kind: 'setup' };
  // An ordinary loader update waits until everything is installed, then goes ahead of a mod
  // update.
  if (loader.updateAvailable) return toolingUpdate('upstream');
  if (isModUpdateAvailable({ installedHash: modSourceHash, liveHash, installedVersion, liveVersion }))
    return { kind: 'update', subtitle: `v${installedVersion ?? '?'} → v${liveVersion ?? '?'}` };
  if (status.il2cppInteropStale) return { kind: 'il2cpp-repair' };
  return { kind: 'ready', modVersion: installedVersion ?? liveVersion ?? '?' };
}
