/*
 * Starts the application on a temporary home with a practice Steam library and follows two games
 * through installing and removing their mods. `setup` tells what is on the disk and `answers`
 * whether a mod responds, and the test checks that the two agree. Mods that the practice library
 * lays out are collected first and recorded in the user data before the test asks anything.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import type { LaidOutMod } from '#local-service/mods/practice-library.ts';
import { recordPracticeMod } from '#start/record-practice-mod.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

test('the practice games are found, and a mod answers only while it is installed', async () => {
  const home = await mkdtemp(join(tmpdir(), 'kelvori-home-'));
  // Registered before the application starts, so the folder is removed even when a later step
  // fails.
  onTestFinished(() => rm(home, { recursive: true, force: true }));
  const practiceLibrary = join(home, '.local', 'share', 'Steam');
  const laidOut: LaidOutMod[] = [];
  const { ask } = await liveDesk({
    practiceLibrary,
    env: { HOME: home },
    // The two callbacks share `laidOut`: this one fills it, and `prepare` writes down what has
    // gathered by then. A mod laid out after `prepare` would go unrecorded.
    onModLaidOut: (mod) => laidOut.push(mod),
    prepare(_, userData) {
      for (const mod of laidOut) recordPracticeMod(userData, mod);
    },
  });
  const setup = (gameId: string) => ask('checkGameSetup', gameId);
  const answers = (gameId: string) => ask('getGameStatus', gameId).then(({ ok }) => ok);

  expect(await setup('game-skyward-isles')).toMatchObject({
    data: { hasMod: true, hasDependencies: true, modSourceHash: expect.stringMatching(/./) },
  });
  expect(await answers('game-skyward-isles')).toBe(true);
  expect(await answers('game-night-freight')).toBe(false);

  const waiting = 'game-coral-drift';
  expect(await setup(waiting)).toMatchObject({ data: { hasMod: false, installPath: expect.any(String) } });
  expect(await answers(waiting)).toBe(false);
  expect(await ask('installGameMod', waiting)).toMatchObject({ ok: true });
  // A finished install doesn't mean that the mod is already answering, so this polls for up to 20
  // seconds. The removal below is treated the same way.
  await expect.poll(() => answers(waiting), { timeout: 20_000 }).toBe(true);
  expect(await ask('uninstallGameMod', waiting)).toMatchObject({ ok: true });
  await expect.poll(() => answers(waiting), { timeout: 20_000 }).toBe(false);

  expect(await ask('uninstallGameMod', 'game-skyward-isles')).toMatchObject({ ok: true });
  expect(await setup('game-skyward-isles')).toMatchObject({ data: { hasMod: false } });
});
