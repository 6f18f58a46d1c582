/*
 * Shows the bug report sheet: a header, the step marks and one of three step components, picked by
 * the report's current step. The report state is created here, above the steps, so it outlives the
 * switch between them and is dropped when the sheet unmounts. The marks appear once a game is
 * selected or the first step is over, because a report without a game has no diagnostics step.
 */
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { QuietSheet, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './bug-report/bug-sheet.module.css';
import { ConsentStep, DescribeStep, ThanksStep } from './bug-report/steps.tsx';
import { useBugReport } from './bug-report/use-bug-report.ts';

export interface QuietBugSheetProps {
  /** English: the page from which it is sent. */
  source: string;
  /**
   * Preselected if it is among the user's games; null leaves the choice to the live game, if there
   * is one.
   */
  activeGameId: string | null;
  /**
   * Called by Escape, the backdrop, the header, "Cancel" and "Done" alike, also while a report is
   * being sent.
   */
  onClose: () => void;
  /** Absent where there is no way to the team. */
  onMessageTeam?: () => void;
}

/** Tells the team of a bug in a game. */
export function QuietBugSheet({ source, activeGameId, onClose, onMessageTeam }: QuietBugSheetProps) {
  const t = useT();
  const report = useBugReport(source, activeGameId);
  const { step, selected, wentWithDiagnostics } = report;
  return (
    <QuietSheet size="m" className={styles.sheet} onEscape={onClose} onBackdrop={onClose}>
      <SheetHeader
        lead={
          <span className="qp-badge qp-badge--accent">
            <SupIcon name="bug" className="qp-i" />
          </span>
        }
        title={t('Report a game bug')}
        lede={t("Goes straight to the team. Bug reports don't get a reply, so for help, message the team.")}
        onClose={onClose}
      />
      {(selected.length > 0 || step !== 'describe') && (
        <ol className={styles.marks}>
          <StepMark
            number={1}
            label={t('Describe')}
            isCurrent={step === 'describe'}
            isDone={step !== 'describe'}
          />
          <StepMark
            number={2}
            label={t('Diagnostics')}
            isCurrent={step === 'consent'}
            isDone={wentWithDiagnostics}
          />
        </ol>
      )}
      {step === 'describe' && <DescribeStep report={report} onCancel={onClose} />}
      {step === 'consent' && <ConsentStep report={report} />}
      {step === 'thanks' && <ThanksStep report={report} onMessageTeam={onMessageTeam} onDone={onClose} />}
    </QuietSheet>
  );
}

interface StepMarkProps {
  number: number;
  label: string;
  isCurrent: boolean;
  /**
   * For the second mark this means that diagnostics really went along. After a report without
   * them, the mark keeps its number instead of a check.
   */
  isDone: boolean;
}

/**
 * Both attributes fall back to undefined, which makes React leave them out. A data-done of "false"
 * would still match a style rule that merely asks whether the attribute is present.
 */
const StepMark = ({ number, label, isCurrent, isDone }: StepMarkProps) => (
  <li aria-current={isCurrent ? 'step' : undefined}>
    <i data-done={isDone || undefined}>{isDone ? <SupIcon name="check" /> : number}</i>
    {label}
  </li>
);
