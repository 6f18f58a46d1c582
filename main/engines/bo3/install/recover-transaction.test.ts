/*
 * Tests the recovery of a first install that stopped after staging, with real files in a test game
 * folder. killedInstall writes the stage folder but no marker; each test then writes the marker it
 * needs and calls recover. The refused cases compare the folder before and after, so an error that
 * came only after something was deleted fails as well. The last test takes a valid marker through
 * to the rollback.
 */
import { createHash } from 'node:crypto';
import { link, unlink } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { testEngineHost } from '../../../mods/testing/engine-host.ts';
import { GAME_ID } from '../testing/black-ops-3-host.ts';
import { releaseFiles } from '../testing/release.ts';
import { recoverPendingTransaction } from './recover-transaction.ts';

const MARKER = '.kelvori.kvr-transaction.json';

/** A first install that was killed when its files were complete beside the mod's folder. */
async function killedInstall() {
  const host = await testEngineHost();
  const mods = join(host.game, 'mods');
  const release = releaseFiles('1.0');
  // Hashes and sizes come from the very text that is staged, so the unchanged marker fits its
  // files.
  const newFiles = Object.entries(release).map(([rel, text]) => ({
    rel,
    sha256: createHash('sha256').update(text).digest('hex'),
    size: Buffer.byteLength(text),
  }));
  // A consistent marker: hadActive is false, which goes with a null priorFootprint and no
  // oldFiles. The cases below each break a rule of it.
  const marker = {
    schema: 1,
    transactionId: '7d9f1c6e-0b51-4d44-9d4e-1f2a3b4c5d6e',
    gameId: GAME_ID,
    allowedRoot: 'mods/kelvori',
    sourceHash: '0'.repeat(64),
    expectedVersion: '1.0',
    phase: 'staged',
    hadActive: false,
    createdAt: '2026-03-02T18:00:00.000Z',
    priorFootprint: null,
    priorInstall: { path: host.game, sourceHash: '' },
    newFiles,
    oldFiles: [] as unknown[],
  };
  await writeFiles(join(mods, '.kelvori.kvr-stage'), release);
  return {
    game: host.game,
    mods,
    marker,
    // Strings are written as they are, so that a case can produce broken JSON; other values are
    // serialized.
    write: (text: unknown, name = MARKER) =>
      writeFiles(mods, { [name]: typeof text === 'string' ? text : JSON.stringify(text) }),
    recover: () =>
      recoverPendingTransaction({ folder: host.game, gameId: GAME_ID, modRoot: 'mods/kelvori' }, () => {}),
  };
}
type Marker = Awaited<ReturnType<typeof killedInstall>>['marker'];
/**
 * A wrong game, an unknown phase and a missing version fail in one combined check and share this
 * message.
 */
const FOREIGN = /does not belong to this exact install; it was preserved at/;

test.each<[string, (marker: Marker) => unknown, RegExp]>([
  ['of another game', (marker) => ({ ...marker, gameId: 'game-other' }), FOREIGN],
  ['in an unknown phase', (marker) => ({ ...marker, phase: 'done' }), FOREIGN],
  ['without a version', ({ expectedVersion: _, ...marker }) => marker, FOREIGN],
  ['that is damaged', () => '{"schema":', /marker is corrupt; it was preserved at/],
  ['that is too large', (marker) => ({ ...marker, more: 'x'.repeat(130_000) }), /not a safe regular file/],
  ['that replaces nothing, but something', (marker) => ({ ...marker, hadActive: true }), /inconsistent/],
  [
    'with old files of a first install',
    (marker) => ({ ...marker, oldFiles: marker.newFiles }),
    /old-file manifest must be empty for a fresh install/,
  ],
  [
    'with files that are no whole mod',
    (marker) => ({ ...marker, newFiles: marker.newFiles.slice(1) }),
    /new-file manifest does not describe the exact BO3 runtime tree/,
  ],
  [
    'with a file elsewhere',
    (marker) => ({ ...marker, newFiles: [{ ...marker.newFiles[0], rel: '../../players/a' }] }),
    /contains an invalid file record/,
  ],
])('nothing is touched on the word of a marker %s', async (_, change, fault) => {
  const { game, marker, write, recover } = await killedInstall();
  await write(change(marker));
  // Taken after the marker is written, so the marker itself must survive too.
  const before = await filesBelow(game);
  await expect(recover()).rejects.toThrow(fault);
  expect(await filesBelow(game)).toEqual(before);
});

test('folders without a marker, and files that are not of the install, stay', async () => {
  const { game, marker, write, recover } = await killedInstall();
  // The stage folder is there without a marker, so nothing proves whose it is.
  await expect(recover()).rejects.toThrow('An unowned BO3 transaction folder exists beside');
  await write(marker);
  // One extra file beside the staged ones is enough to stop the clean-up of them all.
  await write('mine', '.kelvori.kvr-stage/notes.txt');
  const before = await filesBelow(game);
  await expect(recover()).rejects.toThrow(/notes\.txt isn't part of the Kelvori mod.*Move it/);
  expect(await filesBelow(game)).toEqual(before);
});

test('a marker whose last step was cut short still counts, and one with a second name does not', async () => {
  const { game, mods, marker, write, recover } = await killedInstall();
  // Only the temporary name exists, as when the process ends before the rename to the final one.
  await write(marker, `${MARKER}.tmp`);
  // The second name lies outside the mods folder, so it shows only in the file's link count.
  await link(join(mods, `${MARKER}.tmp`), join(game, 'second'));
  await expect(recover()).rejects.toThrow('hard-linked');
  await unlink(join(game, 'second'));
  // The marker gets its final name, its phase 'staged' leads to a rollback, and then the stage
  // folder, the marker and the empty mods folder are gone.
  await recover();
  expect(await filesBelow(game)).toEqual({});
});
