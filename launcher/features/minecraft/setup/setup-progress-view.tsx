/*
 * Shows one setup or update run: a header that fits its state, a row for each step, and the
 * buttons that make sense at that point. `frameOf` picks the wording from the run. The speeds are
 * measured once here and feed both the time left and the rows. Retry appears on an error, Start
 * only on a run that is done without one, so the two are never offered together.
 */
import { plainWords } from '#launcher/data/error-words.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { PlayGlyph } from '#launcher/kit/icons/game-icons.tsx';
import { SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { McSetupPlan, McSetupProgress } from '#shared/minecraft/server.ts';
import { secondsLeft, useStepSpeeds } from '../minecraft-progress.ts';
import parts from '../parts/parts.module.css';
import styles from './setup.module.css';
import { StepRow } from './step-row.tsx';
import { failureAdvice, stepTitle, timeLeft } from './step-words.ts';

interface Props {
  gameName: string;
  /**
   * May still be loading while a run is shown; titles then do without the version.
   */
  plan?: McSetupPlan;
  progress: McSetupProgress;
  /**
   * A new run has been asked for and hasn't been answered yet. This keeps Retry from being pressed
   * twice.
   */
  retrying: boolean;
  /** Why a retry was refused. */
  refusal: string | null;
  onRetry: () => void;
  /** Back to the form, for a run that its folder or its Java made fail. */
  onEdit?: () => void;
  onStart: () => void;
  onClose: () => void;
}

/**
 * The order of the checks matters: error, done, then running. A failed run can be `done` as well,
 * for example when the disk filled up, and would be called ready if `done` were looked at first.
 */
function frameOf(t: Translate, { progress, gameName: game, plan }: Props) {
  if (progress.error)
    return {
      badge: <SheetBadge icon="warn" tone="warning" />,
      title: t("Setup didn't finish"),
      hint: t('Nothing on your PC was changed outside the server folder.'),
    };
  if (progress.done)
    return {
      badge: <SheetBadge icon="check" tone="success" />,
      title: t('{game} is ready', { game }),
      hint: t('Start the server, then join it in Minecraft.'),
    };
  // Shared by both kinds of run, which differ in title and in whether they have a lede.
  const running = {
    badge: <SheetBadge icon="server" tone="accent" />,
    hint: t('You can close this window. Setup keeps running, and the game page shows its progress.'),
  };
  // Returns before the lines about a backup, since those are meant for a server that already has a
  // world.
  if (progress.kind === 'setup') return { ...running, title: t('Setting up {game}…', { game }) };
  // The backup comes before the first step.
  const isBackingUp = progress.steps.every(({ state }) => state === 'waiting');
  // The lede changes as soon as one step leaves `waiting`. An empty list of steps also counts as
  // backing up, because `every` is true for it.
  return {
    ...running,
    title: t('Updating {game} to Minecraft {version}…', { game, version: plan?.serverVersion ?? '' }),
    lede: isBackingUp
      ? t('Backing up your world first…')
      : t('Your world was backed up first, so nothing is lost.'),
  };
}

export function SetupProgressView(props: Props) {
  const { gameName, plan, progress, retrying, refusal, onRetry, onEdit, onStart, onClose } = props;
  const t = useT();
  const speeds = useStepSpeeds(progress);
  // `words` is the title plus, for an update, the lede; both are spread onto the header.
  const { badge, hint, ...words } = frameOf(t, props);
  const { steps, done, error } = progress;
  // Null hides the time in the header. The check there is against null and not for truthiness, so
  // 0 seconds would still be shown.
  const seconds = done ? null : secondsLeft(progress, speeds);
  // Used as the action of the failure note, so it appears only after an error, and only if the
  // caller passed `onEdit`.
  const edit = onEdit && (
    <Button size="small" onClick={onEdit}>
      {t('Change settings')}
    </Button>
  );
  // Two errors can be on screen at once: the run's own in the note at the top, and under the steps
  // the refusal of a request to run it again.
  return (
    <>
      <SheetHeader
        lead={badge}
        {...words}
        tools={seconds !== null && <span className={parts.hint}>{timeLeft(t, seconds)}</span>}
        onClose={onClose}
      />
      <SheetBody className={parts.stack}>
        {error && (
          <FormNote
            tone="warn"
            icon="alert"
            title={t("We couldn't finish setting up your server.")}
            action={edit}
          >
            {failureAdvice(t, error.code)}
            {/* Its advice is the whole message. */}
            {error.code !== 'DISK_FULL' && (
              <>
                <br />
                <span className={parts.hint}>{plainWords(error)}</span>
              </>
            )}
          </FormNote>
        )}
        <ul className={styles.list}>
          {steps.map((step) => (
            <StepRow
              key={step.key}
              step={step}
              title={stepTitle(t, step.key, gameName, plan)}
              speed={speeds.get(step.key)}
            />
          ))}
        </ul>
        <ErrorLine>{refusal}</ErrorLine>
      </SheetBody>
      <SheetFooter>
        <span className={parts.footerHint} role="status">
          {hint}
        </span>
        <Button look="quiet" onClick={onClose}>
          {t('Close')}
        </Button>
        {error && (
          <Button look="primary" busy={retrying} disabled={retrying} onClick={onRetry}>
            {t('Retry')}
          </Button>
        )}
        {done && !error && (
          <Button look="primary" icon={<PlayGlyph />} onClick={onStart}>
            {t('Start server')}
          </Button>
        )}
      </SheetFooter>
    </>
  );
}
