/*
 * Runs extractZipSafely on small archives made for each test and compares the error message and
 * the files on the disk. Refused archives must leave no file at all, not even the harmless one
 * listed first.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { extractZipSafely } from './archive.ts';
import type { MadeFile } from './testing/make-zip.ts';
import { makeZip } from './testing/make-zip.ts';
import { filesBelow, temporaryFolder } from './testing/temporary-folder.ts';

const LONG = 'A'.repeat(5000);

async function extract(archive: Buffer) {
  const folder = await temporaryFolder();
  const path = join(folder, 'a.zip');
  await writeFile(path, archive);
  const dir = join(folder, 'out', 'here');
  const failure = await extractZipSafely(path, { dir }).then(
    () => '',
    (error: Error) => error.message,
  );
  // The archive lies in the same folder, so it is taken out to leave only what was extracted.
  const { 'a.zip': _, ...written } = await filesBelow(folder);
  return { failure, written };
}

test('files come out whole, without what a Mac adds', async () => {
  const files = [{ name: 'mods/a.dll', content: LONG }, { name: '__MACOSX/mods/._a.dll' }];
  expect(await extract(await makeZip(files))).toEqual({
    failure: '',
    written: { 'out/here/mods/a.dll': LONG },
  });
});

const harmless = { name: 'first.txt' };
// Each bad entry comes after a good one, which would be on the disk if the names were checked only
// while writing.
test.each<[string, MadeFile[], RegExp]>([
  ['a way out', [harmless, { name: '../../b.txt' }], /\.\.\/\.\.\/b\.txt/],
  [
    'a link',
    [harmless, { name: 'x', content: '/tmp', link: true }, { name: 'x/b.txt' }],
    /symbolic link.*: x$/,
  ],
  ['the same name in other letters', [harmless, { name: 'First.TXT' }], /twice: First\.TXT$/],
])('an archive with %s is refused before anything is written', async (_, files, message) => {
  const { failure, written } = await extract(await makeZip(files));
  expect(failure).toMatch(message);
  expect(written).toEqual({});
});

test('a file that changed on the way is noticed', async () => {
  const archive = await makeZip([{ name: 'a.txt', content: 'plain' }]);
  // In latin1 each byte is one character, so only the word changes. This needs the content to be
  // stored uncompressed; the length stays 5, and the checksum alone gives the change away.
  const damaged = Buffer.from(archive.toString('latin1').replace('plain', 'plane'), 'latin1');
  expect((await extract(damaged)).failure).toMatch(/damaged: a\.txt/);
});
