import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { testEngineHost } from '../testing/engine-host.ts';
import { CONFLICT_BACKUP_DIR } from './conflict-backups.ts';

const disk = await vi.hoisted(async () => (await import('#node/testing/watched-disk.ts')).watchedDisk());

vi.mock('node:fs/promises', async (original) =>
  disk.watch(await original(), ['copyFile', 'link', 'mkdir', 'rename', 'rm', 'rmdir', 'unlink']),
);
vi.mock('node:fs', async (original) => disk.watch(await original(), ['renameSync']));

const MOD = 'https://files.example/mod.zip';
const game = { id: 'reef', name: 'Reef', modFileUrl: MOD } as CatalogGame;
const THEIRS = { 'loader.dll': 'their loader', 'settings.cfg': 'theirs' };

// Each restart adds listeners for the process's exit.
process.setMaxListeners(0);

/** Simulates a restart: the disk stays, and everything in memory is gone. */
async function startAgain(host: Awaited<ReturnType<typeof testEngineHost>>) {
  vi.resetModules();
  const [{ setEngineHost }, { settleInterruptedInstalls }, installer, { uninstallFootprint }, ledger] =
    await Promise.all([
      import('../engine-host.ts'),
      import('./recover-folder.ts'),
      import('./footprinted-install.ts'),
      import('./uninstall-footprint.ts'),
      import('../ledger/verify-footprint.ts'),
    ]);
  setEngineHost(host.host);
  const installPath = host.game;
  return {
    settleInterruptedInstalls,
    verify: () => ledger.verifyFootprint(game.id),
    async install(version: string) {
      const names = ['mods/reef/main.gd', 'loader.dll', `tools/only-${version}.dll`];
      host.serve(MOD, await makeZip(names.map((name) => ({ name, content: `${name} ${version}` }))));
      await installer.runFootprintedInstall({
        installPath,
        game,
        isExclusive: (rel) => rel.startsWith('mods/reef/'),
        async afterUnpacking(changes) {
          const write = (rel: string, text: string, options = {}) =>
            changes.write([{ rel, content: [Buffer.from(text)] }], options);
          await write('settings.cfg', 'theirs, and the mod', { untracked: true });
          await write('mods/reef/main.gd', `set up for this game, ${version}`);
        },
        signal: new AbortController().signal,
      });
    },
    uninstall: () =>
      uninstallFootprint({
        installPath,
        gameId: game.id,
        isPresent: async () => false,
        signal: new AbortController().signal,
      }),
  };
}

test.each([null, '1'])(
  'killed at any moment of an install over version %s',
  { timeout: 120_000 },
  async (earlier) => {
    const { cpSync, rmSync } = await vi.importActual<typeof import('node:fs')>('node:fs');
    const moments = await temporaryFolder();
    const host = await testEngineHost();
    const look = async () => {
      const files = Object.entries(await filesBelow(host.game));
      return Object.fromEntries(files.filter(([name]) => !name.startsWith(CONFLICT_BACKUP_DIR)));
    };
    await writeFiles(host.game, THEIRS);
    const first = await startAgain(host);
    if (earlier) await first.install(earlier);
    const before = await look();
    let count = 0;
    disk.afterChange = () => cpSync(host.root, join(moments, String(count++)), { recursive: true });
    await first.install('2');
    disk.afterChange = () => {};
    const after = await look();

    for (let part = 0; part < 1; part += 1 / 20) {
      const moment = Math.floor(part * count);
      rmSync(host.root, { recursive: true });
      cpSync(join(moments, String(moment)), host.root, { recursive: true });
      const next = await startAgain(host);
      await next.settleInterruptedInstalls();
      const settled = await look();
      expect([before, after], `moment ${moment}`).toContainEqual(settled);
      expect(await next.verify()).toMatchObject({ modifiedFiles: [], missingFiles: [] });
      await next.install('2');
      await next.uninstall();
      const left = { ...THEIRS, 'settings.cfg': 'theirs, and the mod' };
      expect(await filesBelow(host.game), `moment ${moment}`).toEqual(left);
    }
  },
);
