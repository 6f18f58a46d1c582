/*
 * Checks the trigger mapping routes on a started service: what creating and changing a rule keep
 * or ignore, and how reordering treats rules of another platform.
 */
import { expect, test } from 'vitest';
import { FRESH_LOGIN } from '../index.ts';
import { startForTest } from '../testing/start.ts';

const GAME = 'game-moss-and-mire';

test('a rule keeps what a change leaves out, and null clears', async () => {
  const { call } = await startForTest();
  const body = {
    gameId: GAME,
    platform: 'twitch',
    trigger: 'gift',
    volume: 0.4,
    recurrence: 3,
    enabled: false,
  };
  const { mapping } = (await call('POST /user-trigger-mappings', body)).data;
  // The rule was sent with enabled false and still starts switched on. The giftId that was left
  // out reads null.
  expect(mapping).toMatchObject({
    platform: 'twitch',
    volume: 0.4,
    recurrence: 3,
    enabled: true,
    giftId: null,
  });
  // The platform is sent too, but the rule must stay on 'twitch'.
  const change = { enabled: false, giftId: null, platform: 'kick' };
  expect((await call(`PATCH /user-trigger-mappings/${mapping.id}`, change)).data.mapping).toEqual({
    ...mapping,
    enabled: false,
    giftId: null,
  });
});

test('reordering moves one platform’s rules among their own places', async () => {
  const { call } = await startForTest({}, FRESH_LOGIN);
  const ids: string[] = [];
  for (const platform of ['tiktok', 'tiktok', 'twitch', 'tiktok']) {
    const body = { gameId: GAME, platform, trigger: 'follower' };
    ids.push((await call('POST /user-trigger-mappings', body)).data.mapping.id);
  }
  const [a, b, other, c] = ids;
  // Of the places 0, 1 and 3 that hold TikTok rules, c and a take the first two and b, which isn't
  // named, takes the last. The Twitch rule stays at 2, and the unknown id is ignored.
  const body = { gameId: GAME, platform: 'tiktok', orderedIds: [c, 'unknown', a] };
  const { mappings } = (await call('POST /user-trigger-mappings/reorder', body)).data;
  expect(mappings.map((rule: { id: string }) => rule.id)).toEqual([c, a, other, b]);
});
