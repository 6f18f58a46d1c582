/*
 * Changes rules, settings and lists around a live session and checks what then reaches the game,
 * the stream overlays or the speaker. Faults laid on the local service delay, drop or replace its
 * answers, and gifts sent through the relay show which rules are in force. Where a test asserts
 * that a command is absent, it relies on a second gift whose command marks the point up to which
 * the game has been told.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const GAME = 'game-skyward-isles';
const ROSE_RULE = 'rule-skyward-isles-1';
const ROSE = { gift: 'Rose', command: 'spawn_gulls' };
/** Comes after the rose, so that whatever the rose sets off has been sent by then. */
const MARKER = { gift: 'Lion', command: 'sink_home' };
const done = { ok: true, data: { success: true } };

type Desk = Awaited<ReturnType<typeof liveDesk>>;

/**
 * Returns the commands that this round's two gifts set off, without those of earlier rounds: the
 * count taken beforehand is where the slice begins. It needs a live game in which the marker's
 * rule still exists, or the wait runs out.
 */
async function afterARose({ control, ran }: Desk): Promise<string[]> {
  const before = ran(GAME).length;
  control.relay.gift(ROSE.gift);
  control.relay.gift(MARKER.gift);
  await until('the gifts in the game', () => ran(GAME).slice(before).includes(MARKER.command));
  return ran(GAME).slice(before);
}

test('a rule deleted while live is silent with the next gift, whatever order the answers come in', async () => {
  const desk = await liveDesk();
  const { ask, control, goLive } = desk;
  await goLive(GAME);
  expect(await afterARose(desk)).toContain(ROSE.command);
  // The first list that is read afterwards is still on its way when the second one has arrived.
  const stored = await ask('getTriggerMappings', GAME);
  // The list as it was before the deletion is held back for a second and given out once, so it
  // reaches the application after the newer list that lacks the rule.
  control.fault('GET /api/user-trigger-mappings', {
    data: { mappings: stored.ok && stored.data },
    delayMs: 1000,
    times: 1,
  });
  await ask('updateTriggerMapping', { id: ROSE_RULE, volume: 0.1 });
  expect(await ask('deleteTriggerMapping', ROSE_RULE)).toEqual(done);
  expect(await afterARose(desk)).not.toContain(ROSE.command);
  // The prefix counts writes to a single rule along with reads of the list. The rose is tried
  // again after this, since the stale list could bring the rule back.
  await until(
    'the late answer',
    () => control.requests.filter(({ path }) => path.startsWith('/api/user-trigger-mappings')).length >= 4,
  );
  expect(await afterARose(desk)).not.toContain(ROSE.command);
});

test('edits whose answers were lost hold in the running stream', async () => {
  const desk = await liveDesk();
  const { ask, control, goLive } = desk;
  await goLive(GAME);
  // The service carries out the call, but its answer gets lost, once: the page sees NETWORK_ERROR
  // although the rule is gone.
  const losing = (call: string) => control.fault(call, { done: true, drop: true, times: 1 });
  losing('DELETE /api/user-trigger-mappings/*');
  expect(await ask('deleteTriggerMapping', ROSE_RULE)).toMatchObject({ code: 'NETWORK_ERROR' });
  losing('PATCH /api/stream-overlays/*');
  await ask('updateStreamOverlay', { id: 'overlay-coin_jar', patch: { enabled: false } });
  losing('PUT /api/mute-wheel');
  await ask('updateMuteWheel', { enabled: false });

  // Polled, since the session may learn of these edits some time after the failed answer; each try
  // sends another pair of gifts.
  await expect.poll(() => afterARose(desk)).not.toContain(ROSE.command);
  await expect
    .poll(async () => JSON.stringify(await ask('getStreamOverlaysLive')))
    .not.toContain('overlay-coin_jar');
  await expect.poll(() => ask('getMuteWheelState')).toMatchObject({ data: { status: 'disabled' } });
});

test('what is newer than the stream works as soon as a page offers it', async () => {
  const desk = await liveDesk();
  const { ask, control, goLive, service } = desk;
  const headers = { cookie: `dn_session=${control.token(SEEDED_LOGIN.email)}` };
  const { data: region } = await (await fetch(`${service.origin}/api/gifts/v2`, { headers })).json();
  // Both lists are the real ones less the rose and its command, so at go-live the rule points at
  // things the session does not know.
  const gifts = region.gifts.filter(({ name }: { name: string }) => name !== ROSE.gift);
  const commands = await ask('getGameCommands', GAME);
  const older = commands.ok && commands.data.filter(({ code }) => code !== ROSE.command);
  const lifts = [
    control.fault('GET /api/gifts/v2', { data: { ...region, gifts } }),
    control.fault(`GET /api/games/${GAME}/commands`, { data: { commands: older } }),
  ];
  await goLive(GAME);
  expect(await afterARose(desk)).not.toContain(ROSE.command);
  for (const lift of lifts) lift();
  // These are the calls by which a page gets its lists; what they bring has to reach the running
  // session as well.
  await ask('getGifts', 'tiktok');
  await ask('getGameCommands', GAME);
  await expect.poll(() => afterARose(desk)).toContain(ROSE.command);
});

