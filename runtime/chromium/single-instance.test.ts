import { mkdtemp, readdir, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { claimInstance } from './single-instance.ts';

let folder = '';
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'kelvori-instance-'));
  return () => rm(folder, { recursive: true, force: true });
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
  expect(await claim(args)).toBeNull();
  expect(told).toEqual([args]);
  first?.release();
  expect(await claim()).not.toBeNull();
});

test.skipIf(process.platform === 'win32')(
  'of two starts after a killed run, one gets its place',
  async () => {
    const killed = await claim();
    const [socket = ''] = await readdir(folder);
    await rename(join(folder, socket), join(folder, 'kept'));
    killed?.release();
    await rename(join(folder, 'kept'), join(folder, socket));
    const claims = await Promise.all([claim(), claim()]);
    expect(claims.filter(Boolean)).toHaveLength(1);
  },
);
