/*
 * Claims instances over real sockets, several within one process, each test in a temporary folder
 * of its own. `claim` releases at the end of the test whatever it got.
 */
import { mkdtemp, readdir, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { claimInstance } from './single-instance.ts';

/**
 * Read at each claim, so a test may move it; the cleanup keeps to `home`.
 */
let folder = '';
beforeEach(async () => {
  const home = await mkdtemp(join(tmpdir(), 'kelvori-instance-'));
  folder = home;
  // `tmpdir()` follows this variable outside Windows, so a socket that doesn't fit into the folder
  // still lands in the test's home.
  vi.stubEnv('TMPDIR', home);
  return () => {
    vi.unstubAllEnvs();
    return rm(home, { recursive: true, force: true });
  };
});

async function claim(args: string[] = [], onSecondStart = (_args: readonly string[]) => {}) {
  const claimed = await claimInstance(folder, args, onSecondStart);
  if (claimed) onTestFinished(() => claimed.release());
  return claimed;
}

test('a second start hands over its arguments, and the next one after the end is the first again', async () => {
  const told: (readonly string[])[] = [];
  const first = await claim([], (args) => void told.push(args));
  // Longer than one chunk of a socket.
  const args = ['kelvori://reset#a=1', 'ü\n'.repeat(50_000)];
  // JSON escapes the line breaks inside the arguments, so the only real one is that which ends the
  // message.
  expect(await claim(args)).toBeNull();
  expect(told).toEqual([args]);
  first?.release();
  expect(await claim()).not.toBeNull();
});

test.skipIf(process.platform === 'win32').each([
  ['short', ''],
  ['short in letters and long in bytes', 'ü'.repeat(45)],
])('of two starts after a killed run, one gets its place: the path is %s', async (_, name) => {
  const home = folder;
  // 45 letters make 90 bytes, and "/instance.sock" adds 14: over the limit of 100 even without the
  // home.
  folder = join(home, name);
  const killed = await claim();
  const sockets = (await readdir(home, { recursive: true })).filter((file) => file.endsWith('.sock'));
  const socket = join(home, sockets[0] ?? '');
  // Closing a server removes its socket file. Moved away and back, the file stays with nobody
  // listening, as after a kill.
  await rename(socket, `${home}/kept`);
  killed?.release();
  await rename(`${home}/kept`, socket);
  const claims = await Promise.all([claim(), claim()]);
  expect(claims.filter(Boolean)).toHaveLength(1);
});
