// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { done, partial } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { InjectionState } from '#shared/games/mod-diagnostics.ts';
import { fail, ok } from '#shared/result.ts';
import { useInjectionFix } from './use-injection-fix.ts';

/**
 * Serves as both the fake clock's start and the game's start, so the time that a test lets pass
 * equals the game's running time.
 */
const START = 1_000_000;
const calls: string[] = [];
/**
 * Builds a stub that records its name when it is called, not when it is built, so `calls` shows
 * the order of the repair steps.
 */
const note =
  <T,>(name: string, answer: T) =>
  async () => {
    calls.push(name);
    return answer;
  };
/**
 * 'blocked' is a verdict that `causeOf` keeps, and a running game with a start time sets the grace
 * timer going.
 */
const running: InjectionState = {
  gameRunning: true,
  verdict: 'blocked',
  gameStart: START,
  smartAppControl: 'off',
  blockedFiles: [],
};
/**
 * Unblocking answers with a failure, yet the repair test expects the later steps as well: a repair
 * goes on when unblocking didn't work.
 */
const api = {
  checkGameSetup: async () => ok(partial({ hasMod: true, installPath: 'C:/Games/Harbor' })),
  getInjectionState: async () => ok(running),
  unblockMod: note('unblock', fail('UNBLOCK_ERROR', 'no')),
  installGameDependencies: note('loader', done),
  installGameMod: note('mod', done),
  uninstallGameMod: note('uninstall', ok({ removed: [], failed: [], setAside: [] })),
} satisfies ApiStubs;

beforeEach(() => {
  // Empties the array in place, since the stubs hold on to this one.
  calls.length = 0;
  vi.useFakeTimers({ now: START });
});
afterEach(() => {
  vi.useRealTimers();
});

function openFix(engine: string) {
  const game = { id: 'harbor', name: 'Harbor', engine, engineConfig: null } as CatalogGame;
  const showActionError = vi.fn();
  const options = { game, liveGame: game, isConnected: false, showActionError };
  const { result } = renderPageHook(() => useInjectionFix(options), { api });
  return { result, showActionError };
}
/**
 * The async variant also lets promises settle between timers, and `act` applies the state updates
 * that they cause.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

test('help is offered as soon as the game has run for longer than two minutes', async () => {
  const { result } = openFix('unreal');
  // The timer aims at START + 120,001 ms, so exactly two minutes is still too early and one more
  // millisecond is enough.
  await pass(120_000);
  expect(result.current.injectionFixable).toBe(false);
  await pass(1);
  expect(result.current.injectionFixable).toBe(true);
});

test.each([
  ['unreal', ['unblock', 'loader', 'mod']],
  ['unity', ['unblock', 'mod']],
])('a repair of a game of "%s" installs over what is there', async (engine, steps) => {
  const { result, showActionError } = openFix(engine);
  // Lets the queries answer without moving the clock; the dialog takes over the cause known when
  // it opens.
  await pass(0);
  act(() => result.current.openInjectionModal());
  await act(() => result.current.handleInjectionRepair());
  expect(showActionError).toHaveBeenCalledWith('Close Harbor first, then Repair.');
  expect(calls).toEqual([]);

  // Applies to one answer, the check at the start of the second repair. The first attempt was
  // refused before any step ran.
  vi.spyOn(api, 'getInjectionState').mockResolvedValueOnce(ok({ ...running, gameRunning: false }));
  await act(() => result.current.handleInjectionRepair());
  expect(calls).toEqual(steps);
  expect(result.current.showInjectionModal).toBe(false);
});
