// @vitest-environment happy-dom
import { QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fail, ok } from '#shared/result.ts';

const START = 1_000_000;
const calls: string[] = [];
const note =
  (name: string, answer: unknown = ok({ success: true })) =>
  async () => {
    calls.push(name);
    return answer;
  };
const running = {
  gameRunning: true,
  verdict: 'blocked',
  gameStart: START,
  smartAppControl: 'off',
  blockedFiles: [],
};
const api = {
  checkGameSetup: async () => ok({ hasMod: true, installPath: 'C:/Games/Harbor' }),
  getInjectionState: async (): Promise<unknown> => ok(running),
  unblockMod: note('unblock', fail('UNBLOCK_ERROR', 'no')),
  installGameDependencies: note('loader'),
  installGameMod: note('mod'),
  uninstallGameMod: note('uninstall'),
};
vi.stubGlobal('api', api);
const { queryClient } = await import('#launcher/data/query-client.ts');
const { useInjectionFix } = await import('./use-injection-fix.ts');

beforeEach(() => {
  calls.length = 0;
  vi.useFakeTimers({ now: START });
});
afterEach(() => {
  cleanup();
  queryClient.clear();
  vi.useRealTimers();
});

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
function openFix(engine: string) {
  const game = { id: 'harbor', name: 'Harbor', engine, engineConfig: null } as CatalogGame;
  const showActionError = vi.fn();
  const options = { game, liveGame: game, isConnected: false, showActionError };
  const { result } = renderHook(() => useInjectionFix(options), { wrapper });
  return { result, showActionError };
}
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

test('help is offered as soon as the game has run for longer than two minutes', async () => {
  const { result } = openFix('unreal');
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
  await pass(0);
  act(() => result.current.openInjectionModal());
  await act(() => result.current.handleInjectionRepair());
  expect(showActionError).toHaveBeenCalledWith('Close Harbor first, then Repair.');
  expect(calls).toEqual([]);

  vi.spyOn(api, 'getInjectionState').mockResolvedValueOnce(ok({ ...running, gameRunning: false }));
  await act(() => result.current.handleInjectionRepair());
  expect(calls).toEqual(steps);
  expect(result.current.showInjectionModal).toBe(false);
});
