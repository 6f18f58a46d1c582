import type { GameSetupState } from '#shared/games/game-setup.ts';
import type { SetupStep } from '../setup-steps.ts';
import type { LoaderFlags } from '../steps/card-states.ts';
import { loaderNeedsWork } from '../steps/card-states.ts';
import type { StoreRefusals } from '../store-checks.ts';
import { installChoiceRequired, isStoreBlocked } from '../store-checks.ts';

export interface SetupFacts {
  status: GameSetupState | undefined;
  depUpdate: LoaderFlags;
  refusals: StoreRefusals;
}

/** Nothing may be installed before a copy is picked: there are several, or the one in use is refused. */
export const mustPickCopy = ({ status, refusals }: SetupFacts): boolean =>
  installChoiceRequired(status, refusals) || isStoreBlocked(status?.installSource, refusals);

/** For the steps that the status decides. */
export function stepIsComplete(step: Exclude<SetupStep, 'safety'>, facts: SetupFacts): boolean {
  const { status, depUpdate } = facts;
  if (!status) return false;
  if (step === 'locate') return Boolean(status.installPath) && !mustPickCopy(facts);
  if (step === 'runtime') return status.hasDependencies && !loaderNeedsWork(depUpdate);
  // A newer loader alone keeps nobody from finishing.
  return status.hasMod && status.hasDependencies && !depUpdate.baselineRequired && !depUpdate.needsRepair;
}

export function stepAfterSafety(requested: SetupStep, facts: SetupFacts): SetupStep {
  if (!facts.status?.installPath) return 'locate';
  return stepIsComplete('runtime', facts) ? requested : 'runtime';
}
