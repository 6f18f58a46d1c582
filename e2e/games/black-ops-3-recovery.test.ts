/*
 * Kills an update of the mod at a given phase, lets the game run on what is left, and checks that
 * the next install or removal still succeeds. For both of these the cycle is the same: install
 * 1.0, play, die while installing 1.1, play again, restart. In the end the game folder must hold
 * exactly the files it had before the mod.
 */
import { expect, test } from 'vitest';
import { eventBatch, releaseFiles } from '#main/engines/bo3/testing/release.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { openBlackOpsDesk, THEIRS } from '../harness/black-ops-3-desk.ts';

const INBOX = 'kvr_event.cfg';

test.each(['preparing', 'staged', 'backup-swapped', 'active-swapped', 'ledger-complete'])(
  'killed at the phase "%s" of an update and played since, the mod is installed and removed again',
  async (phase) => {
    const { install, uninstall, release, active, game, ...desk } = await openBlackOpsDesk();
    // The event file changes during play, so it is blanked on both sides and the other files
    // decide which version is present.
    const wholeVersions = [
      { ...releaseFiles('1.0'), [INBOX]: '' },
      { ...releaseFiles('1.1'), [INBOX]: '' },
    ];
    const play = async (number: number) => {
      // A kill can leave no active folder at all; then there is nothing to play. If there is one,
      // it has to be a whole 1.0 or 1.1, not a mixture.
      const present = await filesBelow(active).catch(() => null);
      if (!present) return;
      expect(wholeVersions).toContainEqual({ ...present, [INBOX]: '' });
      await writeFiles(active, { [INBOX]: eventBatch(number) });
    };
    for (const next of [install, uninstall]) {
      await release('1.0');
      expect(await install()).toMatchObject({ ok: true });
      await play(41);
      await release('1.1');
      await desk.dieInstalling(phase);
      await play(42);
      await desk.restart();
      expect(await next()).toMatchObject({ ok: true });
      if (next === install) expect(await filesBelow(active)).toEqual(releaseFiles('1.1'));
      // After an install this removes the new version; after an uninstall it is a second removal,
      // which must do no harm.
      await uninstall();
      expect(await filesBelow(game)).toEqual(THEIRS);
    }
  },
);
