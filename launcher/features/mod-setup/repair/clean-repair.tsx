/*
 * Asks before rebuilding a game's mod loader and reinstalling the mod, then reports success. The
 * modal starts with the question, whose confirm button runs the operation; once that is done, the
 * outcome takes its place. Cancelling and finishing both go through `onClose`, so the parent
 * decides when the dialog disappears. The explanation comes in two layouts, chosen by the quiet
 * popups setting.
 */
import { useGameCleanRepairMod } from '#launcher/data/mod-changes.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { useT } from '#launcher/kit/text.ts';
import { runtimeCopyForGame, UE4SS_COPY } from '#shared/games/game-identity.ts';
import type { ModDialogProps } from '../dialogs.tsx';
import { Outcome, Question, SafeLine } from './frames.tsx';
import styles from './repair.module.css';
import { useOperation } from './use-operation.ts';

/**
 * Both layouts have to say that add-ons the player added are lost, since this text is what they
 * agree to. A change to what the repair removes must be made in both.
 */
function WhatItTouches({ game }: Pick<ModDialogProps, 'game'>) {
  const t = useT();
  // Games without loader wording of their own get the UE4SS names, so both texts can always fill
  // in {runtime} and {addons}.
  const { name: runtime, addons } = runtimeCopyForGame(game) ?? UE4SS_COPY;
  // The hook runs on every render because nothing returns before it; keep it above any early
  // return.
  if (!useQuietPopups())
    return (
      <>
        <p>
          {t(
            "This removes the game's mod loader ({runtime}) and everything inside it — including any {addons} you've added yourself — then reinstalls a fresh copy of our mod.",
            { runtime, addons },
          )}{' '}
          {t("Use this when the mod won't connect after installing or updating.")}
        </p>
        <SafeLine lead={t('Your saves are safe.')}>
          {t("Your game files and saves aren't touched — only the mod loader folder is rebuilt.")}
        </SafeLine>
      </>
    );
  return (
    <>
      <p>
        {t(
          "For when the mod won't connect after installing or updating. We rebuild {name}'s mod loader, then reinstall our mod.",
          { name: game.name },
        )}
      </p>
      <ul className={styles.touched} aria-label={t('What this touches')}>
        <li>
          <PopIcon name="folder" />
          <span>{t('{runtime}, the mod loader', { runtime })}</span>
          <Pill tone="warn">{t('Rebuilt')}</Pill>
        </li>
        <li>
          <PopIcon name="trash" />
          <b>{t('{addons} you added yourself', { addons })}</b>
          <Pill tone="bad">{t('Wiped')}</Pill>
        </li>
        <li>
          <PopIcon name="shield" />
          <span>{t('Game files and saves')}</span>
          <Pill tone="ok">{t('Untouched')}</Pill>
        </li>
      </ul>
    </>
  );
}

export function CleanRepairConfirmModal({ game, onClose }: ModDialogProps) {
  const t = useT();
  const { name } = game;
  // The failure text names the likeliest cause the player can mend, a game that is still open and
  // holding its files.
  const operation = useOperation(
    useGameCleanRepairMod(game.id),
    t("Couldn't clean the old files — make sure {name} is fully closed and try again.", { name }),
  );
  // Checked after the hooks, so their order stays the same when the question gives way to the
  // outcome.
  if (operation.isDone)
    return (
      <Outcome title={t('Mod reinstalled')} onDone={onClose}>
        <p>
          {t('{name} now has a fresh mod loader and mod.', { name })}{' '}
          {t('Launch the game to check the connection.')}
        </p>
      </Outcome>
    );
  // The operation goes to the question whole, which lets it show the pending label and the error
  // while the dialog's own text stays put.
  return (
    <Question
      operation={operation}
      icon="refresh"
      tone="danger"
      danger
      title={t('Clean and repair the mod?')}
      confirmLabel={t('Clean & repair')}
      pendingLabel={t('Cleaning & reinstalling…')}
      onCancel={onClose}
    >
      <WhatItTouches game={game} />
    </Question>
  );
}
