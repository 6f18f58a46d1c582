/*
 * Runs the runtime contract once inside a real Electron process and turns the JSON lines it prints
 * into one test per duty. The tests run nothing themselves: they look up what the shared run left
 * in `outcomes`.
 */
import { execFile } from 'node:child_process';
import { rm } from 'node:fs/promises';
import { promisify } from 'node:util';
import { beforeAll, describe, expect, test } from 'vitest';
import { findElectron } from '#runtime/electron/find-electron.mjs';
import { contract } from '#runtime/testing/contract.ts';
import { buildForContract } from '../harness/runtime-build.ts';

const electron = findElectron();

describe.skipIf(!electron)(electron ? 'Electron' : 'Electron, which is not installed here', () => {
  const outcomes = new Map<string, string | null>();
  beforeAll(async () => {
    const { folder, buildElectronRun } = await buildForContract();
    // Chromium will not start as root with its sandbox on.
    const asRoot = process.getuid?.() === 0 ? ['--no-sandbox'] : [];
    const run = promisify(execFile)(electron ?? '', [...asRoot, await buildElectronRun(), folder]);
    const { stdout } = await run;
    for (const line of stdout.split('\n').filter((text) => text.startsWith('{"duty"'))) {
      const { duty, error } = JSON.parse(line);
      outcomes.set(duty, error);
    }
    await rm(folder, { recursive: true, force: true });
  });

  // A duty without a printed line yields undefined, which fails here just as an error text does.
  test.each(Object.keys(contract))('%s', (duty) => expect(outcomes.get(duty)).toBeNull());
});
