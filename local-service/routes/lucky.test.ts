/*
 * Runs the lucky widget routes against a started service. The first test follows one play through
 * a virtual clock as the stream page sees it, the second checks what a new widget lets through,
 * and the third checks the limits on profiles and triggers. Steps within a test build on each
 * other, so their order matters.
 */
import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { FRESH_LOGIN } from '../index.ts';
import { startForTest } from '../testing/start.ts';
import { statesOf } from '../testing/stream-states.ts';

const WHEEL = '/lucky-widgets/wheel';
const play = (playId: string, more = {}) => ({
  playId,
  style: { title: '' },
  items: [],
  strings: {},
  timeline: { durationMs: 8000 },
  ...more,
});

test('a page joins the running play, hears of its cancel, and never sees one that was cancelled first', async () => {
  const clock = virtualClock();
  const { call, service } = await startForTest({ clock });
  const widget = async () => (await call('GET /lucky-widgets')).data.widgets.wheel;
  const { obsUrl, source } = await widget();
  expect(source).toEqual({ connected: false, lastSeenAt: null });
  await call(`POST ${WHEEL}/play`, play('one', { winnerAudioUploadId: 'sound-bell' }));
  // The page opens 3000 ms into a play of 8000 ms, which is the ageMs it must be told.
  await clock.advance(3000);

  const states = statesOf(obsUrl);
  const next = async () => (await states.next()).value.play;
  const winnerSoundUrl = `${service.origin}/art/sound/Bell.wav`;
  expect(await next()).toMatchObject({
    ageMs: 3000,
    cancelled: false,
    message: { playId: 'one', winnerSoundUrl },
  });
  // Asked only after the first state was read, when the page's stream is surely open.
  expect((await widget()).source.connected).toBe(true);

  // This cancel arrives before its play. The running play must stay untouched, and the play that
  // follows must not be dispatched.
  await call(`POST ${WHEEL}/cancel`, { playId: 'late' });
  expect(await next()).toMatchObject({ cancelled: false });
  expect((await call(`POST ${WHEEL}/play`, play('late'))).data.dispatched).toBe(false);
  await call(`POST ${WHEEL}/cancel`, { playId: 'one' });
  expect(await next()).toMatchObject({ cancelled: true, message: { playId: 'one' } });
  // 3000 and 5000 ms make up the full 8000, so a page that joins now finds no play.
  await clock.advance(5000);
  expect((await statesOf(obsUrl).next()).value).toEqual({ play: null });
});

test('a new widget is off, and then takes only the streamer’s own plays', async () => {
  const { call } = await startForTest({}, FRESH_LOGIN);
  expect((await call('GET /lucky-widgets')).data.widgets).toEqual({ wheel: null, cards: null });
  // An empty change is enough to make the widget, and it starts switched off.
  const made = (await call(`PUT ${WHEEL}`, {})).data;
  expect((await call(`POST ${WHEEL}/play`, play('a'))).data).toEqual({
    dispatched: false,
    reason: 'DISABLED',
  });
  // A manual play goes through although the widget is still off.
  expect((await call(`POST ${WHEEL}/play`, play('b', { manual: true }))).data).toEqual({ dispatched: true });
  expect((await call(`POST ${WHEEL}/regenerate-url`, {})).data.obsUrl).not.toBe(made.obsUrl);
});

test('profiles and triggers are kept within their limits', async () => {
  const { call } = await startForTest({}, FRESH_LOGIN);
  // 21 entries are one set for both kinds: too many for the wheel, yet kept for the cards, as the
  // live config below shows.
  const entries = Array.from({ length: 21 }, (_, n) => ({ id: `${n}`, type: 'challenge', label: 'Sing' }));
  const profile = { enabled: true, entries };
  expect((await call(`PUT ${WHEEL}/profiles/game-a`, profile)).status).toBe(400);
  await call('PUT /lucky-widgets/cards/profiles/game-a', profile);

  const add = (trigger: object) => call(`POST ${WHEEL}/triggers`, trigger);
  // A chat command of blanks counts as missing.
  expect((await add({ trigger: 'chat_command', chatCommand: ' ' })).status).toBe(400);
  const { id } = (await add({ trigger: 'like', likesRequired: 1 })).data.trigger;
  // The kind in this change must have no effect: the trigger is still a wheel trigger below. Its
  // likesRequired was sent as 1 and comes back as 15.
  await call(`PATCH ${WHEEL}/triggers/${id}`, { enabled: false, kind: 'cards' });
  expect((await call('GET /lucky-widgets/live-config')).data).toMatchObject({
    profiles: [{ kind: 'cards', gameId: 'game-a' }],
    triggers: [{ id, kind: 'wheel', enabled: false, likesRequired: 15 }],
  });
  // One trigger is there already and the loop adds 49, which makes 50. The next one must be
  // refused.
  for (let count = 1; count < 50; count++) await add({ trigger: 'share' });
  expect((await add({ trigger: 'share' })).status).toBe(409);
});
