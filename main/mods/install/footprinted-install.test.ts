/*
 * Runs whole installs, updates and uninstalls against a temporary game folder and a served zip,
 * then compares the folder, the backup copies and, where it matters, the ledgers with what was
 * there before. `gameFolder` supplies the operations and a view of the result, and `mod` makes the
 * archive of a version. The first tests follow ownership across several versions; the later ones
 * break or stop an install and expect the former state back, at the latest after the next
 * operation.
 */
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { MadeFile } from '#node/testing/make-zip.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { getInstall } from '../ledger/ledgers.ts';
import { testEngineHost } from '../testing/engine-host.ts';
import { CONFLICT_BACKUP_DIR } from './conflict-backups.ts';
import type { FootprintedInstall } from './footprinted-install.ts';
import { runFootprintedInstall } from './footprinted-install.ts';
import { uninstallFootprint } from './uninstall-footprint.ts';

const URL_OF_MOD = 'https://files.example/mod.zip';
const game = { id: 'reef', name: 'Reef', modFileUrl: URL_OF_MOD } as CatalogGame;
/**
 * `loader.dll` collides with a file of the mod, while `mods/other` lies beside the mod's exclusive
 * folder and must never be claimed with it.
 */
const THEIRS = { 'game.exe': 'exe', 'loader.dll': 'their loader', 'mods/other/x.ini': 'theirs' };

async function gameFolder(files: Record<string, string> = THEIRS) {
  const host = await testEngineHost();
  await writeFiles(host.game, files);
  return {
    ...host,
    install: async (files: MadeFile[], options: Partial<FootprintedInstall> = {}) => {
      host.serve(URL_OF_MOD, await makeZip(files));
      const isExclusive = (rel: string) => rel.toLowerCase().startsWith('mods/reef/');
      return runFootprintedInstall({
        installPath: host.game,
        game,
        isExclusive,
        signal: new AbortController().signal,
        ...options,
      });
    },
    uninstall: () =>
      uninstallFootprint({
        installPath: host.game,
        gameId: game.id,
        isPresent: async () => false,
        signal: new AbortController().signal,
      }),
    /** The folder's files and the backup copies, apart. */
    async look() {
      // A copy's path starts with the backup folder and the run's folder, whose name depends on
      // the time. Dropping both turns `.kvr-conflict-backups/<run>/loader.dll` into `loader.dll`.
      const all = Object.entries(await filesBelow(host.game));
      const isCopy = ([name]: [string, string]) => name.startsWith(CONFLICT_BACKUP_DIR);
      return {
        files: Object.fromEntries(all.filter((file) => !isCopy(file))),
        copies: all.filter(isCopy).map(([name, text]) => [name.split('/').slice(2).join('/'), text]),
      };
    },
  };
}

/**
 * The content names file and version, as in "loader.dll 1", so each version has other hashes and a
 * leftover shows where it came from.
 */
const mod = (version: string, ...more: string[]): MadeFile[] =>
  ['mods/reef/main.gd', 'loader.dll', ...more].map((name) => ({ name, content: `${name} ${version}` }));

test('install, update and uninstall: the streamer has back what was there', async () => {
  const { install, uninstall, look, temp } = await gameFolder();
  expect(await install(mod('1', 'old.dll'))).toMatchObject({ filesWritten: 3 });
  expect(await look()).toEqual({
    files: {
      ...THEIRS,
      'loader.dll': 'loader.dll 1',
      'mods/reef/main.gd': 'mods/reef/main.gd 1',
      'old.dll': 'old.dll 1',
    },
    copies: [['loader.dll', 'their loader']],
  });
  // `old.dll` is the one file that version 2 lacks, hence one reaped. The copy of the streamer's
  // loader has to outlive this update, since the uninstall below restores it.
  expect(await install(mod('2', 'new.dll'))).toEqual({
    success: true,
    filesWritten: 3,
    reaped: 1,
    reapFailed: 0,
  });
  expect(await uninstall()).toEqual({ removed: ['mods/reef/main.gd', 'new.dll'], failed: [] });
  expect(await look()).toEqual({ files: THEIRS, copies: [] });
  expect([getInstall(game.id), await filesBelow(temp)]).toEqual([null, {}]);
});

test('a file of the streamer’s that was the same as the mod’s survives the next version, too', async () => {
  const theirs = { ...THEIRS, 'loader.dll': 'loader.dll 1' };
  const { install, uninstall, look } = await gameFolder(theirs);
  await install(mod('1'));
  expect(await look()).toMatchObject({ copies: [] });
  // Version 1 matched the streamer's file, so nothing was replaced and no copy was made. Version 2
  // is the first to replace it and has to make the copy; version 3 must keep that backup instead
  // of taking version 2's content for the streamer's.
  await install(mod('2'));
  await install(mod('3'));
  await uninstall();
  expect(await look()).toEqual({ files: theirs, copies: [] });
});

