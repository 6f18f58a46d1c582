/*
 * Sends relay events with one part at a time replaced by a flawed value, then one good like and
 * one good gift, and checks that the stream still works and its figures are numbers.
 */
import { expect, test } from 'vitest';
import type { RelayEvent } from '#local-service/relay/stream.ts';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const GAME = 'game-skyward-isles';
const user = { id: '1', handle: 'ana', displayName: 'Ana', avatar: null };
const SOUND: Record<RelayEvent, object> = {
  like: { roomTotal: 100, likeCount: 1, user },
  gift: {
    giftId: 'unlisted',
    giftName: 'Pebble',
    giftType: 1,
    repeatCount: 1,
    repeatEnd: true,
    value: { amount: 1, unit: 'diamonds' },
    giftImageUrl: null,
    activityId: 'a',
    eventId: 'e',
    user,
  },
  follow: { user },
  share: { user },
  chat: { comment: 'hi', atUser: false, isFollower: false, isSubscriber: false, fanClubLevel: 1, user },
};
/**
 * An array nested 2000 deep, which is hard on code that walks a payload by recursion.
 */
const deepList = JSON.parse(`${'['.repeat(2000)}${']'.repeat(2000)}`);
const FLAWS: unknown[] = ['many', 1e15, null, { a: 1 }, deepList, -1];

/** The value itself replaced, and then each member at every depth. */
const spoiled = (value: unknown): unknown[] => [
  ...FLAWS,
  ...Object.entries(typeof value === 'object' ? (value ?? {}) : {}).flatMap(([name, member]) =>
    spoiled(member).map((flaw) => ({ ...(value as object), [name]: flaw })),
  ),
];

test('no malformed event stops the stream or spoils its figures', async () => {
  const { control, screen, ask, ran, goLive } = await liveDesk();
  expect(await goLive(GAME)).toMatchObject({ ok: true });
  // A follow gives 36 variants: 6 for the whole payload, 6 for user, and 6 for each of the user's
  // 4 members. The five events come to 288.
  for (const [event, payload] of Object.entries(SOUND)) {
    for (const flawed of spoiled(payload)) control.relay.send(event as RelayEvent, flawed);
  }
  // The good like has to win over flawed totals such as 1e15, and 2 ** 32 no longer fits in 32
  // bits.
  control.relay.send('like', { roomTotal: 2 ** 32 });
  control.relay.gift('Rose', { user });

  await until('the good gift', () => ran(GAME).includes('spawn_gulls'), 60_000);
  // NaN and Infinity cross the bridge as null.
  const figure = expect.any(Number);
  expect(await ask('getLiveStats')).toMatchObject({
    data: { gifts: figure, giftValue: figure, likes: 2 ** 32 },
  });
  await screen.sees('Top gifters');
});
