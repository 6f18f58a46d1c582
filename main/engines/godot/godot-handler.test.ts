/*
 * Runs the Godot handler against a real folder and compares the folder's whole content before and
 * after. The tests share one game and one set of the streamer's files, and each builds its own
 * folder from them. They cover the full life of an install, an override file edited in between,
 * and installs that must fail without leaving a trace.
 */
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import { gameFolder } from '../testing/game-folder.ts';
import { createGodotHandler } from './godot-handler.ts';

const game = {
  id: 'coral-drift',
  name: 'Coral Drift',
  engineConfig: {
    engine: 'godot',
    port: 6140,
    exeName: 'Coral Drift.exe',
    modFolder: 'mods/kelvori',
    autoload: { name: 'KelvoriBridge', script: 'bridge.gd' },
    antiCheat: null,
  },
  steamAppId: '3120450',
};
/**
 * Follows from the config above: the autoload name, then an asterisk, the mod folder and the
 * script.
 */
const LINE = 'KelvoriBridge="*mods/kelvori/bridge.gd"';
const THEIRS = { 'Coral Drift.exe': 'exe', 'saves/one': 'save', 'mods/readme.txt': 'theirs' };

test.each<[string, Record<string, string>]>([
  ['none', {}],
  ['the streamer’s own, without a last line break', { 'override.cfg': '[display]\r\nwidth=800' }],
])('found, modded, updated, launched and given back as it was; override file: %s', async (_, override) => {
  const theirs = { ...THEIRS, ...override };
  const { details, install, uninstall, launch, look, opened } = await gameFolder(
    createGodotHandler,
    game,
    theirs,
  );
  expect(await details()).toEqual(['Godot override.cfg loader', 'no mod']);
  // Only the mod's files are counted: the override file is written too, yet the count is 2.
  expect(await install('mods/kelvori/bridge.gd', 'mods/kelvori/old.gd')).toMatchObject({ filesWritten: 2 });
  expect(await details()).toContain('mod installed');
  // The second archive no longer brings old.gd, so the one from the first install is reaped.
  expect(await install('mods/kelvori/bridge.gd')).toMatchObject({ filesWritten: 1, reaped: 1 });
  expect((await look())['override.cfg']).toContain(LINE);
  await launch();
  expect(opened).toEqual(['steam://run/3120450']);
  expect(await uninstall()).toEqual({ removed: ['mods/kelvori/bridge.gd'], failed: [] });
  // The override file must come back exactly, with its \r\n and without a last line break.
  expect(await look()).toEqual(theirs);
});

test('what the streamer wrote into the override file since stays', async () => {
  const { folder, install, uninstall, look } = await gameFolder(createGodotHandler, game, THEIRS);
  await install('mods/kelvori/bridge.gd');
  // Stands for an edit by the streamer after the install, so the file no longer has the content
  // that the mod wrote.
  await writeFiles(folder, { 'override.cfg': `[autoload]\n${LINE}\n\n[display]\nwidth=1\n` });
  await install('mods/kelvori/bridge.gd');
  await uninstall();
  expect(await look()).toEqual({ ...THEIRS, 'override.cfg': '[display]\nwidth=1\n' });
});

test('an archive that writes elsewhere, and an override file that can’t be read, change nothing', async () => {
  const { folder, install, look } = await gameFolder(createGodotHandler, game, THEIRS);
  await expect(install('mods/kelvori/bridge.gd', 'x.dll', 'y/z')).rejects.toThrow(
    'Mod zip wrote outside mods/kelvori: x.dll, y/z',
  );
  // A folder in the file's place makes reading fail with EISDIR. That happens in the step after
  // unpacking, so the script must be taken back as well.
  await mkdir(join(folder, 'override.cfg'));
  await expect(install('mods/kelvori/bridge.gd')).rejects.toThrow(/EISDIR/);
  expect(await look()).toEqual({ ...THEIRS, 'override.cfg/': '' });
});
