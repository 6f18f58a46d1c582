import { mkdir, open, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import type { RunningProcess } from '../../mods/diagnose/process-scan.ts';
import { clearFootprint, getInstallPath } from '../../mods/ledger/ledgers.ts';
import { verifyFootprint } from '../../mods/ledger/verify-footprint.ts';
import { testEngineHost } from '../../mods/testing/engine-host.ts';
import { createCallOfDutyZombiesHandler } from './black-ops-3-handler.ts';
import { blackOps3, GAME_ID } from './testing/black-ops-3-host.ts';
import { eventBatch, LANGUAGES, MOD_URL, releaseFiles } from './testing/release.ts';

const locked = vi.hoisted(() => new Set<string>());

/** Fails like Windows while another program locks a file. */
vi.mock('node:fs/promises', async (original) => {
  const real = await original<typeof import('node:fs/promises')>();
  const unlink = async (path: string) => {
    if (!locked.has(path)) return real.unlink(path);
    throw Object.assign(new Error(`EBUSY: ${path}`), { code: 'EBUSY' });
  };
  return { ...real, unlink };
});

type Release = Record<string, string>;
const NOW = 1_000_000;
const THEIRS = { 'BlackOps3.exe': 'program', 'mods/other/zone/a.ff': 'theirs' };

async function installedGame() {
  const host = await testEngineHost();
  await writeFiles(host.game, THEIRS);
  const programs: RunningProcess[] = [];
  const scripts: string[][] = [];
  const answers = {
    scan: true,
    byName: false as boolean | null,
    script: null as string | null,
    commandLine: '',
  };
  const handler = createCallOfDutyZombiesHandler({
    platform: 'win32',
    clock: virtualClock(NOW),
    run: async (program, args) => {
      scripts.push([program, ...args]);
      if (answers.script) throw new Error(`Command failed: ${program} -File a.ps1\n${answers.script}\n`);
      return '';
    },
    listRunningProcesses: async () => (answers.scan ? programs : null),
    isWindowsProcessRunningByName: async () => answers.byName,
    commandLineOf: async () => answers.commandLine,
    findSteamGameInstallPath: async () => host.game,
    findSteamInstallDir: async () => '/steam',
  });
  const game = (modVersion = '1.0') =>
    ({ ...blackOps3, modVersion, modFileUrl: MOD_URL }) as unknown as CatalogGame;
  const newSignal = () => new AbortController().signal;
  const { game: folder, serve } = host;
  return {
    host: host.host,
    root: host.root,
    folder,
    active: join(folder, 'mods', 'kelvori'),
    handler,
    game,
    programs,
    scripts,
    answers,
    /** Installs a release, with some of its files or its archive in another form. */
    async install(version: string, change: Release = {}, tamper: (archive: Buffer) => void = () => {}) {
      const files = Object.entries({ ...releaseFiles(version), ...change });
      const made = files.map(([name, content]) => ({ name: `mods/kelvori/${name}`, content }));
      const archive = await makeZip(made);
      tamper(archive);
      serve(MOD_URL, archive);
      return handler.installMod?.(folder, game(version), newSignal());
    },
    uninstall: async () => handler.uninstall?.(folder, game(), newSignal()),
    inspect: async () => handler.inspect?.(folder, game()),
    details: async () => (await handler.detect?.(game()))?.[0]?.details,
  };
}

test('the mod is installed, played, updated and removed without a trace', async () => {
  const { install, uninstall, inspect, details, active, folder } = await installedGame();
  expect(await details()).toEqual(['BlackOps3.exe', 'Kelvori mod not installed']);
  expect(await install('1.0', releaseFiles('1.0', LANGUAGES))).toMatchObject({ filesWritten: 30 });
  expect(await details()).toEqual(['BlackOps3.exe', 'Kelvori mod installed']);
  await writeFiles(active, { 'kvr_event.cfg': eventBatch(41) });
  expect(await verifyFootprint(GAME_ID)).toMatchObject({ ownedFileCount: 30, modifiedFiles: [] });

  expect(await install('2.0')).toMatchObject({ filesWritten: 8 });
  expect(await filesBelow(active)).toEqual(releaseFiles('2.0'));
  expect(await inspect()).toMatchObject({ installed: true, installedVersion: '2.0' });

  await writeFiles(active, { 'kvr_event.cfg': eventBatch(42) });
  expect((await uninstall())?.removed).toHaveLength(8);
  expect(await filesBelow(folder)).toEqual(THEIRS);
  expect(getInstallPath(GAME_ID)).toBeNull();
});

test('a release that the game should not run is refused, and the installed one stays', async () => {
  const { install, active } = await installedGame();
  await install('1.0');
  const lines = releaseFiles('2.0')['kvr_launch.cfg'] ?? '';
  const refusals: [Release, string][] = [
    [{ 'kelvori-version.txt': '2.1' }, 'catalog expects 2.0, archive contains 2.1.'],
    [{ 'kelvori-version.txt': '2..0' }, 'BO3 runtime version marker is invalid.'],
    [{ 'zone/en_zm_mod.ff': '' }, 'BO3 compiled fastfile is empty: zone/en_zm_mod.ff'],
    [{ 'kvr_event.cfg': '' }, 'BO3 runtime file is empty: kvr_event.cfg'],
    [{ 'kvr_event.cfg': eventBatch(1) }, 'BO3 release inbox must not contain a queued event.'],
    [{ 'kvr_launch.cfg': lines.replace('"24"', '"32"') }, 'BO3 launch config contains unsafe'],
    [{ 'zm_mod.cfg': 'bind F8 "quit"\nexec kvr_launch.cfg' }, 'BO3 mod config contains unsafe'],
  ];
  for (const [change, fault] of refusals) await expect(install('2.0', change)).rejects.toThrow(fault);

  // The size in the archive's list of files.
  const understate = (archive: Buffer) => void archive.writeUInt32LE(3, archive.indexOf('PK\x01\x02') + 24);
  await expect(install('2.0', {}, understate)).rejects.toThrow(
    'BO3 mod archive entry size did not match its header: "mods/kelvori/zone/core_mod.ff"',
  );
  expect(await filesBelow(active)).toEqual(releaseFiles('1.0'));
});

test('what somebody changed is neither replaced nor removed', async () => {
  const { install, uninstall, active } = await installedGame();
  await install('1.0');
  await writeFiles(active, { 'zone/core_mod.ff': 'mine' });
  await expect(install('2.0')).rejects.toThrow(
    'Refusing to replace a modified BO3 mod file: mods/kelvori/zone/core_mod.ff',
  );
  expect((await uninstall())?.removed).toHaveLength(7);
  expect(await filesBelow(active)).toEqual({ 'zone/core_mod.ff': 'mine' });
  await expect(install('1.0')).rejects.toThrow('is not owned by Kelvori');
});

test('a tree of two versions is not taken for either', async () => {
  const { install, active } = await installedGame();
  await install('1.0');
  await writeFiles(active, { 'zone/core_mod.ff': releaseFiles('2.0')['zone/core_mod.ff'] ?? '' });
  await expect(install('2.0')).rejects.toThrow('Refusing to replace a mixed-version BO3 mod tree.');
});

test('after its records were lost, the same release takes its files back', async () => {
  const { install, uninstall, folder } = await installedGame();
  await install('1.0');
  clearFootprint(folder, GAME_ID);
  await expect(uninstall()).rejects.toThrow('Install the mod once more, then remove it.');
  await install('1.0');
  expect((await uninstall())?.removed).toHaveLength(8);
  expect(await filesBelow(folder)).toEqual(THEIRS);
});

test('the game has to be closed, also when it was started during the download', async () => {
  const { install, uninstall, answers, programs, host, folder } = await installedGame();
  const close = 'Close Call of Duty: Black Ops III before installing or removing this mod.';
  const { fetch } = host;
  host.fetch = (...request) => {
    programs.push({ path: join(folder, 'blackops3.exe').toLowerCase(), started: 1 });
    return fetch(...request);
  };
  await expect(install('1.0')).rejects.toThrow(close);
  expect(await filesBelow(folder)).toEqual(THEIRS);
  await expect(uninstall()).rejects.toThrow(close);

  answers.scan = false;
  answers.byName = null;
  await expect(uninstall()).rejects.toThrow('could not verify that Black Ops III is closed');
  answers.byName = false;
  expect(await uninstall()).toMatchObject({ failed: [] });
});

test('an uninstall that a locked file stopped is finished by the next one', async () => {
  const { install, uninstall, active, folder } = await installedGame();
  await install('1.0');
  const bindings = join(folder, 'players', 'bindings_0.cfg');
  // In the player's own code page.
  const before = Buffer.from('bind W "+forward" // vorw\xe4rts\r\n', 'latin1');
  await mkdir(join(folder, 'players'));
  await writeFile(`${bindings}.kelvori-backup`, before);
  await writeFile(bindings, Buffer.concat([before, Buffer.from('bind F8 "exec kvr_event.cfg"\n')]));
  await writeFile(join(folder, 'players', 'bindings_1.cfg'), 'bind F8 "exec kvr_event.cfg"\n');

  locked.add(join(active, 'zone', 'core_mod.ff'));
  expect(await uninstall()).toMatchObject({ failed: ['mods/kelvori/zone/core_mod.ff'] });
  expect(await readFile(bindings, 'latin1')).toContain('bind F8');
  locked.clear();
  const reader = await open(bindings);
  expect(await uninstall()).toMatchObject({ removed: ['mods/kelvori/zone/core_mod.ff'], failed: [] });
  expect(await readFile(bindings)).toEqual(before);
  // Replaced, never written over: a crash in between would cost the player all of their keys.
  expect(await reader.readFile('latin1')).toContain('bind F8');
  await reader.close();
  await rm(join(folder, 'players'), { recursive: true });
  expect(await filesBelow(folder)).toEqual(THEIRS);
});

test('an install finishes an uninstall that a locked file stopped', async () => {
  const { install, uninstall, active } = await installedGame();
  await install('1.0');
  locked.add(join(active, 'kvr_event.cfg'));
  await writeFiles(active, { 'kvr_event.cfg': eventBatch(41) });
  expect(await uninstall()).toMatchObject({ failed: ['mods/kelvori/kvr_event.cfg'] });
  await expect(install('2.0')).rejects.toThrow(
    'Could not remove: mods/kelvori/kvr_event.cfg. Close the game and try again.',
  );
  locked.clear();
  await install('2.0');
  expect(await filesBelow(active)).toEqual(releaseFiles('2.0'));
});

test('only the folder of the Steam edition is taken', async () => {
  const { handler, game, root } = await installedGame();
  const objection = (folder: string) => handler.validateInstallPath?.(folder, game());
  await writeFiles(root, {
    'XboxGames/game/MicrosoftGame.config': '',
    'empty/a': '',
    'lower/blackops3.exe': '',
  });
  expect(objection(join(root, 'lower'))).toBeNull();
  expect(objection(join(root, 'empty'))).toMatch(/^This folder isn't Call of Duty: Black Ops III/);
  expect(objection(join(root, 'XboxGames', 'game'))).toMatch(/^This is the Xbox app or Microsoft Store copy/);
  expect(objection(join(root, 'nowhere'))).toBe('The selected Black Ops III game folder does not exist.');
});

test('the game is started through Steam, and a script that fails has the last word', async () => {
  const { handler, folder, game, programs, scripts, answers } = await installedGame();
  const launch = async () => handler.launch?.(folder, game());
  programs.push({ path: join(folder, 'BlackOps3.exe'), started: NOW - 100_000 });
  answers.commandLine = 'BlackOps3.exe';
  await expect(launch()).rejects.toThrow('running without the Kelvori mod. Close it, then launch it here.');
  answers.commandLine = 'BlackOps3.exe +set fs_game kelvori';
  expect(await launch()).toEqual({ success: true });
  expect(scripts[0]?.slice(-6)).toEqual([
    ...['-GameRoot', folder],
    ...['-SteamPath', join('/steam', 'steam.exe')],
    ...['-SteamAppId', '311210'],
  ]);
  answers.script = 'The Kelvori mod is not installed in this copy of Black Ops III.';
  await expect(launch()).rejects.toThrow(new Error(answers.script));
});
