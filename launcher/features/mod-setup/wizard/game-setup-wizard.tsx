/*
 * Runs the setup wizard in one of two frames. The hook useWizard holds the steps and all
 * decisions, and both frames receive its result and reuse the same step content and buttons, so
 * they differ only in layout and titles.
 */
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { Modal } from '#launcher/kit/sheet/modal.tsx';
import { QueueStatus, SheetFooter } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import { runtimeStepTitle } from '../steps/runtime-step.tsx';
import type { FrameProps } from './parts.tsx';
import { CloseWarning, ShownStep, STEP_LABELS, WizardButtons } from './parts.tsx';
import { QuietSetupWizardFrame } from './quiet-frame.tsx';
import type { WizardProps } from './use-wizard.ts';
import { useWizard } from './use-wizard.ts';
import styles from './wizard.module.css';

function ClassicFrame({ wizard }: FrameProps) {
  const t = useT();
  const { game, current, steps } = wizard;
  // The index starts at zero: index 1 of four steps reads "Step 2 of 4".
  const position = wizard.shownIndex + 1;
  const titles = {
    safety: t(STEP_LABELS.safety),
    locate: t('Set up {name}', { name: game.name }),
    runtime: runtimeStepTitle(t, game),
    mod: t(STEP_LABELS.mod),
  };
  return (
    <Modal title={titles[current]} onClose={wizard.requestClose}>
      <div className={styles.pane}>
        <QueueStatus
          position={position}
          total={steps.length}
          text={t('Step {current} of {total}', { current: position, total: steps.length })}
        />
        <ShownStep wizard={wizard} />
        {wizard.confirmClose && <CloseWarning />}
      </div>
      <SheetFooter>
        <WizardButtons wizard={wizard} />
      </SheetFooter>
    </Modal>
  );
}

/** Finds the game, installs its mod loader, then its mod. */
export function GameSetupWizard(props: WizardProps) {
  // Called above the choice of frame, so the step, the acknowledgement and the close warning
  // survive if the popup style changes while the wizard is open.
  const wizard = useWizard(props);
  return useQuietPopups() ? <QuietSetupWizardFrame wizard={wizard} /> : <ClassicFrame wizard={wizard} />;
}
