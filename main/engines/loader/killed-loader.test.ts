/*
 * Replays a kill at the recorded moments of a loader's install and removal, and checks that a
 * restart ends in a whole state. While an operation runs, the watched disk's hook copies the
 * host's root into a numbered folder for each moment. Each copy then becomes the root again, the
 * modules are loaded anew, and recovery, install or removal continues from there. The last two
 * tests need no copies: one sets up the leftovers by hand, the other lets an install fail.
 */
import { cpSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { filesBelow, temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import { CONFLICT_BACKUP_DIR } from '../../mods/install/conflict-backups.ts';
import { testEngineHost } from '../../mods/testing/engine-host.ts';
import type { LoaderInstall } from './install-loader.ts';

/**
 * The mock factories below are hoisted above the imports, so the disk they use has to be created
 * in a hoisted block too.
 */
const disk = await vi.hoisted(async () => (await import('#node/testing/watched-disk.ts')).watchedDisk());
vi.mock('node:fs/promises', async (original) => disk.watch(await original(), ['rename']));
vi.mock('node:fs', async (original) => disk.watch(await original(), ['renameSync']));

// Each restart adds listeners for the process's exit.
process.setMaxListeners(0);

/**
 * The loader brings a proxy.dll as well, so each install has to replace the streamer's and each
 * removal has to give it back. No loader file is called game.exe.
 */
const THEIRS = { 'proxy.dll': 'their filter', 'game.exe': 'exe' };

/** Simulates a restart: the disk stays, and everything in memory is gone. */
async function startAgain({ host, game }: Awaited<ReturnType<typeof testEngineHost>>) {
  // Without this the imports below would return the instances already loaded, with what they hold
  // in memory.
  vi.resetModules();
  const [engineHost, recovery, installer, remover, state, ledgers] = await Promise.all([
    import('../../mods/engine-host.ts'),
    import('../../mods/install/recover-folder.ts'),
    import('./install-loader.ts'),
    import('./remove-loader.ts'),
    import('./loader.ts'),
    import('../../mods/ledger/ledgers.ts'),
  ]);
  // The new instance has to get the host before one of the returned operations is called.
  engineHost.setEngineHost(host);
  const { signal } = new AbortController();
  const loader = { installPath: game, runtime: 'hook', mainFiles: ['hook.dll', 'proxy.dll'] };
  const file = (rel: string, text: string) => ({ rel, content: [Buffer.from(text)] });
  return {
    recover: recovery.settleInterruptedInstalls,
    owner: () => ledgers.getRuntimeOwner(game, 'hook'),
    isUnchanged: () => state.isLoaderUnchanged(loader),
    remove: () => remover.removeLoader(loader, signal),
    // Each version has a data file of its own: an update from 1 to 2 drops data/1.bin and adds
    // data/2.bin.
    install: (version: string, more: Partial<LoaderInstall> = {}) =>
      installer.installLoader({
        ...loader,
        files: [...loader.mainFiles, `data/${version}.bin`].map((rel) => file(rel, `${rel} ${version}`)),
        lasting: [file('settings.ini', `settings ${version}`)],
        incomplete: 'Incomplete',
        record: { managedByUs: true, releaseId: version },
        signal,
        ...more,
      }),
  };
}

test.each([null, '1'])(
  'killed at any moment of a loader’s install over version %s',
  { timeout: 120_000 },
  async (earlier) => {
    const moments = await temporaryFolder();
    const host = await testEngineHost();
    // Backups are left out, so that only the files in their usual places are compared.
    const look = async () => {
      const files = Object.entries(await filesBelow(host.game));
      return Object.fromEntries(files.filter(([name]) => !name.startsWith(CONFLICT_BACKUP_DIR)));
    };
    await writeFiles(host.game, THEIRS);
    const first = await startAgain(host);
    if (earlier) await first.install(earlier);
    const before = await look();
    let count = 0;
    // Set after the earlier install, so that only the install of version 2 is recorded. Folder 0
    // holds the first moment.
    disk.afterChange = () => cpSync(host.root, join(moments, String(count++)), { recursive: true });
    await first.install('2');
    // The replays below change the disk as well. With the hook still set, they would raise the
    // count that ends their own loop.
    disk.afterChange = () => {};
    const after = await look();

    for (let moment = 0; moment < count; moment++) {
      // Copying merges into an existing folder, so files of the previous replay would otherwise
      // remain.
      rmSync(host.root, { recursive: true });
      cpSync(join(moments, String(moment)), host.root, { recursive: true });
      const next = await startAgain(host);
      await next.recover();
      // Either the old state or the new one, and nothing in between.
      expect([before, after], `moment ${moment}`).toContainEqual(await look());
      // Without an earlier version, a rolled back install leaves the streamer's proxy.dll there,
      // which rightly counts as another copy.
      if (earlier) expect(await next.isUnchanged(), `moment ${moment}`).toBe(true);
      await next.install('2');
      expect(next.owner()).toMatchObject({ managedByUs: true, releaseId: '2' });
      expect((await next.remove()).failed).toEqual([]);
      // The settings are lasting files, which outlive the removal, so they are checked apart from
      // the rest.
      const { 'settings.ini': settings, ...left } = await look();
      expect([left, next.owner()], `moment ${moment}`).toEqual([THEIRS, null]);
      expect(settings).toMatch(/^settings/);
    }
  },
);

test('killed at any moment of its removal, a loader still gives way to all that it had replaced', async () => {
  const moments = await temporaryFolder();
  const host = await testEngineHost();
  // Here both main files replace one of the streamer's, so the removal has two backups to restore.
  const theirs = { ...THEIRS, 'hook.dll': 'their older one' };
  await writeFiles(host.game, theirs);
  const first = await startAgain(host);
  await first.install('1');
  let count = 0;
  disk.afterChange = () => cpSync(host.root, join(moments, String(count++)), { recursive: true });
  await first.remove();
  disk.afterChange = () => {};

  for (let moment = 0; moment < count; moment++) {
    rmSync(host.root, { recursive: true });
    cpSync(join(moments, String(moment)), host.root, { recursive: true });
    const next = await startAgain(host);
    // Files already given back don't count as a change, so a removal that was killed halfway is
    // run again.
    if (await next.isUnchanged()) await next.remove();
    // A partial match, because settings.ini stays behind.
    expect(await filesBelow(host.game), `moment ${moment}`).toMatchObject(theirs);
  }
});

test('files that a killed install left, and whose list is lost, are taken back by the next one', async () => {
  const host = await testEngineHost();
  const { install, remove } = await startAgain(host);
  const { setRuntimeOwner } = await import('../../mods/ledger/ledgers.ts');
  setRuntimeOwner(host.game, 'hook', { managedByUs: true, fingerprint: '' });
  // The hook.dll has exactly the text that version 2 writes, so it is recognised as a leftover.
  // The proxy.dll is the streamer's and has to come back.
  await writeFiles(host.game, { 'hook.dll': 'hook.dll 2', 'proxy.dll': 'their filter' });
  await install('2');
  await remove();
  expect(await filesBelow(host.game)).toEqual({ 'proxy.dll': 'their filter', 'settings.ini': 'settings 2' });
});

test('without all of its files an install is taken back, with the copy that was there', async () => {
  const host = await testEngineHost();
  const { install, owner } = await startAgain(host);
  await install('1');
  const before = [await filesBelow(host.game), owner()];
  // No list of files contains gone.dll, so the check fails only after version 2 has been written.
  await expect(install('2', { required: ['hook.dll', 'gone.dll'] })).rejects.toThrow('Incomplete');
  expect([await filesBelow(host.game), owner()]).toEqual(before);
});
