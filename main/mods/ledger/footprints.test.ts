import { link, symlink } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { filesBelow, temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import {
  BLACK_OPS3_RELEASE_LAUNCH_LINES,
  isSafeBlackOps3EventInboxContent,
  isSafeBlackOps3LaunchConfigContent,
  matchesMutablePolicy,
} from './black-ops-3-content.ts';
import { hashSourceUrl as sha256 } from './file-hash.ts';
import { buildFootprintFilesAsync, computeInheritableRels } from './footprint-files.ts';
import { ledgersIn } from './ledgers.ts';
import type { FootprintFile } from './records.ts';
import { removeOwnedFilesAsync } from './remove-owned-files.ts';
import { verifyFootprint } from './verify-footprint.ts';

const owned = (rel: string, text = rel): FootprintFile => ({ rel, sha256: sha256(text), preexisted: false });

async function gameWith(...names: string[]) {
  const parent = await temporaryFolder();
  const game = join(parent, 'game');
  await writeFiles(game, Object.fromEntries(names.map((name) => [name, name])));
  return { parent, game };
}

test('only what is still ours is removed, with the folders that it leaves empty', async () => {
  const { parent, game } = await gameWith('mods/x/a.dll', 'mods/edited.ini', 'theirs.dll', 'deep/er/b');
  await writeFiles(parent, { 'outside.txt': 'outside.txt' });
  const files = [
    owned('mods/x/a.dll'),
    owned('mods/x/a.dll'),
    owned('mods/edited.ini', 'before'),
    { ...owned('theirs.dll'), preexisted: true },
    owned('../outside.txt'),
    owned('gone'),
    owned('deep/er/b'),
  ];
  expect(await removeOwnedFilesAsync(game, { files })).toEqual({
    removed: ['mods/x/a.dll', 'deep/er/b'],
    skipped: ['mods/edited.ini', 'theirs.dll', '../outside.txt'],
    failed: [],
  });
  expect(Object.keys(await filesBelow(parent))).toEqual([
    'game/mods/edited.ini',
    'game/theirs.dll',
    'outside.txt',
  ]);
});

test('only unchanged files of the last version count as the mod’s', async () => {
  const { game } = await gameWith('Mods/A.dll', 'edited.ini');
  const files = [owned('Mods/A.dll'), owned('edited.ini', 'before')];
  expect(await computeInheritableRels(game, { status: 'installed', files })).toEqual(new Set(['Mods/A.dll']));
});

test('a check names what was changed and what is missing', async () => {
  const { parent, game } = await gameWith('a', 'b', 'loader.dll');
  const ledgers = ledgersIn(() => parent);
  const preexistedRels = new Set(['loader.dll']);
  const files = await buildFootprintFilesAsync(game, ['b', 'a', 'loader.dll', 'a', 'gone'], {
    preexistedRels,
  });
  expect(files.map(({ rel }) => rel)).toEqual(['a', 'b', 'loader.dll']);
  ledgers.completeInstall(game, 'g', [...files, owned('never')]);
  ledgers.setInstall('g', { path: game, sourceHash: '' });
  await writeFiles(game, { b: 'changed', 'loader.dll': 'changed' });
  expect(await verifyFootprint('g', parent)).toEqual({
    installed: true,
    hasFootprint: true,
    ownedFileCount: 3,
    modifiedFiles: ['b'],
    missingFiles: ['never'],
  });
});

const batch = (id: number, sequences: number[], count = sequences.length) =>
  [
    `modvar kvr_batch_id "${id}"`,
    `modvar kvr_batch_count "${count}"`,
    ...sequences.map((number, slot) => `modvar kvr_batch_${slot} "${number}|spawn_horde|all|6|0"`),
    `modvar kvr_batch_commit "${id}"`,
  ].join('\r\n');

test.each<[boolean, string]>([
  [true, 'modvar kvr_event "0|ammo|streamer|-1|2|3|Jo Doe_1"\n'],
  [false, 'modvar kvr_event "0|ammo|streamer|-1|2|3|Jo;quit"'],
  [false, 'modvar kvr_event ""'],
  [true, batch(99, [99, 100, 1000])],
  [false, batch(41, [41, 43, 42])],
  [false, batch(42, [41, 43])],
  [false, batch(1, [1, 2], 3)],
  [
    false,
    batch(
      1,
      Array.from({ length: 17 }, (_, index) => index + 1),
    ),
  ],
  [false, '// nothing'],
])('the inbox may hold this: %s', (safe, text) => {
  expect(isSafeBlackOps3EventInboxContent(text)).toBe(safe);
});

const launch = (limit: number) =>
  `// mine\n\nmodvar kvr_safe_test_mode "1"\n modvar kvr_offline_ai_limit "${limit}"`;
test.each<[boolean, string]>([
  [true, BLACK_OPS3_RELEASE_LAUNCH_LINES.join('\r\n')],
  [false, BLACK_OPS3_RELEASE_LAUNCH_LINES.slice(0, -1).join('\n')],
  [true, launch(64)],
  [false, launch(65)],
])('the launch settings may be these: %s', (safe, text) => {
  expect(isSafeBlackOps3LaunchConfigContent(text)).toBe(safe);
});

test('a changing file is believed only where nobody else can write it through a link', async () => {
  const { game } = await gameWith();
  await writeFiles(game, { real: launch(30), long: launch(30).padEnd(5000), twice: launch(30) });
  await link(join(game, 'twice'), join(game, 'again'));
  await symlink(join(game, 'real'), join(game, 'way'));
  const matches = (name: string) => matchesMutablePolicy(join(game, name), 'bo3-launch-settings-v1');
  expect(['real', 'long', 'twice', 'way', 'none'].map(matches)).toEqual([true, false, false, false, false]);
});
