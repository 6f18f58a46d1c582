/*
 * Drives switchLiveGame through a desk with scripted answers. The tests start live on game-a,
 * change what the service answers and ask for another game, then compare the outcome, the
 * manager's game or the calls made. Together they pin down when a switch leaves the old game in
 * place, when it is sent again, and how requests that overlap or throw affect the next one.
 */
import { expect, test } from 'vitest';
import { fail, ok } from '#shared/result.ts';
import { cancelledGameSwitch } from './game-switch-queue.ts';
import type { Answers } from './testing/go-live-desk.ts';
import { goLiveDesk } from './testing/go-live-desk.ts';

const broken = fail('DB_ERROR', 'down');
const switched = ok({ status: 'switched' });
const unloaded = fail('FETCH_ERROR', 'Could not load the new game configuration.');
const POST_GAME = 'POST /api/sessions/session-1/game';

/**
 * The answers object is the one the desk was given, so a test can change a call's answer after
 * going live. The game is read from the manager anew at each call.
 */
async function liveOnA(answers: Answers = {}) {
  const desk = goLiveDesk({ answers });
  await desk.goLive('game-a');
  // Going live has asked the service too; emptying the list leaves only what the switch asks.
  desk.asked.length = 0;
  return { ...desk, answers, game: () => desk.manager.activeGameId };
}

// The six failed reads share one message. A refusal of the post comes through as it is, while an
// answer that names session-9 instead of session-1 becomes a SWITCH_ERROR.
test.each([
  ['GET /api/user-trigger-mappings', broken, unloaded],
  ['GET /api/games/game-b/commands', broken, unloaded],
  ['GET /api/gifts', broken, unloaded],
  ['GET /api/audio', broken, unloaded],
  ['GET /api/soundboard-mappings', broken, unloaded],
  ['GET /api/jumpscare-mappings', broken, unloaded],
  [POST_GAME, broken, broken],
  [
    POST_GAME,
    ok({ session: { id: 'session-9' } }),
    fail('SWITCH_ERROR', 'The live session changed during the game switch.'),
  ],
])('%s answers %j: the session keeps its game', async (call, answer, outcome) => {
  const { answers, switchLiveGame, game } = await liveOnA();
  answers[call] = answer;
  expect(await switchLiveGame('game-b')).toEqual(outcome);
  expect(game()).toBe('game-a');
});

test('a failed read of the like goals leaves the running ones', async () => {
  const element = { id: 'bar', type: 'like_goal', config: null };
  const { answers, switchLiveGame, manager } = await liveOnA({
    'GET /api/overlays': ok({ overlays: [{ elements: [element, { id: 'alert', type: 'follower_alert' }] }] }),
  });
  // The go-live had the good answer with a like goal; only reads from here on fail.
  answers['GET /api/overlays'] = broken;
  const patches: object[] = [];
  const { updateConfig } = manager;
  // Notes the patch and passes it on. The method was taken off its object, so call has to supply
  // manager as this.
  manager.updateConfig = (patch) => {
    patches.push(patch);
    updateConfig.call(manager, patch);
  };
  expect(await switchLiveGame('game-b')).toEqual(switched);
  expect(patches[0]).toMatchObject({ gameId: 'game-b', engine: 'godot' });
  // The key must be absent: an empty list would still be a patch for the bars.
  expect(patches[0]).not.toHaveProperty('likeGoalBars');
});

test('a game of key presses has the streamer’s pause before it is live', async () => {
  const saved = (keyboardGapMs: number | null) => ok({ userGames: [{ gameId: 'game-keys', keyboardGapMs }] });
  const { answers, switchLiveGame, goLive, gaps } = await liveOnA({ 'GET /api/user-games': saved(250) });
  expect(await switchLiveGame('game-keys')).toEqual(switched);
  // With null saved, the second go-live must set the default of 90 and not keep the 250 from
  // before.
  answers['GET /api/user-games'] = saved(null);
  await goLive('game-keys');
  expect(gaps).toEqual([
    ['game-keys', 250],
    ['game-keys', 90],
  ]);
});

test('nothing is asked for the game that is live, nor without a session', async () => {
  const { switchLiveGame, endLive, asked } = await liveOnA();
  expect(await switchLiveGame('game-a')).toEqual(ok({ status: 'already-active' }));
  expect(asked).toEqual([]);
  await endLive();
  // endLive makes calls of its own, which must not count against the switch below.
  asked.length = 0;
  expect(await switchLiveGame('game-b')).toEqual(cancelledGameSwitch());
  expect(asked).toEqual([]);
});

test('a switch that the service knows of is carried out, also when another one has been asked for', async () => {
  const { answers, switchLiveGame, game, manager } = await liveOnA();
  let next: Promise<unknown> | undefined;
  answers[POST_GAME] = () => {
    // The second request arrives while the service is answering the first. The post of that second
    // switch runs this function again, and ??= keeps it from asking for a third.
    next ??= switchLiveGame('game-a');
    return ok({ session: { id: 'session-1' } });
  };
  const games: (string | null)[] = [];
  const { updateConfig } = manager;
  manager.updateConfig = (patch) => {
    updateConfig.call(manager, patch);
    // Read after the real update, so the list shows what the manager holds and not just what the
    // patch asked for.
    if (patch.gameId) games.push(game());
  };
  expect(await switchLiveGame('game-b')).toEqual(switched);
  expect(await next).toEqual(switched);
  // The service has already accepted game-b, so the session passes through it before game-a,
  // although a newer request is waiting.
  expect(games).toEqual(['game-b', 'game-a']);
});

test('a switch whose answer was lost is sent again, once', async () => {
  const { answers, switchLiveGame, game, asked } = await liveOnA();
  const lost = fail('NETWORK_ERROR', 'No answer within 30 seconds');
  answers[POST_GAME] = lost;
  expect(await switchLiveGame('game-b')).toEqual(lost);
  // The first post and its one repeat were both lost, so the lost answer is the outcome.
  expect(asked.filter((call) => call === POST_GAME)).toHaveLength(2);
  const later = [lost, ok({ session: { id: 'session-1' } })];
  // The repeat succeeds here. A third post would find the list empty and get the broken answer.
  answers[POST_GAME] = () => later.shift() ?? broken;
  expect(await switchLiveGame('game-b')).toEqual(switched);
  expect(game()).toBe('game-b');
});

test('a switch that throws holds nobody up', async () => {
  const { answers, switchLiveGame, game } = await liveOnA();
  // A rejected promise, unlike a failure answer, is thrown inside the switch. It must come out as
  // a SWITCH_ERROR and leave the queue free for the next request.
  answers[POST_GAME] = () => Promise.reject(new Error('lost'));
  expect(await switchLiveGame('game-b')).toEqual(fail('SWITCH_ERROR', 'lost'));
  // Without an entry of its own the call gets the desk's usual answer again.
  delete answers[POST_GAME];
  expect(await switchLiveGame('game-b')).toEqual(switched);
  expect(game()).toBe('game-b');
});
