import { test } from 'vitest';
import { command, gift, liveSession, rule } from '#main/live/testing/live-session.ts';
import { ok } from '#shared/result.ts';
import { viewer } from './audience.ts';
import { report } from './figure.ts';

const SECOND = 1000;
const HOUR = 3600 * SECOND;
const COMBO = 3;

/** What is still held when nothing is left to tidy up. */
function heldBytes(): number {
  if (!globalThis.gc) throw new Error('The engine was started without --expose-gc');
  globalThis.gc();
  globalThis.gc();
  return process.memoryUsage().heapUsed;
}

/** The least that counting gifts for each viewer needs. */
function bytesPerCounter(viewers: number): number {
  const before = heldBytes();
  const counters = new Map(Array.from({ length: viewers }, (_, n) => [viewer(n).id, 1]));
  return (heldBytes() - before) / counters.size;
}

test('memory of a long stream', async (context) => {
  const session = liveSession({
    config: {
      gifts: [gift('rose')],
      commands: [command('a')],
      mappings: [rule({ giftId: 'rose', commandId: 'a', recurrence: 2 })],
    },
    push: () => {},
    // The session's own records of its posts would count as held.
    service: { post: async () => ok({}) as never },
    sendModCommand: async () => ok({ success: true }),
  });
  await session.connect();
  const [connector] = session.connectors;

  /** One second of a busy room, in which every other second somebody does something for the first time. */
  async function second(n: number): Promise<void> {
    const user = viewer(Math.floor(n / 2));
    const regular = viewer(n % 100);
    for (let repeatCount = 1; repeatCount <= COMBO; repeatCount++) {
      const frame = { repeatCount, repeatEnd: repeatCount === COMBO, eventId: `${n}-${repeatCount}` };
      session.sendGift('rose', { user, activityId: `${n}`, ...frame });
    }
    connector?.emit('like', { likeCount: 15, roomTotal: n * 30, user });
    connector?.emit('like', { likeCount: 15, roomTotal: n * 30 + 15, user: regular });
    connector?.emit('chat', {
      comment: `Hello ${n}`,
      atUser: false,
      isFollower: true,
      isSubscriber: false,
      user,
    });
    if (n % 2) connector?.emit('follow', { user });
    else connector?.emit('share', { user: regular });
    await session.clock.advance(SECOND);
  }

  let passed = 0;
  const streamUntil = async (ms: number) => {
    for (; passed * SECOND < ms; passed++) await second(passed);
    return { bytes: heldBytes(), viewers: passed / 2 };
  };
  // Only the growth is the session's: the rest is the test's own process, and compiled code.
  const early = await streamUntil(HOUR);
  const late = await streamUntil(8 * HOUR);
  const viewers = late.viewers - early.viewers;
  await report(context, {
    what: `Memory for each of ${late.viewers} viewers in eight hours`,
    value: (late.bytes - early.bytes) / viewers,
    unit: 'bytes',
    floor: { what: 'a counter in a map', value: bytesPerCounter(viewers) },
  });
});
