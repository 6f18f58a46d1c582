import { expect, test } from 'vitest';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import type { InternalGameState, WebhookLiveEvent } from '#shared/games/hosted-games.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { testWindows } from '../app/testing/test-window.ts';
import type { HostedWindowPlan } from './hosted-windows.ts';
import { createHostedWindows } from './hosted-windows.ts';
import type { LiveEventSink, PortState } from './webhook-server.ts';

const game = { id: 'game-orchard', name: 'Orchard' } as CatalogGame;
const plan = { url: 'game', webhookPort: 7311 } as HostedWindowPlan;
const gift = (count: number): WebhookLiveEvent => ({
  type: 'gift',
  username: 'Noor',
  giftName: 'Rose',
  count,
});

function setUp({
  answers = [],
  port = 'ours' as PortState,
  kind = 'internal-game' as const,
}: {
  answers?: ApiResult[];
  port?: PortState;
  kind?: 'internal-game' | 'remote-game';
} = {}) {
  const { opened, openWindow } = testWindows();
  const clock = virtualClock();
  const sinks: LiveEventSink[] = [];
  const states: string[] = [];
  const logged: string[] = [];
  let listening = 0;
  const windows = createHostedWindows(
    { name: kind, tellsFullScreen: kind === 'remote-game' },
    {
      runtime: { openWindow },
      service: { get: async () => (answers.shift() ?? ok({ commands: [] as GameCommand[] })) as never },
      startInternalWebhookServer(_port, _commands, sink, onPort) {
        sinks.push(sink);
        onPort?.(port);
        listening += 1;
        return () => {
          listening -= 1;
        };
      },
      bridgeScript: 'script',
      push(_channel, payload) {
        const { open, ready, takenPort } = payload as InternalGameState;
        states.push(ready ? 'ready' : takenPort ? 'taken' : open ? 'open' : 'closed');
      },
      log: (_level, message) => void logged.push(message),
      clock,
    },
  );
  return {
    clock,
    opened,
    sinks,
    states,
    logged,
    windows,
    listening: () => listening,
    async open() {
      await windows.open(game, plan);
      await settled();
    },
    countsIn: (index: number) =>
      opened[index]?.sent
        .filter(({ channel }) => channel === 'live-event')
        .map(({ payload }) => (payload as { count: number }).count),
  };
}

test('events wait for the page, also when it loads anew; the newest 200 are kept', async () => {
  const { opened, sinks, states, open, countsIn } = setUp();
  await open();
  for (let count = 1; count <= 250; count++) sinks[0]?.(gift(count));
  expect([opened[0]?.state, countsIn(0)]).toEqual(['hidden', []]);
  opened[0]?.emit('loaded', { status: 200 });
  expect(opened[0]?.state).toBe('shown');
  expect(countsIn(0)).toEqual(Array.from({ length: 200 }, (_, index) => index + 51));

  opened[0]?.emit('loading', undefined);
  sinks[0]?.(gift(1));
  expect(countsIn(0)).toHaveLength(200);
  opened[0]?.emit('loaded', { status: 200 });
  opened[0]?.emit('loading', undefined);
  sinks[0]?.(gift(2));
  opened[0]?.emit('load-dropped', undefined);
  expect(countsIn(0)?.slice(200)).toEqual([1, 2]);
  expect(states).toEqual(['open', 'open', 'ready', 'open', 'ready', 'open', 'ready']);
});

test('a game whose port another program has is shown, but isn’t ready', async () => {
  const { opened, states, open } = setUp({ port: 'taken' });
  await open();
  opened[0]?.emit('loaded', { status: 200 });
  expect([opened[0]?.state, states]).toEqual(['shown', ['open', 'taken', 'taken']]);
});