test('gifts go on when the service lists no games, commands or gifts, and the live game stays listed', async () => {
  const desk = await liveDesk();
  const { ask, control, goLive } = desk;
  await goLive(GAME);
  // The wildcard covers games, commands and gifts in one fault, and the empty lists must not
  // replace what the session already has.
  control.fault('GET /api/g*', { data: { games: [], commands: [], gifts: [] } });
  // As the game's page does when it opens.
  await ask('getGifts', 'tiktok');
  await ask('getGameCommands', GAME);
  expect(await ask('getGames')).toMatchObject({ data: [{ id: GAME }] });
  await ask('gameModInit', { gameId: GAME });
  expect(await afterARose(desk)).toContain(ROSE.command);
});

test('a rule deleted during a slow go-live never fires', async () => {
  const desk = await liveDesk();
  const { ask, control, goLive, wasAsked } = desk;
  control.fault('POST /api/sessions/start', { delayMs: 1500 });
  const going = goLive(GAME);
  // The deletion has to fall between the start request and its answer, which takes 1.5 seconds;
  // going live is awaited after it.
  await until('the slow start', () => wasAsked('/sessions/start'));
  await ask('deleteTriggerMapping', ROSE_RULE);
  expect(await going).toEqual({ ok: true, data: { status: 'connected' } });
  expect(await afterARose(desk)).not.toContain(ROSE.command);
});

test('a list that could not be read while going live arrives later', async () => {
  const desk = await liveDesk();
  const { ask, control, goLive } = desk;
  const lift = control.fault('GET /api/webhook-mappings', { code: 'DB_ERROR' });
  expect(await goLive(GAME)).toMatchObject({ ok: true });
  const asked = () => control.requests.filter(({ path }) => path === '/api/webhook-mappings').length;
  await until('another attempt', () => asked() > 1);
  lift();
  // Counted anew after the fault is lifted, so that the request waited for is one that can
  // succeed.
  const before = asked();
  await until('a good one', () => asked() > before);
  expect(await ask('getLiveStatus')).toMatchObject({ data: { state: 'connected', platform: 'tiktok' } });
});

test('without a game an edited sound applies at once', async () => {
  const { ask, control, goLive, screen } = await liveDesk();
  await screen.page.evaluate(() => {
    const played: number[] = [];
    window.api.onLivePlayAudio(({ source, volume }) => {
      if (source === 'soundboard') played.push(volume);
    });
    Object.assign(window, { played });
  });
  const played = () => screen.page.evaluate(() => Reflect.get(window, 'played') as number[]);
  const follower = (id: string) => ({ user: { id, handle: id, displayName: id, avatar: null } });

  expect(await goLive()).toMatchObject({ ok: true });
  control.relay.send('follow', follower('ann'));
  await until('the bell', async () => (await played()).length === 1);
  await ask('updateSoundboardMapping', { id: 'soundboard-7', volume: 0.25 });
  // The second request for the list shows that the edit has set off a fresh read; the next
  // follower must not come before it.
  await until(
    'the new list',
    () => control.requests.filter(({ path }) => path === '/api/soundboard-mappings').length > 1,
  );
  control.relay.send('follow', follower('ben'));
  await until('the bell again', async () => (await played()).length === 2);
  expect((await played())[1]).toBe(0.25);
});

test('what is switched off during an outage stays off, and a pause of nothing is none', async () => {
  const { ask, control, goLive } = await liveDesk();
  expect(await ask('getTtsSettings')).toMatchObject({ data: { userCooldownMs: 5000 } });
  const lift = control.fault('PUT /api/*', { code: 'SERVICE_UNAVAILABLE' });
  // The write fails, yet the choice is kept: further down the live session answers with enabled
  // false.
  expect(await ask('setJumpscareEnabled', false)).toMatchObject({ code: 'SERVICE_UNAVAILABLE' });
  lift();
  // 0 is a valid cooldown and has to replace the 5000 from before, not be taken for a missing
  // value.
  expect(await ask('setTtsUserCooldown', 0)).toEqual(done);

  expect(await goLive(GAME)).toMatchObject({ ok: true });
  // Without the service the live session's own values are the answer.
  control.fault('GET /api/*-settings', { code: 'SERVICE_UNAVAILABLE' });
  expect(await ask('getJumpscareSettings')).toEqual({ ok: true, data: { enabled: false } });
  expect(await ask('getTtsSettings')).toMatchObject({ ok: true, data: { userCooldownMs: 0 } });
});
