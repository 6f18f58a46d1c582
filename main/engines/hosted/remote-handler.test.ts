import { expect, test } from 'vitest';
import { MINUTE_MS } from '#shared/clock.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fail, ok } from '#shared/result.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import type { HostedGames } from '../../hosted-games/hosted-games.ts';
import { testEngineHost } from '../../mods/testing/engine-host.ts';
import { createRemoteHandler } from './remote-handler.ts';

const engineConfig = {
  engine: 'kvr-remote',
  gameKey: 'tide',
  entry: 'index.html',
  webhookPort: 7312,
  window: { width: 1280, height: 720 },
};
const game = { id: 'game-tide', name: 'Tide', engineConfig } as Partial<CatalogGame> as CatalogGame;
const RENEWAL_MS = 20 * MINUTE_MS;

async function setUp() {
  const { host } = await testEngineHost();
  const clock = virtualClock();
  const calls: unknown[] = [];
  let isOpen = false;
  let tokens = 0;
  host.apiPost = async (_route, body) => ok({ token: `${(body as { gameId: string }).gameId}-${++tokens}` });
  host.setPartitionCookie = async (partition, cookie) => void calls.push([partition, cookie]);
  const windows: Partial<HostedGames> = {
    playUrl: 'https://service.example/play',
    async openRemoteGameWindow() {
      isOpen = true;
      calls.push('window');
    },
    isRemoteGameWindowOpen: () => isOpen,
  };
  host.hostedGames = windows as HostedGames;
  const handler = createRemoteHandler(clock);
  return {
    host,
    clock,
    calls,
    launch: (launched = game) => handler.launch?.('ignored', launched),
    close() {
      isOpen = false;
    },
  };
}

test('a game opens with its cookie, and renews it as long as it is open', async () => {
  const { host, clock, calls, launch, close } = await setUp();
  await launch();
  expect(calls).toEqual([
    [
      'persist:kvr-remote',
      {
        url: 'https://service.example/play/tide',
        name: 'kvr_game_session',
        value: 'game-tide-1',
        path: '/play/tide',
        secure: true,
        httpOnly: true,
        sameSite: 'strict',
      },
    ],
    'window',
  ]);
  await launch();
  calls.splice(0);
  await clock.advance(RENEWAL_MS);
  await settled();
  expect(calls).toMatchObject([['persist:kvr-remote', { value: 'game-tide-3' }]]);

  const { apiPost } = host;
  host.apiPost = async () => fail('NETWORK_ERROR', 'Offline');
  await clock.advance(RENEWAL_MS);
  host.apiPost = apiPost;
  await clock.advance(MINUTE_MS);
  await settled();
  expect(calls).toHaveLength(2);
  close();
  await clock.advance(3 * RENEWAL_MS);
  expect(calls).toHaveLength(2);
});

test('without a token or a valid configuration no window opens', async () => {
  const { host, calls, launch } = await setUp();
  await expect(launch({ ...game, engineConfig: {} })).rejects.toThrow(
    "Couldn't start Tide: its game configuration is invalid.",
  );
  host.apiPost = async () => fail('FORBIDDEN', 'Not in your library.');
  await expect(launch()).rejects.toThrow("Couldn't start Tide: Not in your library.");
  expect(calls).toEqual([]);
});
