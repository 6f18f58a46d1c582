/*
 * Compares the first check of 500 files, 200 MB in all, with later checks of the same files. They
 * are written, recorded as a complete install and then dropped from the memory of hashes. The
 * first check therefore starts without remembered hashes, while the later ones can use what it has
 * left behind.
 */
import { randomBytes } from 'node:crypto';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { test } from 'vitest';
import { forgetFileHash } from '#main/mods/ledger/file-hash.ts';
import { buildFootprintFilesAsync, placeOf } from '#main/mods/ledger/footprint-files.ts';
import { completeInstall, setInstall } from '#main/mods/ledger/ledgers.ts';
import { verifyFootprint } from '#main/mods/ledger/verify-footprint.ts';
import { testEngineHost } from '#main/mods/testing/engine-host.ts';
import { median, report } from './figure.ts';

const GAME = 'practice';
const FILES = 500;
const FILE_BYTES = 400_000;
const REPETITIONS = 9;

async function checkTime(): Promise<number> {
  const startedAt = performance.now();
  const { missingFiles, modifiedFiles } = await verifyFootprint(GAME);
  // A time only counts if the files were found unchanged, so any difference ends the test.
  if (missingFiles.length || modifiedFiles.length) throw new Error('The files are not as they were written');
  return performance.now() - startedAt;
}

test('checking a mod’s files', async (context) => {
  const { game } = await testEngineHost();
  const rels = Array.from({ length: FILES }, (_, n) => `mod/${n}.bin`);
  await mkdir(join(game, 'mod'));
  for (const rel of rels) await writeFile(placeOf(game, rel), randomBytes(FILE_BYTES));
  completeInstall(game, GAME, await buildFootprintFilesAsync(game, rels));
  setInstall(GAME, { path: game, sourceHash: '' });
  // As after a start of the application.
  for (const rel of rels) forgetFileHash(placeOf(game, rel));

  // Taken just once, because a second check would no longer start without remembered hashes.
  const first = await checkTime();
  const again: number[] = [];
  // One after the other, so that checks don't slow each other down. The median of nine is the
  // fifth in order.
  while (again.length < REPETITIONS) again.push(await checkTime());
  await report(context, {
    what: `Checking ${FILES} unchanged files again`,
    value: median(again),
    unit: 'ms',
    floor: { what: 'the first check', value: first },
  });
});
