/*
 * Exercises the session log from its first line to the upload, with real files in a temporary
 * folder but a virtual clock and a fake service. A run that is initialized and never shut down
 * leaves its file behind, and that is how the tests make a crashed run. What was stored is read
 * back through the same search and decoding that the upload of crashed runs uses.
 */
import { EventEmitter } from 'node:events';
import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { initCrashHandlers } from './crash-handlers.ts';
import { drainCrashedSessions, findCrashedRuns } from './crashed-runs.ts';
import { decodeRecord } from './record.ts';
import { createSessionLog } from './session-log.ts';

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'kelvori-log-'));
  onTestFinished(() => rm(folder, { recursive: true, force: true }));
});

const newLog = (clock = virtualClock()) => createSessionLog({ folder, version: '1.0.0', clock });
/**
 * Takes the first file found, which is enough while a test has one run.
 */
const onDisk = async () => {
  const [file = ''] = await findCrashedRuns(folder);
  return decodeRecord(await readFile(file));
};

/**
 * Keeps each body before answering, so a test can see what was sent even when the answer is a
 * failure.
 */
function serviceAnswering(answer: ApiResult) {
  const bodies: Record<string, unknown>[] = [];
  const post = async (_path: string, body?: unknown) => {
    bodies.push(body as Record<string, unknown>);
    return answer as ApiResult<never>;
  };
  return { bodies, post };
}

test('the file holds the last 200 lines, also those from before the start', async () => {
  const log = newLog();
  log.log('info', 'gone');
  // Together with the line before, this fills the 200 places; the warning below is number 201 and
  // pushes out the oldest.
  for (let line = 1; line < 200; line++) log.log('info', `line ${line}`);
  const circular: Record<string, unknown> = {};
  circular.self = circular;
  log.log('warn', 'x'.repeat(2500), circular);
  log.noteSessionDistributor('steam');
  log.noteSessionDistributor('epic');
  log.setUserContext('user', 'stream');
  log.setUserContext('other');
  // The file is written before the collector logs its own first line, so the long warning is still
  // the last entry, cut from 2500 to 2000 characters.
  await log.initLogCollector();

  const { entries, ...record } = await onDisk();
  expect(record).toMatchObject({ clean: false, userId: 'other', streamingSessionId: 'stream' });
  expect(record.distributors).toEqual(['epic', 'steam']);
  expect(entries).toHaveLength(200);
  expect(entries[0]?.message).toBe('line 1');
  expect(entries.at(-1)?.message).toHaveLength(2000);
});

test('a write that failed is made up for at the next tick', async () => {
  const clock = virtualClock();
  const log = newLog(clock);
  // A file stands where the folder should be.
  await rm(folder, { recursive: true });
  await writeFile(folder, '');
  await log.initLogCollector();
  await rm(folder);
  await clock.advance(5000);
  // The tick starts the write but doesn't wait for the disk, so the file is polled for.
  await expect.poll(() => findCrashedRuns(folder)).toHaveLength(1);
});

test('a proper end uploads the log without names, and leaves no file, whatever the service says', async () => {
  const log = newLog();
  await log.initLogCollector();
  const requestId = '7f6b2c1e-58a4-4c0d-9a55-0d1f3c2b4a69';
  // The request id is the whole value and is kept; the path and the mail address sit inside longer
  // texts and are redacted.
  log.log('warn', 'Nothing in C:\\Users\\Mira\\Games', { requestId, error: 'mira@post.example is unknown' });
  const service = serviceAnswering(fail('NETWORK_ERROR', 'fetch failed'));
  await log.flushAndUpload(service);
  expect(service.bodies).toMatchObject([{ crashed: false, distributors: null }]);
  expect(service.bodies[0]?.entries).toMatchObject([
    { message: 'Log collector initialized' },
    {
      message: 'Nothing in C:\\Users\\<user>\\Games',
      meta: { requestId, error: '<email> is unknown' },
    },
    { message: 'Clean shutdown' },
  ]);
  expect(await readdir(folder)).toEqual([]);
});

// The number says how many files are left. A network error and the statuses 502 and 503 keep the
// log for another try; after 400 and 413 it is deleted, as the same refusal would come again.
test.each<[string, ApiResult, number]>([
  ['taken', ok({ success: true }), 0],
  ['refused', { ...fail('VALIDATION_ERROR', 'No'), status: 400 }, 0],
  ['not heard', fail('NETWORK_ERROR', 'fetch failed'), 1],
  ['met by an error page', { ...fail('SERVER_ERROR', 'Server error: 502 Bad Gateway'), status: 502 }, 1],
  ['too large for the gateway', { ...fail('SERVER_ERROR', 'Server error: 413'), status: 413 }, 0],
  ['met by a database out of order', { ...fail('DB_ERROR', 'Try later'), status: 503 }, 1],
])('the log of a crashed run that is %s by the service', async (_, answer, left) => {
  await newLog().initLogCollector();
  const service = serviceAnswering(answer);
  await drainCrashedSessions(await findCrashedRuns(folder), service);
  expect(service.bodies).toMatchObject([{ crashed: true }]);
  expect(await findCrashedRuns(folder)).toHaveLength(left);
});

test('a damaged log goes without a word, and those behind it are still sent', async () => {
  await newLog().initLogCollector();
  // Decoding this throws, so nothing is posted for it, but the file is still deleted.
  await writeFile(join(folder, 'session-0.bin'), new Uint8Array([0x88, 0xa9, 0x73]));
  const service = serviceAnswering(ok({}));
  await drainCrashedSessions(await findCrashedRuns(folder), service);
  expect(service.bodies).toHaveLength(1);
  expect(await readdir(folder)).toEqual([]);
});

test('an uncaught failure is in the file before the process ends', async () => {
  const log = newLog();
  await log.initLogCollector();
  const exits: unknown[] = [];
  // The fake exit only notes the code, so the test goes on and can read the file.
  const process = Object.assign(new EventEmitter(), { exit: (code: unknown) => exits.push(code) });
  initCrashHandlers({ ...log, process: process as unknown as NodeJS.Process });

  process.emit('unhandledRejection', 'no reason');
  expect(exits).toEqual([]);
  // This failure writes the file synchronously, and the earlier rejection, until now only in
  // memory, goes with it.
  process.emit('uncaughtException', new TypeError('It broke'));
  expect(exits).toEqual([1]);
  expect((await onDisk()).entries.slice(-2)).toMatchObject([
    { level: 'error', message: 'unhandledRejection: no reason' },
    { level: 'error', message: 'uncaughtException: It broke', meta: { name: 'TypeError' } },
  ]);
});
