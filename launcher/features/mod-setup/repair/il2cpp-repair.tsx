/*
 * Asks before rebuilding the Unity files of one game's mod, then reports that it is done.
 * Confirming in Question starts the mutation; a failure stays in the question as an error line,
 * from where it can be confirmed again, and a success swaps the whole dialog for Outcome. Both
 * ways out call the same onClose.
 */
import { useGameRebuildIl2cppInterop } from '#launcher/data/mod-changes.ts';
import { useT } from '#launcher/kit/text.ts';
import type { ModDialogProps } from '../dialogs.tsx';
import { Outcome, Question } from './frames.tsx';
import { useOperation } from './use-operation.ts';

export function Il2cppRepairModal({ game: { id, name }, onClose }: ModDialogProps) {
  const t = useT();
  const operation = useOperation(
    useGameRebuildIl2cppInterop(id),
    t("Couldn't clean the old files — make sure {name} is fully closed and try again.", { name }),
  );
  // Success is read from the status and not from the result, so the outcome appears even if the
  // rebuild returns nothing.
  if (operation.isDone)
    return (
      <Outcome title={t('Mod reinstalled')} onDone={onClose}>
        <p>{t('Unity mods rebuilt. Launch the game — the first boot may take a few minutes.')}</p>
      </Outcome>
    );
  return (
    <Question
      operation={operation}
      icon="refresh"
      tone="accent"
      title={t("Update {name}'s mod?", { name })}
      confirmLabel={t('Update mod')}
      pendingLabel={t('Repairing…')}
      onCancel={onClose}
    >
      <p>
        {t(
          "This game update changed Unity files that the Kelvori mod needs. Updating rebuilds Kelvori's files for this game and won't change your saves or other mods. The next time you launch {name}, it may take a few minutes to start while these files rebuild. This is normal — please wait and don't close the game.",
          { name },
        )}
      </p>
    </Question>
  );
}
