import { readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';

/** As the atomic writer names its temporary files. */
const UNFINISHED = /\.[0-9a-f]{8}\.tmp$/;

/** A process that was killed while it wrote leaves a temporary file behind. */
export async function removeUnfinishedWrites(folder: string): Promise<void> {
  const names = await readdir(folder).catch(() => []);
  const left = names.filter((name) => UNFINISHED.test(name));
  await Promise.all(left.map((name) => rm(join(folder, name), { force: true }).catch(() => {})));
}
