// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useGameConnection } from '#launcher/data/game-connection.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { EngineHealth } from '#shared/games/game-status.ts';
import type { McServerState } from '#shared/minecraft/server.ts';
import { ok } from '#shared/result.ts';
import { GameConnectionProvider } from './game-connection-provider.tsx';

/**
 * The faked clock starts here, so a heartbeat of `NOW + 15_000` reads as 15 seconds into the test.
 */
const NOW = 1_000_000;
const port = 6090;
/**
 * `isles` and `mire` have the same engine and port, so `probeTargetFor` can give both one key, and
 * only the mod's own slug tells them apart.
 */
const games = partial<CatalogGame[]>([
  { id: 'isles', name: 'Isles', engine: 'unity', engineConfig: { port }, modSlug: 'isles' },
  { id: 'mire', name: 'Mire', engine: 'unity', engineConfig: { port }, modSlug: 'mire' },
  { id: 'blocks', name: 'Blocks', engine: 'minecraft', engineConfig: { hosting: 'local' } },
]);
/**
 * One object for the whole file. A test that moves the heartbeat has to put it back to `NOW`, or
 * the next one starts with a wrong mod.
 */
const mod = partial<EngineHealth>({ serverRunning: true, gameSlug: 'isles', dispatcherHeartbeatMs: NOW });
/**
 * Unity answers are copies: a later change to `mod` reaches the hook only with a new probe, not
 * through an answer it already holds.
 */
const checkEngineHealth = vi.fn(async (engine: string) => ok(engine === 'unity' ? { ...mod } : mod));
/**
 * Running, but without gifts: the v2 stack makes the server's own verdict count, and that is
 * false, so `blocks` stays out of the expected lists.
 */
const server = partial<McServerState>({ status: 'running', config: { stack: 'v2' }, giftsConnected: false });
const api = {
  checkEngineHealth,
  getGames: async () => ok(games),
  getFeatureFlags: async () => partial({ flags: {} }),
  mcGetServerState: async () => ok({ ...server }),
} satisfies ApiStubs;

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  checkEngineHealth.mockClear();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function open() {
  const { result } = renderPageHook(useGameConnection, { api, wrapper: GameConnectionProvider });
  // First the games, then their mods.
  await pass(10);
  await pass(10);
  // Reads `result.current` at each call, so a test can ask again after time has passed.
  return () => result.current.connectedGames.map(({ gameId }) => gameId);
}
const asked = (engine: string) => checkEngineHealth.mock.calls.filter(([name]) => name === engine).length;

test('of two games on one port the running one is connected, and one probe asks for both', async () => {
  const connected = await open();
  expect(connected()).toEqual(['isles']);
  expect(asked('unity')).toBe(1);
});

test('a heartbeat that stops disconnects the game, and a new one connects it again', async () => {
  const connected = await open();
  await pass(10_000);
  expect(connected()).toEqual([]);
  // The clock stands at about `NOW + 10_020` here. After the next 5 seconds this heartbeat is 20
  // ms old, well within the limit.
  mod.dispatcherHeartbeatMs = NOW + 15_000;
  await pass(5000);
  expect(connected()).toEqual(['isles']);
  mod.dispatcherHeartbeatMs = NOW;
});

test('a window that shows again asks at once', async () => {
  const connected = await open();
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  window.dispatchEvent(new Event('visibilitychange'));
  await pass(30_000);
  expect(connected()).toEqual([]);
  // Still the one probe from `open`: 30 seconds in a hidden window have added none.
  expect(asked('unity')).toBe(1);
  mod.dispatcherHeartbeatMs = NOW + 30_000;
  visibility.mockReturnValue('visible');
  window.dispatchEvent(new Event('visibilitychange'));
  // Barely any time goes by from here on, so the fresh answer is owed to the event and not to a
  // long wait.
  await pass(0);
  await pass(10);
  expect(connected()).toEqual(['isles']);
  mod.dispatcherHeartbeatMs = NOW;
});
