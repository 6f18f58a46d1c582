/*
 * Draws the parts of the server sheet that deal with the world: the tab, the confirmation and the
 * offer of a new map. None of them changes the world itself. A backup is requested directly
 * through onBackup, while replacing or deleting the world goes through a question that the parent
 * holds and shows as WorldConfirm. WorldLock ties them together: buttons that touch the world are
 * disabled while the server is active or another world action is pending.
 */
import type { ButtonProps } from '#launcher/kit/button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { useT } from '#launcher/kit/text.ts';
import { backupsFolder } from '../minecraft-server.ts';
import { InlineQuestion } from '../parts/inline-question.tsx';
import { Hint, Path } from '../parts/lines.tsx';
import parts from '../parts/parts.module.css';
import { SettingRow } from './setting-row.tsx';
import type { WorldAction } from './use-world-actions.ts';

/** What is confirmed first. "update" reinstalls the map too. */
export type WorldQuestion = 'reset' | 'reinstall' | 'update';

export interface WorldLock {
  serverActive: boolean;
  /**
   * Names the running action, so that its own button can show as busy while the others are merely
   * disabled.
   */
  pending: WorldAction | null;
}

/** A button that needs the world to itself. */
function WorldButton({ lock, ...button }: ButtonProps & { lock: WorldLock }) {
  // The caller's props are spread last and win over those set here. A caller that passes its own
  // disabled or title would replace the lock's.
  const t = useT();
  return (
    <Button
      size="small"
      title={lock.serverActive ? t('Stop the server first') : undefined}
      disabled={lock.serverActive || lock.pending !== null}
      {...button}
    />
  );
}

interface Props {
  gameName: string;
  /**
   * Decides which one of the two replacing actions is offered: reinstalling the map or resetting
   * the world.
   */
  mapGame: boolean;
  lock: WorldLock;
  onBackup: () => void;
  /**
   * Only opens the confirmation; the action starts after the streamer's answer there.
   */
  onAsk: (question: WorldQuestion) => void;
}

export function WorldTab({ gameName: game, mapGame, lock, onBackup, onAsk }: Props) {
  const t = useT();
  // With pending "backup", the backup button is busy with changed words, and the reinstall or
  // reset button is disabled but not busy.
  const { pending, serverActive } = lock;
  return (
    <>
      <SettingRow label={t('Back up now')} hint={t('Saves a copy of your world in the server folder')}>
        <WorldButton lock={lock} busy={pending === 'backup'} onClick={onBackup}>
          {pending === 'backup' ? t('Backing up…') : t('Back up')}
        </WorldButton>
      </SettingRow>
      {mapGame ? (
        <SettingRow
          label={t('Reinstall map')}
          hint={t('Puts back a fresh copy of the {game} map. Your current world is backed up first.', {
            game,
          })}
        >
          <WorldButton lock={lock} busy={pending === 'reinstall'} onClick={() => onAsk('reinstall')}>
            {t('Reinstall')}
          </WorldButton>
        </SettingRow>
      ) : (
        <SettingRow
          label={t('Reset world')}
          hint={t('Starts a fresh world. Your current one is backed up first.')}
        >
          <WorldButton lock={lock} busy={pending === 'reset'} onClick={() => onAsk('reset')}>
            {t('Reset')}
          </WorldButton>
        </SettingRow>
      )}
      <SettingRow label={t('Restore a backup')} hint={t('Coming soon')}>
        <Button size="small" title={t('Coming soon')} disabled>
          {t('Restore')}
        </Button>
      </SettingRow>
      {serverActive && <Hint>{t('Stop the server to back up or change the world.')}</Hint>}
    </>
  );
}

interface ConfirmProps {
  question: WorldQuestion;
  gameName: string;
  serverDir: string;
  lock: WorldLock;
  onConfirm: () => void;
  onCancel: () => void;
}

export function WorldConfirm({ question, gameName, serverDir, lock, onConfirm, onCancel }: ConfirmProps) {
  const t = useT();
  // The three questions have their own title and answer, but the explanation below knows only two
  // cases: "update" and "reinstall" share the text about a fresh copy of the map.
  const { title, answer } = {
    reset: { title: t('Reset the world?'), answer: t('Reset world') },
    update: { title: t('Update to the new map?'), answer: t('Update map') },
    reinstall: { title: t('Reinstall the map?'), answer: t('Reinstall map') },
  }[question];
  // Uses WorldButton and not a plain one, because the server may become active while the question
  // is open. The answer is then disabled, though cancelling still works.
  const confirm = (
    <WorldButton lock={lock} look="danger" onClick={onConfirm}>
      {answer}
    </WorldButton>
  );
  return (
    <InlineQuestion label={title} answers={confirm} onCancel={onCancel}>
      <p>
        <strong>{title}</strong>{' '}
        {question === 'reset'
          ? t(
              'Your current world is deleted, and Minecraft makes a brand-new one the next time the server starts. We save a backup of it first, in this folder:',
            )
          : t(
              'Your current world is replaced with a fresh copy of the {game} map. We save a backup of it first, in this folder:',
              { game: gameName },
            )}
      </p>
      <Path>{backupsFolder(serverDir)}</Path>
    </InlineQuestion>
  );
}

/**
 * Offers a newer map without starting the update: ServerControl answers onUpdate by asking the
 * "update" question.
 */
export function MapOffer({
  lock,
  onKeep,
  onUpdate,
}: {
  lock: WorldLock;
  onKeep: () => void;
  onUpdate: () => void;
}) {
  const t = useT();
  // "Keep my world" is a plain button, as it stays available while the server runs. The update
  // button watches for "reinstall", since that is the action under which a confirmed update runs;
  // there is no pending "update" to look for.
  const answers = (
    <div className={parts.buttons}>
      <Button look="quiet" size="small" onClick={onKeep}>
        {t('Keep my world')}
      </Button>
      <WorldButton lock={lock} look="primary" busy={lock.pending === 'reinstall'} onClick={onUpdate}>
        {t('Update map')}
      </WorldButton>
    </div>
  );
  return (
    <FormNote tone="info" title={t('A new version of this map is available')} action={answers}>
      {t('Updating replaces your world with the new map. We back up your current world first.')}
    </FormNote>
  );
}
