import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/catalogue.ts';
import { testEngineHost } from '../../mods/testing/engine-host.ts';
import { createGodotHandler } from './godot-handler.ts';

const game = {
  id: 'coral-drift',
  name: 'Coral Drift',
  engine: 'godot',
  engineConfig: {
    engine: 'godot',
    port: 6140,
    exeName: 'Coral Drift.exe',
    modFolder: 'mods/kelvori',
    autoload: { name: 'KelvoriBridge', script: 'bridge.gd' },
    antiCheat: null,
  },
  steamAppId: '3120450',
  modFileUrl: 'https://files.example/object/public/mods/coral-drift.zip',
} as unknown as CatalogGame;
const LINE = 'KelvoriBridge="*mods/kelvori/bridge.gd"';
const THEIRS = { 'Coral Drift.exe': 'exe', 'saves/one': 'save', 'mods/readme.txt': 'theirs' };

async function installedGame(files: Record<string, string>) {
  const host = await testEngineHost();
  await writeFiles(host.game, files);
  const handler = createGodotHandler({ findSteamGameInstallPath: async () => host.game });
  const look = async () => {
    const all = Object.entries(await filesBelow(host.game));
    return Object.fromEntries(all.filter(([name]) => !name.startsWith('.kvr')));
  };
  return {
    ...host,
    look,
    state: async () => (await handler.detect?.(game))?.[0]?.details.at(-1),
    async install(...names: string[]) {
      host.serve('https://files.example/signed/coral-drift', await makeZip(names.map((name) => ({ name }))));
      return handler.installMod?.(host.game, game, new AbortController().signal);
    },
    uninstall: () => handler.uninstall?.(host.game, game, new AbortController().signal),
    launch: () => handler.launch?.(host.game, game),
  };
}

test.each<[string, Record<string, string>]>([
  ['none', {}],
  ['the streamer’s own, without a last line break', { 'override.cfg': '[display]\r\nwidth=800' }],
])('found, modded, updated, launched and given back as it was; override file: %s', async (_, override) => {
  const theirs = { ...THEIRS, ...override };
  const { state, install, uninstall, launch, look, opened } = await installedGame(theirs);
  expect(await state()).toBe('no mod');
  expect(await install('mods/kelvori/bridge.gd', 'mods/kelvori/old.gd')).toMatchObject({ filesWritten: 2 });
  expect(await state()).toBe('mod installed');
  expect(await install('mods/kelvori/bridge.gd')).toMatchObject({ filesWritten: 1, reaped: 1 });
  expect((await look())['override.cfg']).toContain(LINE);
  await launch();
  expect(opened).toEqual(['steam://run/3120450']);
  expect(await uninstall()).toEqual({ removed: ['mods/kelvori/bridge.gd'], failed: [] });
  expect(await look()).toEqual(theirs);
});

test('what the streamer wrote into the override file since stays', async () => {
  const { game: folder, install, uninstall, look } = await installedGame(THEIRS);
  await install('mods/kelvori/bridge.gd');
  await writeFiles(folder, { 'override.cfg': `[autoload]\n${LINE}\n\n[display]\nwidth=1\n` });
  await install('mods/kelvori/bridge.gd');
  await uninstall();
  expect(await look()).toEqual({ ...THEIRS, 'override.cfg': '[display]\nwidth=1\n' });
});

test('an archive that writes elsewhere, and an override file that can’t be read, change nothing', async () => {
  const { game: folder, install, look } = await installedGame(THEIRS);
  await expect(install('mods/kelvori/bridge.gd', 'x.dll', 'y/z')).rejects.toThrow(
    'Mod zip wrote outside mods/kelvori: x.dll, y/z',
  );
  await mkdir(join(folder, 'override.cfg'));
  await expect(install('mods/kelvori/bridge.gd')).rejects.toThrow(/EISDIR/);
  expect(await look()).toEqual({ ...THEIRS, 'override.cfg/': '' });
});
