import { readdir, readFile, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { writeFileAtomic } from './files.ts';
import { temporaryFolder } from './testing/temporary-folder.ts';

vi.mock(import('node:fs/promises'), async (load) => {
  const real = await load();
  return { ...real, rename: vi.fn(real.rename) };
});

const refusal = (code: string) => Object.assign(new Error('Not now'), { code });

test('a file that somebody reads is replaced a moment later', async () => {
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((run: () => void) => setImmediate(run)) as never);
  const folder = await temporaryFolder();
  const file = join(folder, 'settings.json');
  await writeFileAtomic(file, 'old');
  vi.mocked(rename).mockRejectedValueOnce(refusal('EPERM')).mockRejectedValueOnce(refusal('EBUSY'));
  await writeFileAtomic(file, 'new');
  expect(await readFile(file, 'utf8')).toBe('new');

  vi.mocked(rename).mockRejectedValueOnce(refusal('ENOSPC'));
  await expect(writeFileAtomic(file, 'newer')).rejects.toThrow('Not now');
  expect(await readFile(file, 'utf8')).toBe('new');
  expect(await readdir(folder)).toEqual(['settings.json']);
});
