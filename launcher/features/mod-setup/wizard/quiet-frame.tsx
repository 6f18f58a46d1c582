/*
 * Lays out the wizard as a sheet with a rail of steps beside the current one. The rail, the queue
 * line and the hint about the loader are all derived from the shown index, so they move together
 * when the wizard does. Escape and the header's close button both go through requestClose, which
 * may answer with a warning before it closes.
 */
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { QueueStatus, QuietSheet, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import { runtimeCopyForGame } from '#shared/games/game-identity.ts';
import type { SetupStep } from '../setup-steps.ts';
import { loaderNeedsWork } from '../steps/card-states.ts';
import type { FrameProps } from './parts.tsx';
import { CloseWarning, ShownStep, STEP_LABELS, WizardButtons } from './parts.tsx';
import styles from './wizard.module.css';

interface RailProps {
  steps: readonly SetupStep[];
  shownIndex: number;
  loaderName: string | undefined;
}

/**
 * Progress follows position, not whether a step is really complete. With shownIndex 2, the first
 * two items get a check mark and the third shows the number 3 as the current step. The data-done
 * attribute becomes undefined instead of false, because React would write "false" into the page
 * and a selector for the bare attribute would still match.
 */
function StepRail({ steps, shownIndex, loaderName }: RailProps) {
  const t = useT();
  return (
    <ol className={styles.rail} aria-label={t('Setup steps')}>
      {steps.map((step, index) => (
        <li
          key={step}
          data-done={index < shownIndex || undefined}
          aria-current={index === shownIndex ? 'step' : undefined}
        >
          <span className={styles.number} aria-hidden>
            {index < shownIndex ? <PopIcon name="check" /> : index + 1}
          </span>
          <span>
            {t(STEP_LABELS[step])}
            {step === 'runtime' && loaderName && <small>{loaderName}</small>}
          </span>
        </li>
      ))}
    </ol>
  );
}

export function QuietSetupWizardFrame({ wizard }: FrameProps) {
  const t = useT();
  const { game, steps, shownIndex, current, requestClose } = wizard;
  const runtime = runtimeCopyForGame(game);
  // Undefined on the last step, where the queue line then ends after the position.
  const following = steps[shownIndex + 1];
  // The loader is introduced one step ahead, and only from the locate step. If it needs work the
  // hint is left out.
  const announcesLoader =
    current === 'locate' && following === 'runtime' && !loaderNeedsWork(wizard.depUpdate);
  const position = t('Step {current} of {total}', { current: shownIndex + 1, total: steps.length });
  // On the first of three steps with the loader next, the whole line reads "Step 1 of 3 · Next:
  // Install mod loader", with the position marked as bold.
  const nextUp = following ? ` · ${t('Next: {step}', { step: t(STEP_LABELS[following]) })}` : '';

  return (
    <QuietSheet size="l" onEscape={requestClose}>
      <SheetHeader
        lead={<Art src={squareArt(game)} name={game.name} className={styles.art} />}
        title={t('Set up {name}', { name: game.name })}
        onClose={requestClose}
      />
      <div className={styles.columns}>
        <StepRail steps={steps} shownIndex={shownIndex} loaderName={runtime?.name} />
        <div className={styles.pane}>
          <ShownStep wizard={wizard} />
          {announcesLoader && runtime?.details && (
            <p className={styles.nextUp}>
              <PopIcon name="info" />
              <span>
                <b>{t('Next: {step}', { step: runtime.name })}</b> {runtime.details}
              </span>
            </p>
          )}
          {wizard.confirmClose && <CloseWarning />}
        </div>
      </div>
      <SheetFooter className={styles.footer}>
        <QueueStatus position={shownIndex + 1} total={steps.length} text={`**${position}**${nextUp}`} />
        <WizardButtons wizard={wizard} />
      </SheetFooter>
    </QuietSheet>
  );
}
