/*
 * Checks which single state a game's mod ends up in, and what a launch waits for. Both tables
 * start from one complete install and override only the fields that a case is about, so each row
 * shows what tips the outcome. Several rows break two things at once to pin the order of
 * precedence.
 */
import { expect, test } from 'vitest';
import type { GameSetupState, ModConflict } from '#shared/games/game-setup.ts';
import { isLaunchReady, launchBlocker } from './launch-readiness.ts';
import { deriveState } from './mod-state.ts';

/**
 * Source hash 'aa' equals the live hash in most rows, so those see no mod update.
 */
const installed: GameSetupState = {
  installPath: 'C:/Games/Rust Harbor',
  installSource: 'steam',
  installPathRecorded: false,
  detectedInstalls: [],
  hasDependencies: true,
  runtimeManagedByUs: true,
  hasMod: true,
  modVersion: '1.2.0',
  modSourceHash: 'aa',
  dependency: { installedReleaseId: 'r1', baselineRequired: false, needsRepair: false },
  conflicts: [],
};
const loader = {
  updateAvailable: false,
  baselineRequired: false,
  needsRepair: false,
  installedReleaseId: 'r1',
  latestReleaseId: 'r1',
  latestDisplayVersion: null,
};
/**
 * Only the severity is read by the code under test, hence the cast.
 */
const conflict = { severity: 'blocking' } as ModConflict;
const bare = { hasDependencies: false, hasMod: false };

// A missing folder beats a conflict, a conflict beats missing parts, and a repair beats a first
// update. With hash 'bb' against the installed 'aa', an update shows although both versions read
// 1.2.0.
test.each([
  ['all is well', {}, {}, 'aa', { kind: 'ready', modVersion: '1.2.0' }],
  ['there is no folder', { installPath: null, conflicts: [conflict] }, {}, 'aa', { kind: 'setup' }],
  [
    'others’ files lie in an empty folder',
    { ...bare, conflicts: [conflict] },
    {},
    'aa',
    { kind: 'conflict' },
  ],
  [
    'the loader needs both a repair and its first update',
    bare,
    { needsRepair: true, baselineRequired: true },
    'aa',
    { kind: 'tooling-update', reason: 'repair' },
  ],
  [
    'loader and mod are old',
    { modVersion: '1.1.0' },
    { updateAvailable: true, latestReleaseId: 'r2' },
    'aa',
    { kind: 'tooling-update', reason: 'upstream', from: 'r1', to: 'r2' },
  ],
  ['only the address is new', {}, {}, 'bb', { kind: 'update', subtitle: 'v1.2.0 → v1.2.0' }],
  ['the game was updated', { il2cppInteropStale: true }, {}, 'aa', { kind: 'il2cpp-repair' }],
] as const)('when %s', (_, status, update, hash, state) => {
  // The rows are readonly through `as const`, while the status wants a mutable array, so the list
  // is copied.
  const conflicts = 'conflicts' in status ? [...status.conflicts] : [];
  const present = deriveState(
    { ...installed, ...status, conflicts },
    { modVersion: '1.2.0' },
    { ...loader, ...update },
    hash,
  );
  // Matches only the fields a row names, so a row may leave out details such as the release ids.
  expect(present).toMatchObject(state);
});

/**
 * Returns the text untranslated and unfilled, which is why '{name}' appears literally in the
 * expected reasons.
 */
const echo = (text: string) => text;
const modFileUrl = 'https://mods.example/harbor.zip';
/**
 * A loader that asks for repair but has no release of ours on record: with `hasDependencies`
 * false, the player is told to run setup, not to repair.
 */
const foreignLoader = { installedReleaseId: null, baselineRequired: false, needsRepair: true };
test.each([
  ['roblox', undefined, null],
  ['unreal', undefined, 'Install {name} first'],
  ['unreal', { ...installed, ...bare }, "Run setup — the mod loader isn't installed yet"],
  [
    'unreal',
    { ...installed, ...bare, dependency: foreignLoader },
    "Run setup — the mod loader isn't installed yet",
  ],
  ['unreal', { ...installed, modSourceHash: null }, "Run setup — the mod isn't installed yet"],
  [
    'gta',
    { ...installed, dependency: { installedReleaseId: null, baselineRequired: true, needsRepair: false } },
    'Update GTA Runtime before launching',
  ],
  ['unreal', installed, null],
])('a launch of a game of "%s" waits for what is missing', (engine, status, reason) => {
  expect(launchBlocker(echo, { name: 'Harbor', engine, engineConfig: null, modFileUrl }, status)).toBe(
    reason,
  );
  // Ties the two functions together: ready must mean no reason, and any reason must mean not
  // ready.
  expect(isLaunchReady(engine, status)).toBe(reason === null);
});
