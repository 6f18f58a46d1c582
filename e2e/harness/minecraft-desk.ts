/*
 * Starts the application with a practice home and a Minecraft port of its own, and drives its
 * servers through the page's `window.api`. Calls made with `ask` pass one check for leaked
 * passwords, and the waiting helpers are built on it: `untilState` repeats `stateOf`, and `runEnd`
 * repeats the question for the setup's progress. The practice server is steered and observed
 * through files in its folder. The variable `screen` holds the current window, and
 * `restartAfterCrash` replaces it.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { expect } from 'vitest';
import { findFreePort } from '#main/minecraft/files/ports.ts';
import { withArchive } from '#node/archive.ts';
import type { McSetupInput } from '#shared/channels/minecraft.ts';
import type { Api } from '#shared/channels/table.ts';
import type { McServerState } from '#shared/minecraft/server.ts';
import type { AppOptions } from './app.ts';
import { startApp, until } from './app.ts';
import { practiceDisk } from './practice-disk.ts';

export const BLOCKFOLK = 'game-blockfolk';
export const HIGH_BRIDGES = 'game-high-bridges';

type Answer<M extends keyof Api> = Awaited<ReturnType<Api[M]>>;

export const namesInArchive = (path: string): Promise<string[]> =>
  withArchive(path, async (files) => files.map(({ name }) => name));

/** The application on a machine without Java or Minecraft, with a game port of its own. */
export async function openMinecraftDesk(options: AppOptions = {}) {
  const { home, env } = await practiceDisk();
  const port = await findFreePort(0);
  const troubles = pathToFileURL(join(process.cwd(), 'e2e/harness/disk-troubles.mjs'));
  // The test's options come after `signedIn` and may override it. `env` is put together again
  // below them, with the test's own variables last; otherwise `options.env` would replace the
  // whole set.
  const app = await startApp({
    signedIn: true,
    ...options,
    env: {
      ...env,
      JAVA_HOME: '',
      KVR_DEV_MINECRAFT_PORT: String(port),
      NODE_OPTIONS: `--import ${troubles}`,
      ...options.env,
    },
  });
  let { screen } = app;
  await screen.sees('Skyward Isles');

  /** No answer may hold a server's password. */
  async function ask<M extends keyof Api>(method: M, ...args: Parameters<Api[M]>): Promise<Answer<M>> {
    // The method's name and its arguments are sent into the page, so they must be serializable.
    const answer = await screen.page.evaluate(
      (name, sent) => (window.api[name as keyof Api] as (...args: unknown[]) => unknown)(...sent),
      method,
      args as unknown[],
    );
    // Searching the whole answer as text finds the key at any depth.
    expect(JSON.stringify(answer)).not.toContain('rconPassword');
    return answer as Answer<M>;
  }

  async function stateOf(gameId: string): Promise<McServerState> {
    const answer = await ask('mcGetServerState', gameId);
    if (!answer.ok) throw new Error(answer.message);
    return answer.data;
  }

  const untilState = (gameId: string, what: string, holds: (state: McServerState) => unknown) =>
    until(what, () => stateOf(gameId).then((state) => (holds(state) ? state : null)), 40_000);
  const untilStatus = (gameId: string, status: McServerState['status']) =>
    untilState(gameId, `a server that is ${status}`, (state) => state.status === status);

  // Looks at `done` alone: how the run went is for the test to check in the result.
  const runEnd = (gameId: string) =>
    until(
      'the end of the run',
      () => ask('mcGetSetupProgress', gameId).then((run) => (run.ok && run.data?.done ? run.data : null)),
      60_000,
    );

  const folderOf = (gameId: string) => join(home, 'servers', gameId);

  return {
    app,
    control: app.control,
    home,
    port,
    ask,
    folderOf,
    stateOf,
    untilState,
    untilStatus,
    runEnd,
    // A function, because a plain property would still give the old window after
    // `restartAfterCrash`.
    screen: () => screen,
    goLive: (gameId: string) => ask('connectToLive', { handle: 'mira.plays', platform: 'tiktok', gameId }),
    async setUp(gameId: string, input: Partial<McSetupInput> = {}) {
      // `input` comes last and may override these values, but `order` and `commandsOf` keep to
      // `folderOf`, whatever `targetDir` says.
      const begun = await ask('mcSetupV2', {
        gameId,
        targetDir: folderOf(gameId),
        acceptEula: true,
        ...input,
      });
      // The setup must answer while it is still under way; its end is then awaited by `runEnd`.
      expect(begun).toMatchObject({ ok: true, data: { done: false } });
      return runEnd(gameId);
    },
    /** What the practice server does from now on; its player is there at once. */
    order: (gameId: string, orders: object = {}) =>
      writeFile(join(folderOf(gameId), 'practice.json'), JSON.stringify({ playerAfterMs: 0, ...orders })),
    /** What the practice server has run. */
    commandsOf: (gameId: string): Promise<string[]> =>
      readFile(join(folderOf(gameId), 'practice-commands.txt'), 'utf8').then(
        (text) => text.trimEnd().split('\n'),
        () => [],
      ),
    /** Other programs hold the files whose paths end so. */
    lock: (...ends: string[]) => writeFile(join(home, 'locked'), ends.join('\n')),
    /** The power goes as soon as this file has taken its place. */
    cutPowerAt: (end: string) => writeFile(join(home, 'kill-at'), end),
    async restartAfterCrash(): Promise<void> {
      await app.crash();
      // `ask` reads this variable at each call, so the helpers speak to the new window from here
      // on.
      screen = await app.reopen();
      await screen.sees('Skyward Isles');
    },
  };
}
