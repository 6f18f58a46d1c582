/*
 * Tests the Twitch side of going live against a local imitation of Twitch, in three settings: a
 * bare connector, a live session on virtual time, and the running application. streamer builds the
 * imitation, the account and the connectors; watching puts a session on top; the last test uses
 * neither. The tests steer the imitation by its switches for live, welcoming and troubles, and
 * read back its topics and its count of opened connections. Signing in comes before connecting,
 * save where its absence is the point.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { startTwitch } from '#local-service/outside/live/twitch.ts';
import { createConnectorFactory } from '#main/live/connectors/factory.ts';
import { outsidePlatforms } from '#main/live/connectors/outside-platforms.ts';
import { createTwitchAccount } from '#main/live/connectors/twitch/account.ts';
import { TWITCH_SCOPES } from '#main/live/connectors/twitch/identity.ts';
import { TwitchLiveConnector } from '#main/live/connectors/twitch/twitch.ts';
import { command, liveSession, rule } from '#main/live/testing/live-session.ts';
import { MINUTE_MS, realClock } from '#shared/clock.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const ISLES = 'game-skyward-isles';

/**
 * The imitation's clock runs 11 minutes behind the real one that the connector uses, so nothing
 * may depend on the two agreeing.
 */
async function streamer() {
  // This machine's clock is ahead.
  const twitch = await startTwitch({ clock: { ...realClock, now: () => Date.now() - 11 * MINUTE_MS } });
  const userDataDir = await mkdtemp(join(tmpdir(), 'kelvori-twitch-'));
  vi.stubEnv('TWURPLE_MOCK_API_PORT', String(twitch.port));
  // Registered before the account and the connectors are made, so a failing test still leaves no
  // server, directory or environment value behind.
  onTestFinished(async () => {
    vi.unstubAllEnvs();
    await twitch.stop();
    await rm(userDataDir, { recursive: true });
  });
  const clock = virtualClock(Date.now());
  const outside = outsidePlatforms({ TWURPLE_MOCK_API_PORT: String(twitch.port) });
  const account = createTwitchAccount({ outside, userDataDir, cipher: null, clock, log: () => {} });
  const state = async () => (await account.signIn.getStatus()).state;

  async function signIn() {
    await account.signIn.start('app');
    twitch.identity.decide('approved');
    // Every look moves the virtual clock on by 5 seconds, so the account's waiting for the
    // approval costs hardly any real time.
    await expect.poll(() => clock.advance(5000).then(state)).toBe('connected');
  }
  function connector(handle: string, access = outside.twitch) {
    const connector = new TwitchLiveConnector({
      handle,
      access,
      tokens: account.tokens,
      clock: realClock,
      log: () => {},
    });
    const events: string[] = [];
    for (const event of [
      'gift',
      'follow',
      'share',
      'subscribe',
      'chat',
      'end',
      'error',
      'dropped',
    ] as const) {
      connector.on(event, (payload) => {
        // An event is noted as its name plus the gift id or, failing that, the viewer's handle:
        // gift twitch:cheer:t2, follow ann, or plain end.
        const about = payload as { giftId?: string; user?: { handle: string } } | undefined;
        events.push([event, about?.giftId ?? about?.user?.handle].filter(Boolean).join(' '));
      });
    }
    onTestFinished(() => connector.disconnect());
    /** What the streamer is told of the attempt. */
    const outcome = () => connector.connect().then(() => 'connected', connector.classifyError);
    // outcome turns a failed connect into the text told to the streamer, so tests compare strings
    // and need not catch.
    return { connector, events, outcome };
  }
  return { twitch, account, clock, state, signIn, connector };
}

const viewer = { user_id: '7', user_login: 'ann', user_name: 'Ann' };

