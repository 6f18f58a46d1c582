/*
 * Asks before removing a game's mod and afterwards tells what was removed and what was left
 * behind. The same component draws both stages: it shows the question until the mutation has a
 * result, and then builds the outcome from that result. Wording about the mod loader appears in
 * both stages, but only for games that have a runtime copy.
 */
import { useGameUninstallMod } from '#launcher/data/mod-changes.ts';
import { useT } from '#launcher/kit/text.ts';
import { runtimeCopyForGame } from '#shared/games/game-identity.ts';
import type { ModDialogProps } from '../dialogs.tsx';
import { Outcome, Paths, Question, SafeLine } from './frames.tsx';
import styles from './repair.module.css';
import { useOperation } from './use-operation.ts';

interface Props extends ModDialogProps {
  /** A store may have removed the game before its mod. */
  hasGame: boolean;
}

export function UninstallConfirmModal({ game, hasGame, onClose }: Props) {
  const t = useT();
  const runtime = runtimeCopyForGame(game);
  const ofGame = { name: game.name };
  // Undefined when the game has no runtime copy. Both loader passages test this value, so they
  // drop out together.
  const ofLoader = runtime && { name: runtime.name, addons: runtime.addons };
  const operation = useOperation(
    useGameUninstallMod(game.id),
    t("Couldn't remove all the files — close {name} and try again.", ofGame),
  );
  // The result itself is tested, not isDone, because the list of set-aside files is read from it
  // and the check also narrows its type.
  if (operation.result) {
    const { setAside } = operation.result;
    // Entries that don't apply are undefined or false and are filtered out before joining, so no
    // stray spaces remain. With no runtime copy and hasGame false, only the first sentence is
    // left.
    const sentences = [
      t('{name} mod removed.', ofGame),
      ofLoader &&
        t("Any {name} you already had, and other {addons} you've added, are left in place.", ofLoader),
      hasGame && t('To use the mod again, just run Set Up.'),
    ];
    return (
      <Outcome title={t('Mod removed')} onDone={onClose}>
        <p>{sentences.filter(Boolean).join(' ')}</p>
        {setAside.length > 0 && (
          <div>
            <p className={styles.small}>
              {t('Files that were set aside earlier are still in the game folder, at:')}
            </p>
            <Paths paths={setAside} />
          </div>
        )}
      </Outcome>
    );
  }
  return (
    <Question
      operation={operation}
      icon="trash"
      tone="danger"
      danger
      title={t('Remove the mod?')}
      confirmLabel={t('Uninstall')}
      pendingLabel={t('Removing…')}
      onCancel={onClose}
    >
      <p>{t('This removes the {name} mod: the mod directory and the files we installed for it.', ofGame)}</p>
      {ofLoader && (
        <p>
          {t(
            "If we installed {name} for you and no other mod still needs it, we'll remove that too. A {name} you already had, and any other {addons} you've added, are left alone.",
            ofLoader,
          )}
        </p>
      )}
      <SafeLine lead={t('Your saves are safe.')}>
        {t(
          '{name} stores them outside the game folder. To return to an unmodified game, reinstall mod-free or leave the mod loader disabled.',
          ofGame,
        )}
      </SafeLine>
    </Question>
  );
}
