/*
 * Holds the state of the setup wizard and derives from it which step is shown, what its card says
 * and which buttons appear. Only the index, the acknowledgement and the close warning are stored
 * here; the rest is recomputed from the setup status, the loader flags and the installs on each
 * render. A step that must come first can therefore take over without the stored index changing.
 */
import { useState } from 'react';
import { useGameSetupStatus, useSourceUrlHash } from '#launcher/data/setup.ts';
import type { ModDialogProps } from '../dialogs.tsx';
import { isModUpdateAvailable } from '../mod-state.ts';
import type { SetupStep, WizardEntry } from '../setup-steps.ts';
import { ENTRY_TO_KIND, setupStepsForGame } from '../setup-steps.ts';
import type { LoaderFlags } from '../steps/card-states.ts';
import { modCardState, runtimeCardState } from '../steps/card-states.ts';
import { isSamePath, storeRefusalsOf } from '../store-checks.ts';
import { mustPickCopy, stepAfterSafety, stepIsComplete } from './progress.ts';
import { useInstalls } from './use-installs.ts';

export interface WizardProps extends ModDialogProps {
  depUpdate: LoaderFlags;
  initialStep: WizardEntry;
}

/** Refuses the first close request of each install. */
function useCloseGuard(isInstalling: boolean, onClose: () => void) {
  const [confirmClose, setConfirmClose] = useState(false);
  // Resets during render, so the warning vanishes with its install and the next install gets a
  // refusal of its own. The condition is false right after the reset, which prevents a render
  // loop.
  if (confirmClose && !isInstalling) setConfirmClose(false);
  return {
    confirmClose,
    requestClose: () => (isInstalling && !confirmClose ? setConfirmClose(true) : onClose()),
  };
}

export function useWizard({ game, depUpdate, initialStep, onClose }: WizardProps) {
  const { data: status } = useGameSetupStatus(game.id);
  const liveHash = useSourceUrlHash(game.modFileUrl);
  const installs = useInstalls(game);
  const { running, installed } = installs;
  const steps = setupStepsForGame(game);
  const facts = { status, depUpdate, refusals: storeRefusalsOf(game) };
  const requested = ENTRY_TO_KIND[initialStep];
  // A step this game doesn't have maps to the first one instead of -1.
  const indexOf = (step: SetupStep) => Math.max(0, steps.indexOf(step));

  // Read on the first render only. A running install wins, even over the safety step, so that
  // reopening the wizard leads back to its progress; the safety step comes next, then the
  // requested one.
  const [index, setIndex] = useState(indexOf(running ?? (steps[0] === 'safety' ? 'safety' : requested)));
  const [acknowledged, setAcknowledged] = useState(false);

  // Shows the locate step over whatever the index says. At index 2 the streamer sees locate until
  // a copy is picked, then returns to index 2. The safety step is exempt and is finished first.
  const isForced = mustPickCopy(facts) && steps.includes('locate') && steps[index] !== 'safety';
  const shownIndex = isForced ? indexOf('locate') : Math.min(index, steps.length - 1);
  const current = steps[shownIndex] ?? 'mod';
  const isComplete = current === 'safety' ? acknowledged : stepIsComplete(current, facts);
  const isLast = shownIndex === steps.length - 1;

  // Counts only for the folder the mod went into: after switching to another copy the paths
  // differ, and the mod step no longer reads as completed.
  const completed = installed !== null && isSamePath(installed.path, status?.installPath ?? null);
  const runtimeState = runtimeCardState(installs.runtime, status, depUpdate);
  const modState = modCardState(installs.mod, {
    completed,
    isInstalled: Boolean(status?.hasMod && status.hasDependencies),
    isOutdated: isModUpdateAvailable({
      installedHash: status?.modSourceHash ?? null,
      liveHash,
      installedVersion: status?.modVersion ?? null,
      liveVersion: game.modVersion ?? null,
    }),
  });
  const stepHasAction = {
    safety: false,
    locate: !status?.installPath,
    runtime: runtimeState !== 'done',
    mod: modState !== 'done',
  }[current];

  // A failure belongs to the step being left, so it is dropped with every move.
  function moveTo(next: number): void {
    installs.forgetFailure();
    setIndex(next);
  }

  return {
    ...facts,
    ...useCloseGuard(Boolean(running), onClose),
    game,
    steps,
    shownIndex,
    current,
    installs,
    runtimeState,
    modState,
    offersReinstall: requested === 'mod' && !completed,
    acknowledged,
    setAcknowledged,
    /** The step's own button is the primary one. */
    stepHasAction,
    canGoNext: isComplete,
    showBack: shownIndex > 0 && !running && !isForced,
    showNext: !isLast && !running,
    showDone: isLast && isComplete && !running,
    back: () => moveTo(shownIndex - 1),
    // Leaving the safety step may skip ahead. If mod was requested and the loader is in order, it
    // goes straight to mod; without an install path it goes to locate. Every other step advances
    // by one.
    next: () => moveTo(current === 'safety' ? indexOf(stepAfterSafety(requested, facts)) : shownIndex + 1),
    done: onClose,
  };
}
export type Wizard = ReturnType<typeof useWizard>;
