import { join } from 'node:path';
import { createElectron } from '../electron/index.ts';
import { contract } from './contract.ts';
import { startElsewhere } from './elsewhere.ts';
import { steerPages } from './steered-pages.ts';

/** Runs the contract inside Electron, and writes one line for each duty. */
const [folder = '.'] = process.argv.slice(-1);
const bridgeFile = join(folder, 'bridge.js');
const runtime = createElectron({ userData: join(folder, 'user-data'), resources: folder, bridgeFile });

async function run(): Promise<void> {
  await runtime.ready();
  const pages = await steerPages(runtime, bridgeFile);
  const tools = { runtime, pages, server: await startElsewhere() };
  for (const [duty, check] of Object.entries(contract)) {
    const error = await check(tools).then(
      () => null,
      (reason) => String(reason?.stack ?? reason),
    );
    console.log(JSON.stringify({ duty, error }));
  }
  await pages.remove();
  await runtime.exit(0);
}
// Not awaited: Electron becomes ready only when this file has been read to its end.
void run();