test.each<[string, (set: ReturnType<typeof setUp>) => void]>([
  ['an error page', ({ opened }) => opened[0]?.emit('loaded', { status: 502 })],
  ['a page that can’t be reached', ({ opened }) => opened[0]?.emit('load-failed', { url: '', error: '' })],
  ['a page that never came', ({ opened }) => opened[0]?.emit('load-dropped', undefined)],
  ['a crash', ({ opened }) => opened[0]?.emit('gone', { reason: 'crashed', exitCode: 1 })],
  ['its own window', ({ opened }) => opened[0]?.emit('closed', undefined)],
  ['the application', ({ windows }) => windows.closeAll()],
])('a game that is ended by %s never counts as running', async (_, happen) => {
  const set = setUp();
  await set.open();
  happen(set);
  expect([set.opened[0]?.state, set.listening(), set.states]).toEqual([
    'closed',
    0,
    ['open', 'open', 'closed'],
  ]);

  // Late events of the old window don't affect the next one.
  await set.open();
  set.opened[0]?.emit('closed', undefined);
  set.opened[0]?.emit('loaded', { status: 200 });
  set.sinks[0]?.(gift(1));
  set.opened[1]?.emit('loaded', { status: 200 });
  expect([set.states.slice(3), set.listening(), set.countsIn(1)]).toEqual([['open', 'open', 'ready'], 1, []]);
});

test('a game that has run loads its page again until that comes, in the same window', async () => {
  const { clock, opened, sinks, states, logged, open, countsIn } = setUp();
  await open();
  const [game] = opened;
  if (!game) throw new Error('No window was opened');
  const answers = [() => game.emit('loaded', { status: 503 }), () => game.emit('loaded', { status: 200 })];
  game.window.reload = async () => {
    game.emit('loading', undefined);
    answers.shift()?.();
  };
  game.emit('loaded', { status: 200 });
  game.emit('loading', undefined);
  game.emit('load-failed', { url: '', error: 'net::ERR_CONNECTION_REFUSED' });
  sinks[0]?.(gift(1));
  await clock.advance(5000);
  expect([countsIn(0), answers.length]).toEqual([[], 1]);
  await clock.advance(5000);
  expect([countsIn(0), game.state, states.at(-1)]).toEqual([[1], 'shown', 'ready']);
  expect(logged).toEqual(['internal-game did-fail-load: net::ERR_CONNECTION_REFUSED']);
});

test('a game is shown although a picture of its page never comes', async () => {
  const { clock, opened, states, open } = setUp();
  await open();
  await clock.advance(3000);
  expect([opened[0]?.state, states.at(-1)]).toEqual(['shown', 'open']);
});

test('a second launch opens no second window, and says how the first one is', async () => {
  const { opened, states, windows } = setUp();
  await Promise.all([windows.open(game, plan), windows.open(game, plan)]);
  await windows.open(game, plan);
  expect([opened.length, states]).toEqual([1, ['open', 'open', 'open']]);
});

test('a launch loads a page that is gone, and leaves one alone that is only slow', async () => {
  const { opened, sinks, open, countsIn } = setUp();
  await open();
  const [game] = opened;
  if (!game) throw new Error('No window was opened');
  const loads: string[] = [];
  game.window.load = async (url) => {
    loads.push(url);
    // The load that was under way makes room.
    game.emit('load-dropped', undefined);
    game.emit('loading', undefined);
  };
  game.emit('loaded', { status: 200 });
  game.emit('loading', undefined);
  await open();
  expect(loads).toEqual([]);

  game.emit('loaded', { status: 404 });
  sinks[0]?.(gift(1));
  await open();
  await open();
  expect([loads, countsIn(0)]).toEqual([['game'], []]);
  game.emit('loaded', { status: 200 });
  await open();
  expect([loads, countsIn(0)]).toEqual([['game'], [1]]);
});

test('a window that is closed before it is there doesn’t stay', async () => {
  const { opened, states, windows } = setUp();
  const opening = windows.open(game, plan);
  windows.close(game.id);
  await expect(opening).rejects.toThrow('Orchard was closed');
  expect([opened[0]?.state, states]).toEqual(['closed', []]);
});

test('the game’s commands are asked for until they are known', async () => {
  const down = fail('NETWORK_ERROR', 'Offline');
  const { clock, open, listening } = setUp({ answers: [down, down, down, down] });
  await open();
  await clock.advance(16_000);
  expect(listening()).toBe(0);
  await clock.advance(15_000);
  expect(listening()).toBe(1);
});

test('a remote game knows whether it fills the screen', async () => {
  const { opened, open } = setUp({ kind: 'remote-game' });
  await open();
  opened[0]?.emit('loaded', { status: 200 });
  opened[0]?.emit('full-screen', true);
  expect(opened[0]?.sent).toEqual([
    { channel: 'host-fullscreen', payload: false },
    { channel: 'host-fullscreen', payload: true },
  ]);
});
