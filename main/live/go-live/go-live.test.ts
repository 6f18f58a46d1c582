/*
 * Runs whole go-lives on a desk that takes scripted answers by method and path and records the
 * calls in asked. The tests follow a session from its checks to its end: what may be missing, what
 * the mod may answer, and what is left behind when the platform refuses, the broadcast ends early
 * or a stop fails. Some tests change the answers object after the desk was built, so the desk has
 * to look answers up at the time of each call.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { settled } from '#shared/testing/virtual-clock.ts';
import { goLiveDesk } from './testing/go-live-desk.ts';

const broken = fail('DB_ERROR', 'down');
const unreached = fail('NETWORK_ERROR', 'fetch failed');
const issued = ok({ session: { id: 'session-1' }, modToken: 'token', actionMap: [] });

test.each([
  ['GET /api/user-trigger-mappings', 'game-a', fail('FETCH_ERROR', 'Failed to load trigger mappings')],
  ['GET /api/games/game-a/commands', 'game-a', fail('FETCH_ERROR', 'Failed to load commands')],
  ['GET /api/games', 'game-a', fail('FETCH_ERROR', 'Failed to load games list: down')],
  ['GET /api/user-trigger-mappings', 'game-a', unreached],
  ['GET /api/games/game-a/commands', 'game-a', unreached],
  ['GET /api/games', 'game-a', unreached],
  ['', 'game-x', fail('GAME_NOT_FOUND', 'Game game-x not found')],
  ['', 'game-unplayed', fail('UNSUPPORTED_GAME', 'This game is not supported for live connections')],
])('what a game needs is missing (%s, %s): the earlier session goes on', async (call, gameId, answer) => {
  // Empty at first, so that the go-live with game-b succeeds; the failure is put in afterwards.
  const answers: Record<string, typeof broken> = {};
  const { goLive, manager, asked } = goLiveDesk({ answers });
  await goLive('game-b');
  // Out of reach, the service has plain words of its own.
  answers[call] = answer === unreached ? unreached : broken;
  // A DB_ERROR comes back as a worded failure, a NETWORK_ERROR unchanged. The last two rows are
  // refused by the game lookup itself: one id isn't in the catalogue, the other game has no
  // engine.
  expect(await goLive(gameId)).toEqual(answer);
  expect(manager.scope).toEqual({ sessionId: 'session-1', gameId: 'game-b' });
  // The single start belongs to game-b. The checks run before the earlier session is ended, so the
  // refused go-live never gets as far as opening its own.
  expect(asked.filter((path) => path === 'POST /api/sessions/start')).toHaveLength(1);
});

test('everything else may fail', async () => {
  const optional = [
    'gifts',
    'audio',
    'soundboard-mappings',
    'soundboard-settings',
    'jumpscare-mappings',
    'jumpscare-settings',
    'webhook-mappings',
    'webhook-settings',
    'tts-settings',
    'tts-user-overrides',
    'overlays',
  ];
  const answers = Object.fromEntries(optional.map((path) => [`GET /api/${path}`, broken]));
  const { goLive, manager, asked, clock } = goLiveDesk({ answers });
  // Switched off beforehand, to show that the failed read of the settings doesn't reset it.
  manager.switches.jumpscares = false;
  expect(await goLive()).toEqual(ok({ status: 'connected' }));
  expect(manager.switches.jumpscares).toBe(false);
  // No game was chosen, so its rules aren't needed and aren't asked for.
  expect(asked).not.toContain('GET /api/user-trigger-mappings');
  // The lists follow as soon as the service is back.
  const reads = () => asked.filter((path) => path === 'GET /api/soundboard-mappings').length;
  answers['GET /api/soundboard-mappings'] = ok({ mappings: [] }) as never;
  const before = reads();
  await clock.advance(60_000);
  // Exactly one more read within the minute: once a list has been answered, it isn't asked for
  // again.
  expect(reads()).toBe(before + 1);
});

// A failed handshake never blocks the go-live. An unreachable mod counts as n/a, another error as
// outdated, and the token is kept only after ok.
test.each([
  [ok({}), 'ok'],
  [fail('MOD_UNREACHABLE', ''), 'n/a'],
  [fail('MOD_ERROR', ''), 'mod_outdated'],
] as const)('the mod answers %j: the streamer is live, and the state is %s', async (answer, state) => {
  const { goLive, manager } = goLiveDesk({
    answers: { 'POST /api/sessions/start': issued },
    initMod: async () => answer,
  });
  expect(await goLive('game-a')).toMatchObject({ ok: true });
  expect(manager.modAuthState).toBe(state);
  expect(manager.modAuth?.modToken).toBe(state === 'ok' ? 'token' : undefined);
});

test('a platform that refuses leaves no session, and the next go-live works', async () => {
  const offline = () => Promise.reject(new Error('You are not live'));
  // One entry for each go-live: the first connection is refused, the second succeeds.
  const { goLive, manager, asked } = goLiveDesk({ connects: [offline, async () => {}] });
  expect(await goLive()).toEqual(fail('CONNECT_ERROR', 'You are not live'));
  // The session was opened at the service before the platform refused, so the failed attempt has
  // to stop it.
  expect(asked.filter((path) => path === 'POST /api/sessions/stop')).toHaveLength(1);
  expect(manager.scope).toBeNull();
  expect(await goLive()).toMatchObject({ ok: true });
});

test('a broadcast that ends before the go-live does leaves its reason', async () => {
  const desk = goLiveDesk({
    answers: {
      'PATCH /api/sessions/session-1/status'() {
        // Ends the broadcast while the status request is under way, after the connection stands
        // but before the go-live is done. The manager then no longer holds the session, and its
        // status message becomes the error.
        desk.connectors.at(-1)?.emit('end', undefined);
        return ok({});
      },
    },
  });
  expect(await desk.goLive()).toEqual(fail('CONNECT_ERROR', 'Stream ended'));
  expect(desk.manager.status).toMatchObject({ state: 'disconnected', message: 'Stream ended' });
});

test('one go-live at a time', async () => {
  const { goLive } = goLiveDesk();
  // The first call marks itself as running before it waits for anything, so the second is turned
  // away even in the same turn.
  const [first, second] = await Promise.all([goLive(), goLive()]);
  expect([first, second]).toMatchObject([{ ok: true }, { code: 'CONNECT_IN_PROGRESS' }]);
});

test.each([
  ['an outage', broken],
  ['an expired sign-in', fail('UNAUTHORIZED', 'Sign in again')],
])('a session that could not be stopped for %s is stopped later', async (_, failure) => {
  const answers: Record<string, ApiResult> = { 'POST /api/sessions/stop': failure };
  const { goLive, endLive, asked, clock } = goLiveDesk({ answers });
  const stops = () => asked.filter((path) => path === 'POST /api/sessions/stop').length;
  await goLive();
  // Ending succeeds for the streamer although the service refused the stop.
  expect(await endLive()).toEqual(ok({ success: true }));
  await clock.advance(20_000);
  // The first stop and one retry, both failing. Once the failure is removed, the third gets
  // through and no fourth follows.
  expect(stops()).toBe(2);
  delete answers['POST /api/sessions/stop'];
  await clock.advance(60_000);
  expect(stops()).toBe(3);
});

test('a setting changed during the go-live keeps its newer value', async () => {
  let answer = (_: unknown) => {};
  // Holds back the older value, true, until the streamer's change to false has been written.
  const held = new Promise((resolve) => {
    answer = resolve;
  });
  const { goLive, settings, manager } = goLiveDesk({
    answers: {
      'GET /api/jumpscare-settings': () => held.then(() => ok({ settings: { enabled: 'true' } })),
    },
  });
  const going = goLive();
  // Lets the go-live get as far as the held request before the setting changes.
  await settled();
  manager.switches.jumpscares = false;
  await settings.jumpscares.write({ key: 'enabled', value: 'false' });
  answer(null);
  await going;
  expect(manager.switches.jumpscares).toBe(false);
});
