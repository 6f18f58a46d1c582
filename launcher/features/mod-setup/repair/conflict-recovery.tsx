/*
 * Shows the conflicts found in a game's folder, offers to move their files into a backup, and
 * reports how that went. The modal keeps its own copy of the conflicts, because the status it is
 * drawn from changes while the recovery runs. A result with something to tell replaces the
 * question with an outcome; a result that moved nothing closes the dialog instead.
 */
import { useState } from 'react';
import { useGameRecoverConflicts } from '#launcher/data/mod-changes.ts';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { ConflictRecoveryResult, ModConflict } from '#shared/games/game-setup.ts';
import type { ModDialogProps } from '../dialogs.tsx';
import { Outcome, Paths, Question, SafeLine } from './frames.tsx';
import styles from './repair.module.css';
import { useOperation } from './use-operation.ts';

/**
 * Title and detail arrive as text keys and are translated here, with the detail's parameters
 * filled in.
 */
function ConflictCard({ conflict: { title, detail, detailParams, paths } }: { conflict: ModConflict }) {
  const t = useT();
  return (
    <div className={styles.conflict}>
      <PopIcon name="warn" />
      <div>
        <b>{t(title)}</b>
        <p>{t(detail, detailParams)}</p>
        <Paths paths={paths} />
      </div>
    </div>
  );
}

interface OutcomeProps {
  result: ConflictRecoveryResult;
  hadMod: boolean;
  onDone: () => void;
}

/**
 * The status picks the icon, title and wording, while the backup path, the unmoved files and the
 * failed repair each appear on their own terms. A partial recovery can therefore show a backup
 * folder and a list of files left behind at once.
 */
function RecoveryOutcome({ result, hadMod, onDone }: OutcomeProps) {
  const t = useT();
  const { status, backupPath, failed, repairFailed } = result;
  const isPartial = status === 'partial';
  return (
    <Outcome
      size="m"
      icon={isPartial ? 'warn' : 'check'}
      tone={isPartial ? 'warning' : 'success'}
      title={isPartial ? t('Mod conflict partly resolved') : t('Mod conflict resolved')}
      onDone={onDone}
    >
      <p>
        {isPartial
          ? t('Mod conflict recovery could not finish.')
          : hadMod
            ? t('The conflicting files were set aside and the supported mod stack was restored.')
            : t('The conflicting files were set aside. Now the mod can be installed.')}
      </p>
      {backupPath && (
        <div>
          <p className={styles.small}>
            {isPartial
              ? t('Nothing was deleted. Files that were moved are backed up inside the game folder at:')
              : t('Nothing was deleted. The original files are backed up inside the game folder at:')}
          </p>
          <Paths paths={[backupPath]} />
        </div>
      )}
      {failed.length > 0 && (
        <div>
          <ErrorLine>{t('These files could not be moved. Close the game and try again:')}</ErrorLine>
          <Paths paths={failed} />
        </div>
      )}
      {repairFailed && (
        <ErrorLine>
          {t('The supported mod stack could not be restored. Check your connection and try setup again.')}
        </ErrorLine>
      )}
    </Outcome>
  );
}

/**
 * Complete without a backup path means no file was set aside, so there is no outcome worth
 * showing. A partial result never counts, even without a path, because its failures must be seen.
 */
const hadNothingToMove = ({ status, backupPath }: ConflictRecoveryResult) =>
  status === 'complete' && !backupPath;

interface Props extends ModDialogProps {
  conflicts: readonly ModConflict[];
  hasMod: boolean;
}

export function ConflictRecoveryModal(props: Props) {
  const t = useT();
  const { game, onClose } = props;
  // The callback closes the dialog by itself in the one case where no outcome screen would offer a
  // button for it.
  const operation = useOperation(
    useGameRecoverConflicts(game.id),
    t("Couldn't resolve the detected mod conflict."),
    (result) => hadNothingToMove(result) && onClose(),
  );
  // A recovery empties the status's list a moment before its outcome is known.
  const [conflicts, setConflicts] = useState(props.conflicts);
  // Takes over a newer list but never an empty one, so the cards stay up during the recovery.
  // Setting state while rendering is fine here: React renders again at once, and the two lists are
  // then the same array, which ends it. The length check also matters for a caller that passes a
  // fresh empty array on each render.
  if (props.conflicts.length && props.conflicts !== conflicts) setConflicts(props.conflicts);

  const { result } = operation;
  // The same test as in the callback, so an empty recovery doesn't flash an outcome before the
  // parent closes the dialog.
  if (result && !hadNothingToMove(result))
    return <RecoveryOutcome result={result} hadMod={props.hasMod} onDone={onClose} />;

  // One recoverable conflict is enough to offer the button. With none, the confirm button is
  // hidden and the other one reads "Close", as there is nothing to cancel.
  const canRecover = conflicts.some(({ recoverable }) => recoverable);
  // Conflicts without a notice add nothing, and the set drops repeats: three conflicts sharing one
  // notice show it once. This also keeps the notices unique as React keys below.
  const notices = new Set(conflicts.flatMap(({ recoveryNotice }) => recoveryNotice ?? []));
  return (
    <Question
      operation={operation}
      size="l"
      alert={false}
      icon="warn"
      tone="warning"
      title={t('Review mod conflict')}
      lede={t("We found a specific on-disk conflict that can prevent {name}'s mod commands from working.", {
        name: game.name,
      })}
      confirmLabel={t('Back up and resolve')}
      pendingLabel={t('Resolving conflict…')}
      hideConfirm={!canRecover}
      cancelLabel={canRecover ? undefined : t('Close')}
      onCancel={onClose}
    >
      {conflicts.map((conflict) => (
        <ConflictCard key={[conflict.code, ...conflict.paths].join()} conflict={conflict} />
      ))}
      {[...notices].map((notice) => (
        <p key={notice} className={styles.small}>
          {t(notice)}
        </p>
      ))}
      <SafeLine lead={t('Your files are safe.')}>
        {t(
          "Recovery moves only the files listed above into a backup folder; it doesn't delete saves or other mods.",
        )}
      </SafeLine>
    </Question>
  );
}