test('a streamer signs in with a code, goes live and hears the audience', async () => {
  const { twitch, signIn, connector } = await streamer();
  await signIn();
  // The handle is given as a person might type it: blanks, the @ and capitals must not keep it
  // from matching the account.
  const { connector: live, events } = connector(' @MiraPlays ');
  await live.connect();
  // Events are sent once the 8 subscriptions stand, since one sent before its topic exists would
  // reach nobody.
  await expect.poll(() => twitch.events.topics).toHaveLength(8);

  const { notify } = twitch.events;
  const say = notify.bind(twitch.events);
  // Without its text and badges: it is skipped, and the rest arrives.
  say('channel.chat.message', { chatter_user_id: '7' });
  // One frame is not JSON and the other lacks its metadata; the connection has to outlive both.
  for (const frame of ['{"metadata":', '{}']) twitch.events.tellAll(frame);
  say('channel.cheer', { ...viewer, is_anonymous: false, bits: 100, message: 'Cheer100' });
  say('channel.subscription.gift', { user_id: null, user_login: null, total: 5, tier: '1000' });
  // A subscription that was a gift gives no subscribe event; with the broken chat message, that
  // leaves five events from seven notifications.
  say('channel.subscribe', { ...viewer, tier: '1000', is_gift: true });
  say('channel.subscribe', { ...viewer, tier: '1000', is_gift: false });
  say('channel.follow', viewer);
  say('channel.raid', { from_broadcaster_user_id: '8', from_broadcaster_user_login: 'ben' });
  await expect.poll(() => events).toHaveLength(5);
  expect(events).toEqual([
    'gift twitch:cheer:t2',
    'gift twitch:sub-gift:t1',
    'subscribe ann',
    'follow ann',
    'share ben',
  ]);

  twitch.setLive(false);
  // The end of the broadcast is told, and the connector then closes its connection by itself.
  await expect.poll(() => events.at(-1)).toBe('end');
  await expect.poll(() => twitch.events.open).toBe(0);
});

test('near its end a token is renewed once, for all that the client asks at the start', async () => {
  const { twitch, signIn, connector } = await streamer();
  // The token of the sign-in lives 30 seconds, which counts as nearly over; the one that replaces
  // it lasts 4 hours, so a second renewal could come only from requests that did not share the
  // first.
  twitch.identity.tokenSeconds = 30;
  await signIn();
  twitch.identity.tokenSeconds = 14_400;
  await connector('miraplays').connector.connect();
  await expect.poll(() => twitch.events.topics).toHaveLength(8);
  expect(twitch.requests.filter((request) => request === 'POST /oauth2/token refresh_token')).toHaveLength(1);
});

test('a refused connect says why, whatever the channel is called', async () => {
  const { twitch, account, signIn, connector } = await streamer();
  expect(await connector('miraplays').outcome()).toBe(
    'Twitch account not connected — connect your Twitch account first',
  );
  await signIn();
  // This name and the next contain the word scope, which must not be mistaken for a hint at the
  // reason.
  expect(await connector('telescope').outcome()).toBe(
    'Twitch token belongs to a different account — use a token for the connected channel',
  );
  expect(await connector('scope_pirate').outcome()).toBe('Twitch channel not found — check the username');
  // The switches stay as they are set from here on, so the later answers show an order: an expired
  // session is told before a channel that is not live, and that before a failed connection.
  twitch.events.welcoming = false;
  expect(await connector('miraplays').outcome()).toBe('Connection failed — check your internet');
  twitch.setLive(false);
  expect(await connector('miraplays').outcome()).toBe('Twitch channel is not live right now');
  twitch.identity.forget();
  expect(await connector('miraplays').outcome()).toBe(
    'Twitch session expired or was revoked — reconnect your Twitch account',
  );
  await account.signIn.disconnect();
});

test('a fixed token needs no sign-in', async () => {
  const { twitch, connector } = await streamer();
  const { access_token: oauthToken } = twitch.identity.issue('app', [...TWITCH_SCOPES]);
  // signIn is not called in this test: the token in access takes the place of the account's.
  const access = { identityUrl: '', clientId: 'app', oauthToken };
  expect(await connector('miraplays', access).outcome()).toBe('connected');
  expect(await connector('miraplays', { ...access, oauthToken: 'old' }).outcome()).toBe(
    'Twitch credentials invalid or expired — refresh TWITCH_OAUTH_TOKEN',
  );
});

