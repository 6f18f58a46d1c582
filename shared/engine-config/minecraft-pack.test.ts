/*
 * Pins the exact verdicts of `checkMinecraftPack`, the order of errors included: the manifest's
 * come first, then those of single files, then those of the pack as a whole.
 */
import { expect, test } from 'vitest';
import { checkMinecraftPack } from './minecraft-pack.ts';

const manifest = { format: 1, mapVersion: 2, properties: { pvp: false } };
/**
 * The folder entry "plugins/" has to be skipped, and ".JAR" in capitals has to count as a plugin.
 */
const files = ['kvr-pack.json', 'plugins/', 'plugins/Kelvori.JAR', 'kvr-map/level.dat'];

test('a whole pack passes', () => {
  expect(checkMinecraftPack(files, manifest, true)).toEqual({ ok: true, pack: manifest, hasMap: true });
});

// In the second case the bad path yields two errors, since an unsafe name can't stand in for the
// plugin. In the third, "_x" fails on its first character, yet the rule on `properties` still
// reports.
test.each<[string, string[], object, boolean, string[]]>([
  [
    'no version of the map',
    files,
    { format: 1 },
    true,
    ['kvr-pack.json: a pack with a map must set mapVersion'],
  ],
  [
    'an entry that climbs out is no plugin',
    ['kvr-pack.json', 'plugins/../evil.jar', 'readme.txt'],
    { format: 1 },
    false,
    [
      'unsafe path in pack: plugins/../evil.jar',
      'unexpected file at the pack root: readme.txt (only kvr-pack.json, plugins/, kvr-map/)',
      'no plugin jar at plugins/<Name>.jar',
    ],
  ],
  [
    'a server setting that a pack may not touch, beside a wrong value',
    files,
    { format: 1, mapVersion: 1, levelName: '_x', properties: { 'server-port': 1 } },
    true,
    [
      'kvr-pack.json: levelName levelName must be 1-40 chars of a-z, 0-9, _ or -',
      expect.stringContaining('kvr-pack.json: properties properties may only set: gamemode, '),
    ],
  ],
])('%s', (_, names, pack, expectMap, errors) => {
  expect(checkMinecraftPack(names, pack, expectMap)).toEqual({ ok: false, errors });
});
