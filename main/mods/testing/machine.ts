import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { onTestFinished } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import type { Machine } from '../machine.ts';

/** A PC with real folders: each drive letter is one, and "home" lies beside them. */
export async function testMachine(change: Partial<Machine> = {}) {
  const root = await mkdtemp(join(tmpdir(), 'kelvori-pc-'));
  onTestFinished(() => rm(root, { recursive: true, force: true }));
  const clock = virtualClock();
  const machine: Machine = {
    platform: 'win32',
    env: { ProgramData: join(root, 'C', 'ProgramData') },
    home: join(root, 'home'),
    driveRoot: (letter) => join(root, letter),
    run: async () => '',
    clock,
    ...change,
  };
  return {
    machine,
    clock,
    root,
    /** Creates the file and returns its whole path. */
    async file(path: string, content: string | Uint8Array = ''): Promise<string> {
      const whole = join(root, path);
      await mkdir(dirname(whole), { recursive: true });
      await writeFile(whole, content);
      return whole;
    },
    async folder(path: string): Promise<string> {
      await mkdir(join(root, path), { recursive: true });
      return join(root, path);
    },
  };
}
