import { readdir, utimes, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import { removeLeftoverDownloads } from './leftover-downloads.ts';

test('only what is old and our own is removed', async () => {
  const folder = await temporaryFolder();
  const old = ['kvr-cod-zombies-a1B2c3', 'kvr-plugin-a1B2c3', 'kvr-java-a1B2c3', 'kvr-java-notes'];
  const kept = ['kvr-java-notes', 'kvr-mod-9000000.zip', 'kvr-plugin-D4e5F6', 'other-1.zip'];
  for (const name of ['kvr-mod-1.zip', 'kvr-mod-2.zip.part', 'kvr-mod-9000000.zip', 'other-1.zip'])
    await writeFile(join(folder, name), '');
  for (const name of [...old, 'kvr-plugin-D4e5F6'])
    await writeFiles(folder, { [`${name}/payload/file`]: '' });
  for (const name of old) await utimes(join(folder, name), 1, 1);
  await removeLeftoverDownloads(folder, 9_000_001);
  expect((await readdir(folder)).sort()).toEqual(kept);
});
