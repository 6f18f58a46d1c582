/*
 * Pins down how a catalogue record becomes a GTA profile, a loader name, an engine and store
 * links. The first table passes each configuration through `configWithCheckedVariant` before
 * asking, because the functions under test expect a checked one. The other two call their function
 * directly.
 */
import { expect, test } from 'vitest';
import { configWithCheckedVariant } from '../engine-config/checked-variant.ts';
import type { Plain } from '../plain.ts';
import { gtaProfileForGame, resolveStoreLinks, runtimeCopyForGame } from './game-identity.ts';
import { resolveModEngine } from './games.ts';

/**
 * Only the message folder varies: `bin/kelvori` lies under `binariesPath` apart from its case and
 * keeps the native profile, while `Elsewhere` is expected to end as plain `gta-v`.
 */
const native = (ipcDir: string): Record<string, Plain> => ({
  engine: 'gta',
  profile: 'san-andreas-de-native',
  steamAppId: '1547000',
  baseGameName: 'GTA San Andreas',
  binariesPath: 'Bin',
  launcherExe: 'Play.exe',
  epicAppName: '0123456789abcdef0123456789abcdef',
  port: 9881,
  antiCheat: null,
  proxyDll: 'Bin/winmm.dll',
  modPlugin: 'Bin/Kelvori.dll',
  modFiles: ['Bin/winmm.dll', 'Bin/Kelvori.dll'],
  ipcDirs: [ipcDir],
});

// Columns are engine, raw configuration, expected profile and expected loader name. A loader of
// kind `none` still counts as the game's own, so no name is expected; the unknown kind must not
// survive the check, so BepInEx is named again.
test.each([
  ['unity', null, null, 'BepInEx'],
  [
    'unity',
    { engine: 'unity', port: 6090, loader: { kind: 'none', modFolder: 'M', marker: 'm' }, antiCheat: null },
    null,
    undefined,
  ],
  ['unity', { engine: 'unity', loader: { kind: 'unheard-of' } }, null, 'BepInEx'],
  ['gta', null, 'gta-v', 'GTA Runtime'],
  ['gta', native('bin/kelvori'), 'san-andreas-de-native', undefined],
  ['gta', native('Elsewhere'), 'gta-v', 'GTA Runtime'],
  ['keyboard', null, null, undefined],
] as const)('a game of "%s" with %o', (engine, engineConfig, profile, loader) => {
  const listed = { engine, engineConfig: engineConfig as Record<string, Plain> | null };
  const game = { engine, engineConfig: configWithCheckedVariant(listed) };
  expect(gtaProfileForGame(game)).toBe(profile);
  expect(runtimeCopyForGame(game)?.name).toBe(loader);
});

// The rows match by id, by label whatever its case, and not at all: `constructor` is a property of
// ordinary objects and must not pass for a game.
test.each([
  [{ id: 'rust-harbor', name: 'x', engine: 'unity' }, 'unreal'],
  [{ id: 'x', name: 'RUST harbor', engine: 'unity' }, 'unreal'],
  [{ id: 'x', name: 'constructor', engine: 'godot' }, 'godot'],
])('the table knows better than the catalogue which engine drives %o', (game, engine) => {
  expect(resolveModEngine(game)).toBe(engine);
});

// `0271` is refused for its leading zero, then edition `b` selects `2` ahead of the first entry,
// `1`. In the last row the `epic` address really leads to the host after the `@`, and the `xbox`
// one is plain http, so only the website remains.
test.each([
  [
    'the edition’s own Steam page',
    { steamAppId: '0271', engineConfig: { edition: 'b', steamAppIds: { a: '1', b: '2' } } },
    { steam: 'https://store.steampowered.com/app/2/' },
  ],
  ['no Steam page of a web game', { engine: 'kvr-remote', steamAppId: '5' }, {}],
  [
    'no address that passes for another',
    {
      storeLinks: {
        epic: 'https://epic.example@evil.example/',
        xbox: 'http://xbox.example/',
        website: 'https://game.example',
      },
    },
    { website: 'https://game.example' },
  ],
])('the store links hold %s', (_, game, links) => {
  expect(resolveStoreLinks({ engine: 'unreal', engineConfig: null, ...game })).toEqual(links);
});
