import { expect, test } from 'vitest';
import type { ChatMessage } from './chat-messages.ts';
import { ytJewelGiftId } from './chat-messages.ts';
import { YouTubeMessageMapper } from './message-mapper.ts';

const author = { channelId: 'UC1', displayName: '@ann', profileImageUrl: 'https://pics.example/ann' };
const map = (snippet: ChatMessage['snippet']) =>
  new YouTubeMessageMapper().map({ id: 'm', snippet, authorDetails: author }, 0)[0];

test.each<[snippet: ChatMessage['snippet'], gift: [id: string, name: string, amount: number]]>([
  [
    {
      type: 'superChatEvent',
      superChatDetails: { tier: 3, amountDisplayString: '5,00 €', amountMicros: '5000000' },
    },
    ['yt:superchat:t3', 'Super Chat 5,00 €', 5],
  ],
  [{ type: 'superChatEvent', superChatDetails: { tier: 9 } }, ['yt:superchat:t1', 'Super Chat (Tier 1)', 0]],
  [{ type: 'superStickerEvent' }, ['yt:supersticker:t1', 'Super Sticker (Tier 1)', 0]],
  [
    { type: 'membershipGiftingEvent', membershipGiftingDetails: { giftMembershipsCount: 5 } },
    ['yt:gift-membership', 'Gifted 5 memberships', 0],
  ],
  [{ type: 'membershipGiftingEvent' }, ['yt:gift-membership', 'Gifted 1 membership', 0]],
  [
    { type: 'giftEvent', giftEventDetails: { giftName: 'Sun', jewelsAmount: 10 } },
    ['yt:gift:sun', 'Sun', 10],
  ],
])('%j', (snippet, [giftId, giftName, amount]) => {
  expect(map(snippet)).toMatchObject({
    event: 'gift',
    payload: { giftId, giftName, value: { amount }, user: { id: 'UC1', handle: 'ann', displayName: '@ann' } },
  });
});

test('each unit of a jewel combo counts once, until the combo is forgotten', () => {
  const mapper = new YouTubeMessageMapper();
  const count = (comboCount: number, now: number) =>
    mapper.map({ id: 'm', snippet: { type: 'giftEvent', giftEventDetails: { comboCount } } }, now).length;
  expect([count(2, 0), count(5, 1000), count(5, 2000), count(3, 3000)]).toEqual([2, 3, 0, 0]);
  expect([count(6, 603_000), count(6, 1_203_001)]).toEqual([1, 6]);
});

test('a gift of any name has an id', () => {
  expect(ytJewelGiftId('Crème Brûlée!')).toBe('yt:gift:creme-brulee');
  expect(ytJewelGiftId('💎')).toBe('yt:gift:unknown');
});
