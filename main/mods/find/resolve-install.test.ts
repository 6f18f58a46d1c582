/*
 * Checks which folder is chosen for a game, using real temporary folders and handlers that report
 * made-up installs. The recorded folder competes with the detected ones in the first test; the
 * second counts searches to show when the cache is used.
 */
import { mkdir, mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { EngineHandler } from '../engine-handler.ts';
import { invalidateDetectCache, resolveInstall } from './resolve-install.ts';

const game = { id: 'game-inseln', name: 'Inseln' } as CatalogGame;

async function folders() {
  const root = await mkdtemp(join(tmpdir(), 'kelvori-resolve-'));
  onTestFinished(() => rm(root, { recursive: true }));
  // The detection cache belongs to the module, so results of an earlier test would otherwise leak
  // into this one.
  invalidateDetectCache();
  const make = async (name: string) => {
    await mkdir(join(root, name), { recursive: true });
    return join(root, name);
  };
  return { root, make };
}

/**
 * `more` is spread last and can add operations or replace `detect`.
 */
const finding = (paths: string[], more: Partial<EngineHandler> = {}): EngineHandler => ({
  detect: async () =>
    paths.map((path) => ({ gameId: game.id, path, label: 'Epic Games', source: 'epic', details: [] })),
  ...more,
});

test('the recorded folder is kept, unless it is gone, no longer the game, or a folder above it', async () => {
  const { root, make } = await folders();
  const [a, b, old] = [await make('store/a'), await make('store/b'), await make('old')];
  const resolve = async (handler: EngineHandler, recorded: string | null) => {
    // The cases share one game id; without this each would see the installs of the first.
    invalidateDetectCache(game.id);
    const found = await resolveInstall(handler, game, recorded);
    return found && [found.path, found.source, found.recorded];
  };
  // The trailing slash survives: the recorded path is returned as written, with the source of the
  // install it matches.
  expect(await resolve(finding([a, b]), `${b}/`)).toEqual([`${b}/`, 'epic', true]);
  // Exactly one install lies below the recorded folder, so that install is taken.
  expect(await resolve(finding([a]), join(root, 'store'))).toEqual([a, 'epic', true]);
  // Two installs below it leave no clear choice, so the recorded folder itself stays, marked as
  // manual.
  expect(await resolve(finding([a, b]), join(root, 'store'))).toEqual([join(root, 'store'), 'manual', true]);
  expect(await resolve(finding([a]), join(root, 'deleted'))).toEqual([a, 'epic', false]);
  // No install matches, but the folder exists and nothing refuses it.
  expect(await resolve(finding([a]), old)).toEqual([old, 'manual', true]);
  const refusing = finding([a], {
    validateInstallPath: (folder) => (folder === old ? 'Not the game' : null),
  });
  expect(await resolve(refusing, old)).toEqual([a, 'epic', false]);
  // A fixed path is used without any detection.
  expect(await resolve({ resolvePath: () => 'hosted' }, null)).toEqual(['hosted', 'fixed', false]);
  expect(await resolve({}, null)).toBeNull();
});

test('one search serves several askers; a failed one is not remembered', async () => {
  await folders();
  let searches = 0;
  const handler: EngineHandler = {
    async detect() {
      if (++searches === 1) throw new Error('disk');
      return [];
    },
  };
  await expect(resolveInstall(handler, game, null)).rejects.toThrow('disk');
  await Promise.all([resolveInstall(handler, game, null), resolveInstall(handler, game, null)]);
  // The failed search and one more: the two simultaneous calls shared the second.
  expect(searches).toBe(2);
});
