// @vitest-environment happy-dom
import { QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Suspense } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ok } from '#shared/result.ts';

const NOW = 1_000_000;
const port = 6090;
const games = [
  { id: 'isles', name: 'Isles', engine: 'unity', engineConfig: { port }, modSlug: 'isles' },
  { id: 'mire', name: 'Mire', engine: 'unity', engineConfig: { port }, modSlug: 'mire' },
  { id: 'blocks', name: 'Blocks', engine: 'minecraft', engineConfig: { hosting: 'local' } },
];
const mod = { serverRunning: true, gameSlug: 'isles', dispatcherHeartbeatMs: NOW };
const checkEngineHealth = vi.fn(async (engine: string) => ok(engine === 'unity' ? { ...mod } : mod));
const server = { status: 'running', config: { stack: 'v2' }, giftsConnected: false };
vi.stubGlobal('api', {
  checkEngineHealth,
  getGames: async () => ok(games),
  getFeatureFlags: async () => ({ flags: {} }),
  mcGetServerState: async () => ok({ ...server }),
});
const { queryClient } = await import('#launcher/data/query-client.ts');
const { useGameConnection } = await import('#launcher/data/game-connection.ts');
const { GameConnectionProvider } = await import('./game-connection-provider.tsx');

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <Suspense>
      <GameConnectionProvider>{children}</GameConnectionProvider>
    </Suspense>
  </QueryClientProvider>
);
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  checkEngineHealth.mockClear();
});
afterEach(() => {
  cleanup();
  queryClient.clear();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function open() {
  const { result } = renderHook(useGameConnection, { wrapper });
  // First the games, then their mods.
  await pass(10);
  await pass(10);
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
  expect(asked('unity')).toBe(1);
  mod.dispatcherHeartbeatMs = NOW + 30_000;
  visibility.mockReturnValue('visible');
  window.dispatchEvent(new Event('visibilitychange'));
  await pass(0);
  await pass(10);
  expect(connected()).toEqual(['isles']);
  mod.dispatcherHeartbeatMs = NOW;
});