test('files of the mod stay the mod’s, though the ledgers have forgotten them or they were damaged', async () => {
  const { install, uninstall, look, data } = await gameFolder({
    ...THEIRS,
    'mods/reef/main.gd': 'from a lost ledger',
    'mods/reef/left.gd': 'x',
  });
  await install(mod('1', 'own.dll'));
  await writeFiles(join(data, '..', 'game'), { 'own.dll': 'damaged by an antivirus' });
  // The damaged file no longer has the recorded hash, and its name now differs in case. It still
  // counts as the mod's, because the former footprint is looked up by lower-case path and says
  // that the file hadn't been there before.
  await install(mod('1', 'Own.dll'));
  expect((await uninstall()).removed).toEqual(['Own.dll', 'mods/reef/main.gd']);
  const { files } = await look();
  expect(files['loader.dll']).toBe('their loader');
  expect(files['mods/reef/main.gd']).toBeUndefined();
});

type Failure = [string, MadeFile[], Partial<FootprintedInstall>, RegExp];
const harmless = mod('2');
test.each<Failure>([
  ['climbs out', [...harmless, { name: '../out.txt' }], {}, /\.\.\/out/],
  ['holds a link', [...harmless, { name: 'a', content: '/tmp', link: true }], {}, /symbolic link/],
  [
    'holds a file too many',
    harmless,
    { archive: { allowedFiles: ['loader.dll'], label: 'Reef' } },
    /^The Reef mod archive contains an unexpected file: mods\/reef\/main\.gd$/,
  ],
  [
    'holds a file twice',
    [...harmless, { name: 'LOADER.dll' }],
    { archive: { allowedFiles: ['loader.dll', 'mods/reef/main.gd'] } },
    /^The mod mod archive contains a duplicate file: LOADER\.dll$/,
  ],
  [
    'lacks a file',
    harmless,
    { archive: { allowedFiles: ['loader.dll', 'mods/reef/main.gd', 'B', 'c'] } },
    /is missing: B, c$/,
  ],
  ['meets a folder in its place', [...harmless, { name: 'mods/other' }], {}, /mods\/other/],
  [
    'loses a file to an antivirus',
    [...harmless, { name: 'deep/er/new.dll' }],
    { afterUnpacking: ({ installPath }) => rm(join(installPath, 'deep/er/new.dll')) },
    /removed or changed right after they were written.*: deep\/er\/new\.dll\./,
  ],
  [
    'cannot be registered',
    harmless,
    {
      // Two writes to the same file in one run: only the first copies the old content aside, so
      // the rollback has to yield "exe" and not "once". Being untracked, the file enters no
      // footprint.
      async afterUnpacking(changes) {
        const edit = (text: string) =>
          changes.write([{ rel: 'game.exe', content: [Buffer.from(text)] }], { untracked: true });
        await edit('once');
        await edit('twice');
        throw new Error('No');
      },
    },
    /^No$/,
  ],
])('an install that %s changes nothing', async (_, files, options, message) => {
  const { install, look, temp, data } = await gameFolder();
  // Each failure is tried on a folder without the mod and again over version 1, where the rollback
  // must bring back the mod's older files and records, too.
  for (const before of [[], mod('1')]) {
    if (before.length) await install(before);
    const state = async () => {
      // A ledger that doesn't exist yet equals an empty one, so a failed first install may leave
      // an empty file but no entry.
      const { 'installs.json': installs, 'footprints.json': footprints } = await filesBelow(data);
      return {
        ...(await look()),
        temp: await filesBelow(temp),
        ledgers: [installs ?? '{}', footprints ?? '{}'],
      };
    };
    const former = await state();
    await expect(install(files, options)).rejects.toThrow(message);
    expect(await state()).toEqual(former);
  }
});

test('a cut download changes nothing', async () => {
  const { host, install, look } = await gameFolder();
  // The request itself succeeds; the error comes only when the body is read.
  const body = new ReadableStream({
    start(controller) {
      controller.enqueue(Buffer.from('PK'));
      controller.error(new Error('net::ERR_CONNECTION_RESET'));
    },
  });
  host.fetch = async () => new Response(body);
  await expect(install(mod('1'))).rejects.toThrow(
    'The mod download was interrupted (net::ERR_CONNECTION_RESET). Check your connection and try again.',
  );
  expect(await look()).toEqual({ files: THEIRS, copies: [] });
});

test.each([
  ['in time', 0],
  ['too late, so that the next operation has to do it', 5000],
])('a stopped install is taken back %s', async (_, delay) => {
  const { install, uninstall, look } = await gameFolder();
  await install(mod('1'));
  const before = await look();
  // The time allowed for rolling back after a stop is measured on this clock, so the late case
  // needs no real waiting.
  const clock = virtualClock();
  const stop = new AbortController();
  const reason = new Error('Took too long');
  const stopped = install(mod('2', 'more.dll'), {
    signal: stop.signal,
    clock,
    // All files of version 2 are in their places by now. The hook returns normally, and the
    // install notices the stop at its last check before the ledgers are written, so they still
    // describe version 1.
    async afterUnpacking() {
      stop.abort(reason);
      await clock.advance(delay);
    },
  });
  await expect(stopped).rejects.toBe(reason);
  const after = await look();
  // When the time is up, the new files stay where they are, and the journal on the disk lets the
  // next operation roll them back.
  if (delay) expect(after.files['more.dll']).toBe('more.dll 2');
  else expect(after).toEqual(before);
  // `more.dll` isn't among the removed files: it was taken back with the stopped run and never got
  // into a footprint. `loader.dll` is missing here because it is restored, not removed.
  expect(await uninstall()).toEqual({ removed: ['mods/reef/main.gd'], failed: [] });
  expect((await look()).files).toEqual(THEIRS);
});
