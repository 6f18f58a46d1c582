/*
 * Reduces the facts about a loader and a mod to the one state its card shows. Both functions are
 * pure and return at the first condition that holds, so the order of their checks is the order of
 * importance. A running install comes first in both, which hides an older error during a retry.
 */
import type { DependencyUpdate } from '#launcher/data/setup.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';
import type { Install } from './parts.tsx';

type Progress = Pick<Install, 'isRunning' | 'error'>;
export type LoaderFlags = Pick<DependencyUpdate, 'needsRepair' | 'baselineRequired' | 'updateAvailable'>;

export const loaderNeedsWork = (loader: LoaderFlags): boolean =>
  loader.needsRepair || loader.baselineRequired || loader.updateAvailable;

export type RuntimeCardState = 'installing' | 'error' | 'repair' | 'baseline' | 'update' | 'done' | 'idle';

/**
 * Repair and baseline are tested before hasDependencies, so they show even where the loader counts
 * as absent. An available update is considered only once the loader is there.
 */
export function runtimeCardState(
  { isRunning, error }: Progress,
  status: GameSetupState | undefined,
  loader: LoaderFlags,
): RuntimeCardState {
  if (isRunning) return 'installing';
  if (error) return 'error';
  if (loader.needsRepair) return 'repair';
  if (loader.baselineRequired) return 'baseline';
  if (!status?.hasDependencies) return 'idle';
  return loader.updateAvailable ? 'update' : 'done';
}

export interface ModFacts {
  /** The mod is there, and so is its loader. */
  isInstalled: boolean;
  /** It was installed into this copy since the wizard opened. */
  completed: boolean;
  isOutdated: boolean;
}
export type ModCardState = 'installing' | 'error' | 'update' | 'done' | 'idle';

/**
 * A finished install outranks an error, so a mod with completed and isInstalled both true shows as
 * done even if an error is set, and also if isOutdated is true. Without completed, the same error
 * would show.
 */
export function modCardState({ isRunning, error }: Progress, mod: ModFacts): ModCardState {
  if (isRunning) return 'installing';
  if (mod.completed && mod.isInstalled) return 'done';
  if (error) return 'error';
  if (!mod.isInstalled) return 'idle';
  return mod.isOutdated ? 'update' : 'done';
}
