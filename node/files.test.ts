/*
 * Runs the atomic write and the JSON reader on a real temporary folder while chosen calls of
 * `rename` and `readFile` are made to fail. The spied module keeps its real functions, so a queued
 * refusal is used up by one call and the disk answers again after the last one. The number of
 * refusals in the queue therefore decides whether a retry succeeds or gives up.
 */
import { readdir, readFile, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import { readJson, writeFileAtomic } from './files.ts';
import { temporaryFolder } from './testing/temporary-folder.ts';

vi.mock(import('node:fs/promises'), { spy: true });

const refusal = (code: string) => Object.assign(new Error('Not now'), { code });

// Timers fire on the next turn of the event loop whatever their delay, so retries cost the tests
// no time.
beforeEach(() => {
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((run: () => void) => setImmediate(run)) as never);
});

test('a file that somebody reads is replaced a moment later', async () => {
  const folder = await temporaryFolder();
  const file = join(folder, 'settings.json');
  await writeFileAtomic(file, 'old');
  vi.mocked(rename).mockRejectedValueOnce(refusal('EPERM')).mockRejectedValueOnce(refusal('EBUSY'));
  await writeFileAtomic(file, 'new');
  expect(await readFile(file, 'utf8')).toBe('new');

  // A full disk isn't among the held codes, so a single refusal ends the write without a second
  // attempt.
  vi.mocked(rename).mockRejectedValueOnce(refusal('ENOSPC'));
  await expect(writeFileAtomic(file, 'newer')).rejects.toThrow('Not now');
  expect(await readFile(file, 'utf8')).toBe('new');
  // The failed write has removed its temporary file, too.
  expect(await readdir(folder)).toEqual(['settings.json']);
});

test('a file that another program holds is read a moment later, and is never taken for a missing one', async () => {
  const file = join(await temporaryFolder(), 'settings.json');
  await writeFileAtomic(file, '{"language":"de"}');
  vi.mocked(readFile).mockRejectedValueOnce(refusal('EBUSY')).mockRejectedValueOnce(refusal('EPERM'));
  expect(await readJson(file)).toEqual({ language: 'de' });

  // Three waits allow four attempts, the last one after the loop; with only three refusals the
  // read would succeed.
  for (let attempt = 0; attempt < 4; attempt++) vi.mocked(readFile).mockRejectedValueOnce(refusal('EBUSY'));
  await expect(readJson(file)).rejects.toThrow('Not now');
});
