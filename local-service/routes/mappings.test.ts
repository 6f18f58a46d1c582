import { expect, test } from 'vitest';
import { startForTest } from '../testing/start.ts';

const GAME = 'game-moss-and-mire';
type Rule = { id: string; platform: string };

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
  expect(mapping).toMatchObject({
    platform: 'twitch',
    volume: 0.4,
    recurrence: 3,
    enabled: true,
    giftId: null,
  });
  const change = { enabled: false, giftId: null, platform: 'kick' };
  expect((await call(`PATCH /user-trigger-mappings/${mapping.id}`, change)).data.mapping).toEqual({
    ...mapping,
    enabled: false,
    giftId: null,
  });
});

test('reordering moves one platform’s rules among their own places', async () => {
  const { call } = await startForTest();
  for (const platform of ['twitch', 'tiktok']) {
    await call('POST /user-trigger-mappings', { gameId: GAME, platform, trigger: 'follower' });
  }
  const before: Rule[] = (await call(`GET /user-trigger-mappings?gameId=${GAME}`)).data.mappings;
  expect(before.map((rule) => rule.platform)).toEqual(['tiktok', 'tiktok', 'tiktok', 'twitch', 'tiktok']);
  const [a, b, c, other, d] = before.map((rule) => rule.id);
  const body = { gameId: GAME, platform: 'tiktok', orderedIds: [d, 'unknown', a] };
  const { mappings } = (await call('POST /user-trigger-mappings/reorder', body)).data;
  expect(mappings.map((rule: Rule) => rule.id)).toEqual([d, a, b, other, c]);
});
