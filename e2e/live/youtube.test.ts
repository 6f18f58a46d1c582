/*
 * Sends gifts and Super Chats from a practice YouTube server through the connector and counts the
 * commands that end up in `sent`. Both mappings lead to the same command, so the length of `sent`
 * is the number of units that counted. Time is the session's own clock, moved on by 500 ms at each
 * look, so retries and polls happen only while a test waits with `until`.
 */
import { expect, onTestFinished, test } from 'vitest';
import { startYouTube } from '#local-service/outside/live/youtube.ts';
import { createConnectorFactory } from '#main/live/connectors/factory.ts';
import { outsidePlatforms } from '#main/live/connectors/outside-platforms.ts';
import { command, liveSession, rule } from '#main/live/testing/live-session.ts';
import type { LiveStatus } from '#shared/live/session.ts';

const jewels = (comboCount: number) => ({
  giftEventDetails: { giftMetadata: { giftName: 'Rose', jewelsAmount: 10, comboCount } },
});

/** A live session that follows the practice broadcast. */
async function watching() {
  const youtube = await startYouTube();
  onTestFinished(youtube.stop);
  const real = outsidePlatforms({ YT_API_KEY: 'key' });
  const outside = { ...real, youtube: { ...real.youtube, apiUrl: youtube.origin, siteUrl: youtube.origin } };
  const session = liveSession({
    config: {
      platform: 'youtube',
      username: youtube.handle,
      mappings: ['yt:gift:rose', 'yt:superchat:t2'].map((giftId) =>
        rule({ id: giftId, platform: 'youtube', giftId, commandId: 'petals' }),
      ),
      commands: [command('petals')],
    },
    // The factory needs `session.clock` and the session needs what the factory makes, so this
    // arrow looks `createConnector` up only when called. That must not happen before the constant
    // below is set, which is why `connect()` comes after it.
    createConnector: (...asked) => createConnector(...asked),
  });
  const createConnector = createConnectorFactory({
    service: { API_BASE_URL: '', post: async () => Promise.reject(new Error('not asked')) },
    clock: session.clock,
    log: () => {},
    outside,
  });
  await session.connect();
  onTestFinished(() => session.manager.disconnect());
  const shown = () => (session.pushes('LIVE_STATUS') as LiveStatus[]).at(-1)?.state;
  /** Lets time pass until it is so. */
  const until = (look: () => unknown, expected: unknown) =>
    expect.poll(() => session.clock.advance(500).then(look), { timeout: 20_000 }).toBe(expected);
  return { ...session, youtube, shown, until };
}

test('a jewel combo counts each unit once, across answers that end and open again', async () => {
  const { youtube, sent, until } = await watching();
  const combo = { id: 'combo' };
  youtube.write('giftEvent', jewels(2), combo);
  await until(() => sent.length, 2);
  youtube.endAnswers();
  youtube.write('giftEvent', jewels(5), combo);
  youtube.write('giftEvent', jewels(5), combo);
  youtube.write('giftEvent', jewels(1), { id: 'another' });
  // `comboCount` is a running total per id: 2 counts two, 5 adds three, the repeated 5 adds
  // nothing and the other combo adds one, which makes 6.
  await until(() => sent.length, 6);
});

test('a Super Chat from the time in which the page token is refused counts', async () => {
  const { youtube, sent, until } = await watching();
  const superChat = { superChatDetails: { tier: 2, amountMicros: '5000000' } };
  youtube.write('superChatEvent', superChat);
  await until(() => sent.length, 1);
  const asked = youtube.asked.length;
  youtube.setTrouble({ status: 400, reason: 'pageTokenInvalid', message: 'The page token is not valid.' });
  // Waits for a request made under the refusal, so that the second Super Chat is written while the
  // token is being turned away.
  await until(() => youtube.asked.length > asked, true);
  youtube.write('superChatEvent', superChat);
  youtube.setTrouble(null);
  await until(() => sent.length, 2);
});

test('answers that keep breaking show as a reconnect, and no gift is lost meanwhile', async () => {
  const { youtube, sent, shown, until } = await watching();
  youtube.setTrouble('damaged');
  youtube.write('giftEvent', jewels(3));
  await until(shown, 'reconnecting');
  youtube.setTrouble(null);
  await until(shown, 'connected');
  // The gift was written while the answers were damaged; its three units still have to arrive
  // after the reconnect.
  await until(() => sent.length, 3);
  youtube.setLive(false);
  await until(shown, 'disconnected');
});
