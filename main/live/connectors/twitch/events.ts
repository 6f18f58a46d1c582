/*
 * Maps what Twitch reports about chat messages, cheers and gifted subscriptions to the payloads
 * that the live code shares. The builders keep no state: they work out a gift's tier or a
 * comment's flags from the message alone, and build the user through `toUser`. Both gift builders
 * pass their result through `atomicGift`.
 */
import type { LiveChatPayload, LiveGiftPayload, LiveUser } from '#shared/live/events.ts';
import { atomicGift, mentionsName } from '../payloads.ts';

type Text = string | null | undefined;

/** Null for an anonymous viewer. */
export const toUser = (id: Text, login: Text, displayName: Text): LiveUser | null =>
  id || login || displayName
    ? { id: id || null, handle: login || null, displayName: displayName || null, avatar: null }
    : null;

/**
 * Must stay in descending order: the first match has to be the highest step reached.
 */
const CHEER_TIERS = [10_000, 5000, 1000, 100];
/** From 1 to 5. */
const cheerTier = (bits: number): number => {
  const reached = CHEER_TIERS.findIndex((least) => bits >= least);
  // 1500 bits first match 1000 at index 2, so 4 + 1 - 2 = 3. 10,000 bits give 5, and below 100
  // nothing matches, which leaves 1.
  return reached < 0 ? 1 : CHEER_TIERS.length + 1 - reached;
};

const subTierNumber = (tier: string): number => {
  const number = Number(tier) / 1000;
  // "2000" gives 2. Text that isn't a number becomes NaN, which isn't in the list, and counts as
  // tier 1.
  return [1, 2, 3].includes(number) ? number : 1;
};

interface Cheer {
  bits: number;
  userId: string | null;
  userName: string | null;
  userDisplayName: string | null;
}
export const giftPayloadFromCheer = ({ bits, userId, userName, userDisplayName }: Cheer): LiveGiftPayload =>
  atomicGift({
    giftId: `twitch:cheer:t${cheerTier(bits)}`,
    giftName: `Cheer ${bits}`,
    value: { amount: bits, unit: 'bits' },
    user: toUser(userId, userName, userDisplayName),
  });

interface SubGift {
  amount: number;
  tier: string;
  gifterId: string | null;
  gifterName: string | null;
  gifterDisplayName: string | null;
}
/** One gift, however many subscriptions it holds. */
export function giftPayloadFromSubGift(gift: SubGift): LiveGiftPayload {
  // A fractional, zero or negative amount counts as one, so the name never says "0 subs".
  const count = Number.isInteger(gift.amount) && gift.amount > 0 ? gift.amount : 1;
  const tier = subTierNumber(gift.tier);
  return atomicGift({
    giftId: `twitch:sub-gift:t${tier}`,
    giftName: `Gifted ${count} Tier ${tier} sub${count === 1 ? '' : 's'}`,
    value: { amount: 0, unit: 'currency' },
    user: toUser(gift.gifterId, gift.gifterName, gift.gifterDisplayName),
  });
}

interface ChatMessage {
  messageText: string;
  badges: Record<string, string>;
  chatterId: string;
  chatterName: string;
  chatterDisplayName: string;
}
export function chatPayloadFromMessage(message: ChatMessage): LiveChatPayload {
  const comment = message.messageText ?? '';
  return {
    comment,
    atUser: mentionsName(comment),
    // Its chat doesn't say who follows.
    isFollower: true,
    // A channel's first subscribers wear another badge.
    isSubscriber: 'subscriber' in message.badges || 'founder' in message.badges,
    user: toUser(message.chatterId, message.chatterName, message.chatterDisplayName),
  };
}