test('a connection that keeps breaking is given up for good', async () => {
  const { twitch, signIn, connector } = await streamer();
  await signIn();
  const { connector: live, events } = connector('miraplays');
  await live.connect();
  await expect.poll(() => twitch.events.topics).toHaveLength(8);
  // The client comes back from a single break by itself.
  twitch.events.cut();
  await expect.poll(() => twitch.events.opened).toBe(2);
  await expect.poll(() => twitch.events.topics).toHaveLength(8);
  // From now on new connections get no welcome, so coming back fails until the client gives up.
  // The earlier break has left no event.
  twitch.events.welcoming = false;
  twitch.events.cut();
  await expect.poll(() => events.at(-1)).toBe('dropped');
  expect(events).toEqual(['error', 'dropped']);

  twitch.events.welcoming = true;
  const { opened } = twitch.events;
  await connector('miraplays').connector.connect();
  // Exactly one more: the connector that gave up must not open connections next to the new one.
  expect(twitch.events.opened).toBe(opened + 1);
});

test('a right that is missing is told once, and the rest is heard', async () => {
  const { twitch, signIn, connector } = await streamer();
  await signIn();
  twitch.events.troubles.set('channel.follow', 403);
  const { events, outcome } = connector('miraplays');
  expect(await outcome()).toBe('connected');
  // Seven of the eight: the refused topic is missing, and connecting succeeds all the same.
  expect(twitch.events.topics).toHaveLength(7);
  expect(events).toEqual(['error']);
});

/** A live session on virtual time that follows the streamer's channel. */
async function watching() {
  const { twitch, account, signIn } = await streamer();
  await signIn();
  const session = liveSession({
    config: {
      platform: 'twitch',
      username: 'miraplays',
      mappings: [rule({ platform: 'twitch', giftId: 'twitch:cheer:t2', commandId: 'petals' })],
      commands: [command('petals')],
    },
    // Wrapped in a function because the factory below needs the session's clock, and the session
    // needs a connector: the name is looked up when it is called.
    createConnector: (...asked) => createConnector(...asked),
  });
  // The service's post rejects, so a Twitch connection that asked it for anything would fail.
  const createConnector = createConnectorFactory({
    service: { API_BASE_URL: '', post: async () => Promise.reject(new Error('not asked')) },
    clock: session.clock,
    log: () => {},
    outside: outsidePlatforms({ TWURPLE_MOCK_API_PORT: String(twitch.port) }),
    twitchTokens: account.tokens,
  });
  onTestFinished(() => session.manager.disconnect());
  /** Lets time pass until it is so. */
  const until = (look: () => unknown, expected: unknown) =>
    expect.poll(() => session.clock.advance(500).then(look), { timeout: 20_000 }).toBe(expected);
  // This until takes the place of the imported one: the session's time stands still between its
  // looks, so waiting for the session means calling it.
  return { ...session, twitch, until };
}

test.each(['silent', 400, 500] as const)(
  'after a break in which a subscription fails (%s), everything is heard again',
  async (trouble) => {
    const { twitch, connect, manager, sent, until } = await watching();
    await connect();
    // Set after the connect, so that it hits the subscriptions made anew after the break.
    twitch.events.troubles.set('channel.cheer', trouble);
    twitch.events.cut();
    await until(() => manager.currentState, 'reconnecting');
    twitch.events.troubles.clear();
    await until(() => manager.currentState, 'connected');
    twitch.events.notify('channel.cheer', { ...viewer, is_anonymous: false, bits: 100, message: 'Cheer100' });
    // The cheer matches the session's one rule, so a sent command proves that the topic is
    // subscribed again.
    await until(() => sent.length, 1);
  },
);

