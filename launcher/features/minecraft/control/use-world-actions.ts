/*
 * Runs the three world actions for one game and reports how they went. A run clears the old
 * notice, marks its action as pending, and hands the write to the caller's attempt together with
 * the words for a failure. Success leaves a notice, with the backup's path if one was made.
 */
import { useState } from 'react';
import { useMcBackupWorld, useMcReinstallMap, useMcResetWorld } from '#launcher/data/minecraft.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { useAttempt } from '../use-attempt.ts';

export type WorldAction = 'backup' | 'reset' | 'reinstall';

/**
 * A reset reads the same with or without a backup; the others tell the two apart.
 */
const wordsOf = (t: Translate) => {
  const wasReset = t('World reset. Minecraft makes a new one the next time the server starts.');
  return {
    backup: {
      withBackup: t('Backup saved.'),
      without: t("There's no world to back up yet. Start the server once."),
      failed: t('Backup failed'),
    },
    reset: { withBackup: wasReset, without: wasReset, failed: t("Couldn't reset the world") },
    reinstall: {
      withBackup: t('Map reinstalled. Your old world is in the backup.'),
      without: t('Map reinstalled.'),
      failed: t("Couldn't reinstall the map"),
    },
  };
};

export function useWorldActions(gameId: string, attempt: ReturnType<typeof useAttempt>['attempt']) {
  const t = useT();
  const writes = { backup: useMcBackupWorld(), reset: useMcResetWorld(), reinstall: useMcReinstallMap() };
  const [pending, setPending] = useState<WorldAction | null>(null);
  const [notice, setNotice] = useState<{ text: string; path: string | null } | null>(null);

  async function run(action: WorldAction): Promise<void> {
    const { withBackup, without, failed } = wordsOf(t)[action];
    setNotice(null);
    setPending(action);
    await attempt(failed, async () => {
      // No path means that no backup was made, which picks the other wording. A failed write
      // throws here, so no success notice is set.
      const { backupPath: path } = await writes[action].mutateAsync(gameId);
      setNotice({ text: path ? withBackup : without, path });
    });
    // Frees the world buttons. It relies on attempt to resolve after a failed write as well; a
    // rejection would skip this line and leave them locked.
    setPending(null);
  }

  return { pending, notice, run: (action: WorldAction) => void run(action) };
}
