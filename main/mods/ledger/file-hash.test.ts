import { utimes, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { expect, onTestFinished, test, vi } from 'vitest';
import { temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import { createFileHasher, hashSourceUrl } from './file-hash.ts';
import { createHashWorker } from './hash-worker.ts';

const sha256 = hashSourceUrl;

test('an unchanged file is hashed once, until somebody says that it changed', async () => {
  const { hashFile, hashFileAsync, forgetFileHash } = createFileHasher();
  const path = join(await temporaryFolder(), 'a');
  const write = async (text: string) => {
    await writeFile(path, text);
    await utimes(path, 1, 1);
  };
  await write('one');
  expect(await hashFileAsync(path)).toBe(sha256('one'));
  await write('two');
  expect(hashFile(path)).toBe(sha256('one'));
  expect(await hashFileAsync(path, { bypassCache: true })).toBe(sha256('two'));
  expect(await hashFileAsync(path)).toBe(sha256('one'));
  forgetFileHash(path);
  expect(await hashFileAsync(path)).toBe(sha256('two'));
  expect([hashFile(`${path}x`), await hashFileAsync(`${path}x`)]).toEqual([null, null]);
});

test('when the worker dies, everybody who waits still gets an answer, and a third death is final', async () => {
  const complaints = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => complaints.mockRestore());
  let spawned = 0;
  const requestWorkerHash = createHashWorker(() => {
    spawned++;
    return new Worker("require('node:worker_threads').parentPort.once('message', () => process.exit(1))", {
      eval: true,
    });
  });
  const { hashFileAsync } = createFileHasher(requestWorkerHash);
  const folder = await temporaryFolder();
  await writeFiles(folder, { a: 'a', b: 'b', c: 'c' });
  for (let round = 0; round < 5; round++) {
    const digests = ['a', 'b', 'c'].map((name) => hashFileAsync(join(folder, name), { bypassCache: true }));
    expect(await Promise.all(digests)).toEqual(['a', 'b', 'c'].map(sha256));
  }
  expect(spawned).toBe(3);
  expect(complaints.mock.calls.map(([text]) => text)).toEqual([
    '[install-state] hash worker died (2 respawns left):',
    '[install-state] hash worker died (1 respawn left):',
    '[install-state] hash worker died (0 respawns left — in-process fallback for the rest of the session):',
  ]);
});
