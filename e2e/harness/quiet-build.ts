import { cp, mkdir, readFile, rm, symlink, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Page code and data that a window would load ahead in idle moments are loaded when they are needed. */
const NO_IDLE_WORK = 'window.requestIdleCallback = () => 0;\n';

/**
 * The application for tests that open a page or two: to load all of them ahead took a sixth of the processor time, at
 * moments that no test could foresee.
 */
export async function setup(): Promise<(() => Promise<void>) | undefined> {
  const whole = process.env.KELVORI_BUILD;
  if (!whole) return;
  // A build's folder is named after the process that uses it.
  const folder = join(dirname(whole), String(process.pid));
  await rm(folder, { recursive: true, force: true });
  await mkdir(folder);
  for (const part of ['launcher', 'stream-page'])
    await symlink(join(whole, part), join(folder, part), 'junction');
  for (const part of ['main', 'bridge']) await cp(join(whole, part), join(folder, part), { recursive: true });
  const bridge = join(folder, 'bridge', 'launcher.js');
  await writeFile(bridge, NO_IDLE_WORK + (await readFile(bridge, 'utf8')));
  process.env.KELVORI_BUILD = folder;
  process.env.KELVORI_WHOLE_BUILD = whole;
  return () => rm(folder, { recursive: true, force: true });
}
