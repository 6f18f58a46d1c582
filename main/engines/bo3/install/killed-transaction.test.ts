/*
 * Checks that an install can be cut off at a disk change without leaving half a mod or harming the
 * player's files. Watched file system functions call disk.afterChange, which one test uses to copy
 * the whole disk and the other to abort the install. The first test then goes through the copies,
 * restarts from some of them with fresh modules, and expects an uninstall to leave just the
 * player's files. The second keeps one handler running and compares the folder after each stop.
 */
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { testEngineHost } from '../../../mods/testing/engine-host.ts';
import { blackOps3 } from '../testing/black-ops-3-host.ts';
import { eventBatch, MOD_URL, releaseFiles } from '../testing/release.ts';

/**
 * Hoisted because the vi.mock factories run before this module's ordinary constants are set.
 */
const disk = await vi.hoisted(async () => (await import('#node/testing/watched-disk.ts')).watchedDisk());

vi.mock('node:fs/promises', async (original) =>
  disk.watch(await original(), ['copyFile', 'mkdir', 'open', 'rename', 'rm', 'rmdir']),
);
vi.mock('node:fs', async (original) => disk.watch(await original(), ['mkdirSync', 'renameSync']));

// Each restart adds listeners for the process's exit.
process.setMaxListeners(0);

const MOD = 'mods/kelvori';
const THEIRS = { 'BlackOps3.exe': 'program', 'players/bindings_0.cfg': 'bind W "+forward"\n' };

/** Simulates a restart: the disk stays, and everything in memory is gone. */
async function startAgain(host: Awaited<ReturnType<typeof testEngineHost>>) {
  // Clears the module cache, so that the imports below run the modules' code anew and start with
  // empty state.
  vi.resetModules();
  const [{ setEngineHost }, { settleInterruptedInstalls }, { createCallOfDutyZombiesHandler }] =
    await Promise.all([
      import('../../../mods/engine-host.ts'),
      import('../../../mods/install/recover-folder.ts'),
      import('../black-ops-3-handler.ts'),
    ]);
  // The fresh modules don't know the host yet, so it has to be set before interrupted installs are
  // settled.
  setEngineHost(host.host);
  await settleInterruptedInstalls();
  const { installMod, uninstall } = createCallOfDutyZombiesHandler();
  const gameOf = (modVersion: string) =>
    ({ ...blackOps3, modVersion, modFileUrl: MOD_URL }) as unknown as CatalogGame;
  const newSignal = () => new AbortController().signal;
  return {
    async install(version: string, signal = newSignal()) {
      const files = Object.entries(releaseFiles(version));
      const made = files.map(([name, content]) => ({ name: `${MOD}/${name}`, content }));
      // Each version is served at the same address, so only the content and modVersion tell them
      // apart.
      host.serve(MOD_URL, await makeZip(made));
      return installMod?.(host.game, gameOf(version), signal);
    },
    uninstall: () => uninstall?.(host.game, gameOf('1.0'), newSignal()),
  };
}

test.each([null, '1.0'])(
  'killed at any moment of an install over version %s, after which the game was played',
  { timeout: 120_000 },
  async (earlier) => {
    // The real functions, so that taking and restoring copies doesn't go through the watched
    // module.
    const { cpSync, rmSync } = await vi.importActual<typeof import('node:fs')>('node:fs');
    const moments = await temporaryFolder();
    const host = await testEngineHost();
    const active = join(host.game, MOD);
    const play = (number: number) => writeFiles(active, { 'kvr_event.cfg': eventBatch(number) });
    await writeFiles(host.game, THEIRS);
    const first = await startAgain(host);
    if (earlier) {
      await first.install(earlier);
      await play(41);
    }
    let count = 0;
    // Copy 0 shows the disk after the first change, copy 1 after the second, and so on.
    disk.afterChange = () => cpSync(host.root, join(moments, String(count++)), { recursive: true });
    await first.install('2.0');
    disk.afterChange = () => {};

    // Without an earlier version both entries are 2.0; otherwise 1.0 is allowed too. The event
    // file is blanked on both sides, as its content changes with play.
    const whole = [earlier ?? '2.0', '2.0'].map((version) => ({
      ...releaseFiles(version),
      'kvr_event.cfg': '',
    }));
    for (let moment = 0; moment < count; moment++) {
      // It is fine for the folder to be absent at some moment, but a folder that exists must hold
      // a whole version.
      const present = await filesBelow(join(moments, String(moment), 'game', MOD)).catch(() => null);
      if (present) expect(whole, `moment ${moment}`).toContainEqual({ ...present, 'kvr_event.cfg': '' });
    }

    for (let part = 0; part < 1; part += 1 / 24) {
      // Takes about 24 evenly spaced copies: with 100 changes, 0, 4, 8, 12, 16 and so on.
      const moment = Math.floor(part * count);
      rmSync(host.root, { recursive: true });
      cpSync(join(moments, String(moment)), host.root, { recursive: true });
      const next = await startAgain(host);
      if (await filesBelow(active).catch(() => null)) await play(42);
      // Odd copies go through another install first, even ones straight to the uninstall.
      if (moment % 2) await next.install('2.0');
      await next.uninstall();
      const { 'mods/': _, ...left } = await filesBelow(host.game);
      expect(left, `moment ${moment}`).toEqual(THEIRS);
    }
  },
);

test('stopped at any moment, an install leaves the former mod or the new one', async () => {
  const host = await testEngineHost();
  await writeFiles(host.game, THEIRS);
  const { install } = await startAgain(host);
  let changes = 0;
  // Counts the changes of one whole install, which bounds the stops tried below: the 1st, 5th, 9th
  // and so on.
  disk.afterChange = () => void changes++;
  await install('1.0');
  for (let stopAt = 1; stopAt < changes; stopAt += 4) {
    const stop = new AbortController();
    let made = 0;
    disk.afterChange = () => {
      if (++made === stopAt) stop.abort(new Error('Stopped.'));
    };
    const outcome = await install('2.0', stop.signal).catch((error) => error.message);
    disk.afterChange = () => {};
    // A caught error arrives as its message, a string, and means that 1.0 must still be there. A
    // stop that came too late gives a result instead, and then 2.0 must be whole.
    const version = typeof outcome === 'string' ? '1.0' : '2.0';
    const files = Object.entries(releaseFiles(version)).map(([name, text]) => [`${MOD}/${name}`, text]);
    expect(await filesBelow(host.game), `change ${stopAt}`).toEqual({
      ...THEIRS,
      ...Object.fromEntries(files),
    });
    // Puts 1.0 back, so that the next stop again interrupts a change from 1.0 to 2.0.
    await install('1.0');
  }
});
