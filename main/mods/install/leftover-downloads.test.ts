import { readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { removeLeftoverDownloads } from './leftover-downloads.ts';

test('only old archives of our own are removed', async () => {
  const folder = await temporaryFolder();
  const kept = ['kvr-mod-9000000.zip', 'other-1.zip'];
  for (const name of [...kept, 'kvr-mod-1.zip', 'kvr-mod-2.zip.part'])
    await writeFile(join(folder, name), '');
  await removeLeftoverDownloads(folder, 9_000_001);
  expect((await readdir(folder)).sort()).toEqual(kept);
});
