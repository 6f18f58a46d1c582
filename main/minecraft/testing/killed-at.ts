import { cpSync } from 'node:fs';
import { cp, rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { testServers } from './test-servers.ts';

type Servers = Pick<Awaited<ReturnType<typeof testServers>>, 'machine' | 'reopen'>;

const PARTS = ['servers', 'data'];

/**
 * Does the work, then restores the disk as it was after each change, as if the application had been killed there, and
 * calls `look` with a restarted manager.
 */
export async function afterEachKill(
  { machine: { home }, reopen }: Servers,
  disk: { afterChange(): void },
  work: () => Promise<unknown>,
  look: (manager: ReturnType<typeof reopen>) => Promise<void>,
): Promise<void> {
  const moments: string[] = [];
  disk.afterChange = () => {
    const moment = join(home, `moment-${moments.length}`);
    for (const part of PARTS) cpSync(join(home, part), join(moment, part), { recursive: true });
    moments.push(moment);
  };
  await work().finally(() => {
    disk.afterChange = () => {};
  });
  if (!moments.length) throw new Error('The work changed nothing.');

  for (const moment of moments) {
    for (const part of PARTS) await rm(join(home, part), { recursive: true });
    await cp(moment, home, { recursive: true });
    await look(reopen());
  }
}
