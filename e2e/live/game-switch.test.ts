/*
 * Checks what happens when a live session changes games while something else is going on: more
 * switches, a deleted rule, or the end of the session. A delay on the service's game call holds a
 * switch open long enough for the test to act in its middle. Gifts sent afterwards show by the
 * mods' commands which game and rules are in force.
 */
import { expect, test } from 'vitest';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const ISLES = 'game-skyward-isles';
const SWAMP = 'game-moss-and-mire';
const REEF = 'game-coral-drift';
const CITY = 'game-web-over-the-city';
const switched = { ok: true, data: { status: 'switched' } };
const cancelled = { code: 'SWITCH_CANCELLED' };

test('three quick switches end on the third game, and only its commands follow, signed', async () => {
  const { ask, control, goLive, ran, screen } = await liveDesk();
  await goLive(ISLES);
  control.fault('POST /api/sessions/*/game', { delayMs: 500 });
  // Asked one by one from here, the first could be through before the others arrive.
  const [first, second, third] = await screen.page.evaluate(
    (games) => Promise.all(games.map((gameId) => window.api.switchLiveGame({ gameId }))),
    [SWAMP, REEF, CITY],
  );
  // Each newer request cancels the one before it, so the last alone succeeds.
  expect([first, second]).toMatchObject([cancelled, cancelled]);
  expect(third).toEqual(switched);
  expect(await ask('getLiveStatus')).toMatchObject({ data: { gameId: CITY, modAuthState: 'ok' } });

  // A mod that has a token runs only what is signed with it.
  control.relay.gift('Rose');
  await until('the gift in the city', () => ran(CITY).includes('sticky_hands'));
  // The rose must not reach the game that was left or the two that were passed over.
  expect([ISLES, SWAMP, REEF].flatMap(ran)).toEqual([]);
});

test('a rule deleted during a slow switch never fires', async () => {
  const { ask, control, goLive, ran, wasAsked } = await liveDesk();
  await goLive(ISLES);
  control.fault('POST /api/sessions/*/game', { delayMs: 1500 });
  // Not awaited, so the rule can be deleted while the switch is under way.
  const switching = ask('switchLiveGame', { gameId: CITY });
  // Deleting before the service has the call would test an ordinary switch instead.
  await until('the slow switch', () => wasAsked('/game'));
  await ask('deleteTriggerMapping', 'rule-web-over-the-city-1');
  expect(await switching).toEqual(switched);
  control.relay.gift('Rose');
  // This gift serves as a marker: it was sent after the rose, so once its pigeons are there, a
  // missing reaction to the rose is no longer a matter of waiting.
  control.relay.gift('Finger Heart');
  await until('the second gift', () => ran(CITY).includes('pigeons'));
  expect(ran(CITY)).not.toContain('sticky_hands');
});

test('ending the live in the middle of a switch leaves none running', async () => {
  const { ask, control, goLive, ran, wasAsked } = await liveDesk();
  await goLive(ISLES);
  const lift = control.fault('POST /api/sessions/*/game', { delayMs: 3000 });
  const switching = ask('switchLiveGame', { gameId: CITY });
  await until('the slow switch', () => wasAsked('/game'));
  await ask('disconnectFromLive');
  // Takes the delay away for the second session's switch.
  lift();
  // The next session doesn't wait for what the last one left behind.
  await goLive(ISLES);
  expect(await ask('switchLiveGame', { gameId: REEF })).toEqual(switched);
  // The first switch must still settle, as cancelled, and not change the game of the new session.
  expect(await switching).toMatchObject(cancelled);
  expect(await ask('getLiveStatus')).toMatchObject({ data: { gameId: REEF } });
  control.relay.gift('Rose');
  await until('the gift in the reef', () => ran(REEF).length > 0);
  expect(ran(CITY)).toEqual([]);
  expect(control.openSessions).toHaveLength(1);
});