// The second column is the number of topics once the trouble is over: after a 500 the topic is won
// back, which makes 8, and after silence it stays out, which leaves 7.
test.each([
  ['silent', 7],
  [500, 8],
] as const)(
  'while one subscription keeps failing (%s), the rest is heard',
  async (trouble, topicsInTheEnd) => {
    const { twitch, connect, manager, sent, until } = await watching();
    await connect();
    twitch.events.troubles.set('channel.follow', trouble);
    twitch.events.cut();
    await until(() => manager.currentState, 'reconnecting');
    await until(() => manager.currentState, 'connected');
    twitch.events.notify('channel.cheer', { ...viewer, is_anonymous: false, bits: 100, message: 'Cheer100' });
    await until(() => sent.length, 1);
    twitch.events.troubles.clear();
    await until(() => twitch.events.topics.length, topicsInTheEnd);
  },
);

test('a subscription whose answer was lost is never taken for one that is there', async () => {
  const { twitch, signIn, connector } = await streamer();
  await signIn();
  twitch.events.troubles.set('channel.cheer', 'lost');
  expect(await connector('miraplays').outcome()).toBe('Connection failed — check your internet');
});

test('a Twitch that stays silent ends an attempt', async () => {
  const { twitch, connect, until } = await watching();
  twitch.events.welcoming = 'silent';
  let outcome = '';
  // Not awaited: the attempt ends by a time limit on the virtual clock, which moves only inside
  // until.
  connect().catch((error) => (outcome = error.message));
  await until(() => outcome, 'Connection failed — check your internet');
});

test('only the end of the whole authorisation ends the connection', async () => {
  const { twitch, signIn, connector } = await streamer();
  await signIn();
  const { connector: live, events } = connector('miraplays');
  await live.connect();
  await expect.poll(() => twitch.events.topics).toHaveLength(8);
  twitch.events.notify('channel.follow', viewer);
  twitch.events.revoke('version_removed', 'channel.follow');
  twitch.events.revoke('authorization_revoked');
  await expect.poll(() => events.at(-1)).toBe('dropped');
  expect(events).toEqual(['follow ann', 'error', 'dropped']);
});

test('a connect that is called off opens nothing', async () => {
  const { twitch, signIn, connector } = await streamer();
  await signIn();
  const { connector: live } = connector('miraplays');
  const connecting = live.connect();
  live.disconnect();
  await connecting;
  // Waits for a request of the connect, so that the zero below is not merely a matter of looking
  // too early.
  await expect.poll(() => twitch.requests).toContain('GET /mock/streams');
  expect(twitch.events.opened).toBe(0);
});

test('the running application connects the account, goes live with it, and forgets it', async () => {
  const twitch = await startTwitch();
  onTestFinished(twitch.stop);
  const { ask, ran, control, screen } = await liveDesk({
    env: { TWITCH_CLIENT_ID: 'app', TWURPLE_MOCK_API_PORT: String(twitch.port) },
  });
  const goLive = () => ask('connectToLive', { handle: '@MiraPlays', platform: 'twitch', gameId: ISLES });
  const notConnected = {
    ok: false,
    message: 'Twitch account not connected — connect your Twitch account first',
  };
  expect(await goLive()).toMatchObject(notConnected);

  const code = await ask('startTwitchAuth');
  expect(code).toMatchObject({ ok: true });
  // The approval names the code that was handed out, as a person on Twitch's page would do.
  twitch.identity.decide('approved', code.ok ? code.data.userCode : '');
  await until('the account', async () => {
    const answer = await ask('getTwitchAuthStatus');
    return answer.ok && answer.data.status.state === 'connected';
  });
  expect(await goLive()).toMatchObject({ ok: true });
  await until('all subscriptions', () => twitch.events.topics.length === 8);
  twitch.events.notify('channel.cheer', { ...viewer, is_anonymous: false, bits: 100, message: 'Cheer100' });
  await until('the cheer in the game', () => ran(ISLES).includes('spawn_gulls'));

  twitch.setLive(false);
  await screen.sees("You're not live yet");
  await until('no open session', () => control.openSessions.length === 0);
  // Live again, so that the refusal can come only from the forgotten account and not from the
  // ended broadcast.
  twitch.setLive(true);
  expect(await ask('disconnectTwitchAuth')).toMatchObject({ ok: true });
  expect(await goLive()).toMatchObject(notConnected);
});
