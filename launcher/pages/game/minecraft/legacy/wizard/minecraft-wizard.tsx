/*
 * Leads the user through setting up a server, from the choice of a new or existing one to the
 * final summary. The wizard owns the step number, the form values and the setup request, and the
 * step components report back through callbacks. The request is sent on leaving the EULA step, and
 * its state then decides whether the install step shows progress, an error or a way on. Choosing
 * an existing server closes the wizard from the first step.
 */
import { useState } from 'react';
import { useMcDefaultLocation, useMcDetectJava, useMcSetupNewServer } from '#launcher/data/minecraft.ts';
import { DEFAULT_RAM_GB } from '#launcher/features/minecraft/memory.ts';
import parts from '#launcher/features/minecraft/parts/parts.module.css';
import { Button } from '#launcher/kit/button.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { QueueStatus, QuietSheet, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { DEFAULT_SLOTS } from '../parts.tsx';
import { Step6Done } from './done-step.tsx';
import type { WizardValues } from './form-steps.tsx';
import { Step1Choose, Step2Location, Step3Configure, Step4Eula } from './form-steps.tsx';
import { Step5Install } from './install-step.tsx';

/**
 * The numbers must stay consecutive, as Next adds one and Back takes one away. The last doubles as
 * the total in "Step 3 of 6".
 */
const STEP = { choose: 1, location: 2, settings: 3, eula: 4, install: 5, done: 6 };

/** The older first setup of a server, in six steps. */
export function MinecraftWizard({ game, onClose }: { game: CatalogGame; onClose: () => void }) {
  const t = useT();
  const location = useMcDefaultLocation(game.id, game.name);
  const { data: java } = useMcDetectJava();
  const setup = useMcSetupNewServer();
  const [step, setStep] = useState(STEP.choose);
  // Holds just what the user changed. Suggestions that arrive late can thus still fill the other
  // fields.
  const [chosen, setChosen] = useState<Partial<WizardValues>>({});
  const [isWarned, setWarned] = useState(false);

  // Suggestions first, the user's changes on top. If the user has moved the RAM slider to 6,
  // chosen is { ramGb: 6 }, and the folder still follows recommendedPath.
  const values: WizardValues = {
    targetDir: location.data?.recommendedPath ?? '',
    ramGb: location.data?.recommendedRamGb ?? DEFAULT_RAM_GB,
    maxPlayers: DEFAULT_SLOTS,
    acceptEula: false,
    ...chosen,
  };
  const form = { values, onChange: (change: Partial<WizardValues>) => setChosen({ ...chosen, ...change }) };
  // Looks up the current step alone. The first and last steps have no entry and give undefined,
  // which does no harm because the footer with Next is hidden there.
  const stepIsComplete = {
    [STEP.location]: values.targetDir.trim() !== '',
    [STEP.settings]: true,
    [STEP.eula]: values.acceptEula && java?.installed,
    [STEP.install]: setup.isSuccess,
  }[step];

  // Also used for the retry, so a second attempt sends the values as they are at that moment.
  const install = () => setup.mutate({ gameId: game.id, ...values });
  // While the setup runs, the first attempt to close only shows the warning and the second one
  // closes. Escape, the backdrop and the header button share this path. Closing does not cancel
  // the request.
  const close = () => (setup.isPending && !isWarned ? setWarned(true) : onClose());
  function next(): void {
    // The step after the EULA is the install, so 4 + 1 = 5 sends the request before the view
    // changes. After a failure and a return to the folder step, passing the EULA again sends a new
    // request with the new folder.
    if (step + 1 === STEP.install) install();
    setStep(step + 1);
  }

  const position = t('Step {current} of {total}', { current: step, total: STEP.done });
  return (
    <QuietSheet size="m" onEscape={close} onBackdrop={close}>
      <SheetHeader title={t('Set up Minecraft Server — {name}', { name: game.name })} onClose={close} />
      <SheetBody className={parts.stack}>
        <QueueStatus position={step} total={STEP.done} text={position} />
        {step === STEP.choose && <Step1Choose game={game} onCreateNew={next} onAdopted={onClose} />}
        {step === STEP.location && <Step2Location location={location} {...form} />}
        {step === STEP.settings && <Step3Configure {...form} />}
        {step === STEP.eula && <Step4Eula {...form} />}
        {step === STEP.install && (
          <Step5Install
            completed={setup.isSuccess}
            error={setup.error}
            onRetry={install}
            onBack={() => setStep(STEP.location)}
          />
        )}
        {step === STEP.done && <Step6Done game={game} onClose={onClose} />}
        {isWarned && setup.isPending && (
          <FormNote
            tone="warn"
            title={t(
              'Setup is still running — closing now could leave the server half-installed. Click the X again to exit anyway.',
            )}
          />
        )}
      </SheetBody>
      {step > STEP.choose && step < STEP.done && (
        <SheetFooter>
          {step < STEP.install && (
            <Button look="quiet" onClick={() => setStep(step - 1)}>
              {t('Back')}
            </Button>
          )}
          <span className="qp-spacer" />
          <Button look="primary" disabled={!stepIsComplete} onClick={singlePress(next)}>
            {step === STEP.install ? t('Continue') : t('Next')}
          </Button>
        </SheetFooter>
      )}
    </QuietSheet>
  );
}
