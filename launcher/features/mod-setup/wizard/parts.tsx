/*
 * Holds the pieces that both wizard frames share: step labels, the body of the current step, the
 * warning about closing early and the navigation buttons. They read everything from the wizard
 * object and report back through its callbacks; the only thing remembered here is the previous
 * running install, which decides when focus moves.
 */
import { useEffect, useRef } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { focusOn } from '#launcher/kit/layers/focus.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import { textKey } from '#shared/text-key.ts';
import { Step1Locate } from '../steps/locate-step.tsx';
import { Step3InstallMod } from '../steps/mod-step.tsx';
import { Step2InstallDependencies } from '../steps/runtime-step.tsx';
import { GtaSafetyNotice } from '../steps/safety-step.tsx';
import type { Wizard } from './use-wizard.ts';

/**
 * These are text keys rather than finished texts, so each place that shows one has to pass it
 * through t.
 */
export const STEP_LABELS = {
  safety: textKey('GTA mod safety'),
  locate: textKey('Find your game'),
  runtime: textKey('Install mod loader'),
  mod: textKey('Install the mod'),
};

export interface FrameProps {
  wizard: Wizard;
}

/**
 * Each install step receives its own install and card state, so a failure of the loader doesn't
 * appear on the mod's step or the other way round.
 */
export function ShownStep({ wizard }: FrameProps) {
  const { game, status, installs } = wizard;
  switch (wizard.current) {
    case 'safety':
      return <GtaSafetyNotice acknowledged={wizard.acknowledged} onChange={wizard.setAcknowledged} />;
    case 'locate':
      return <Step1Locate game={game} refusals={wizard.refusals} />;
    case 'runtime':
      return (
        <Step2InstallDependencies
          game={game}
          status={status}
          depUpdate={wizard.depUpdate}
          state={wizard.runtimeState}
          install={installs.runtime}
        />
      );
    case 'mod':
      return (
        <Step3InstallMod
          game={game}
          status={status}
          state={wizard.modState}
          install={installs.mod}
          offersReinstall={wizard.offersReinstall}
        />
      );
  }
}

export function CloseWarning() {
  const t = useT();
  return (
    <ErrorLine tone="warning">
      {t(
        'Installation is still running — closing now could leave the mod half-installed. Click Close again to exit anyway, or wait for the current step to finish.',
      )}
    </ErrorLine>
  );
}

/** Next or Done takes the focus from the install button, which a success removes. */
function useForwardFocus({ installs, stepHasAction }: Wizard) {
  const forward = useRef<HTMLButtonElement>(null);
  const { running } = installs;
  // Keeps the value from the previous effect run. Focus moves only when an install has just ended
  // and left the step without an action: running goes from 'mod' to undefined while stepHasAction
  // is false. After a failure the step still has its action, so the focus stays put.
  const wasRunning = useRef(running);
  useEffect(() => {
    if (wasRunning.current && !running && !stepHasAction) focusOn(forward.current);
    wasRunning.current = running;
  }, [running, stepHasAction]);
  return forward;
}

export function WizardButtons({ wizard }: FrameProps) {
  const t = useT();
  // One ref is enough for both buttons, since Next needs a step that isn't the last and Done needs
  // the last one.
  const forward = useForwardFocus(wizard);
  const look = wizard.stepHasAction ? 'secondary' : 'primary';
  return (
    <>
      {wizard.showBack && <Button onClick={wizard.back}>{t('Back')}</Button>}
      {wizard.showNext && (
        <Button ref={forward} look={look} disabled={!wizard.canGoNext} onClick={singlePress(wizard.next)}>
          {t('Next')}
          <PopIcon name="arrow" />
        </Button>
      )}
      {wizard.showDone && (
        <Button ref={forward} look={look} onClick={singlePress(wizard.done)}>
          {t('Done')}
        </Button>
      )}
    </>
  );
}
