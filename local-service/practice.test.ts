/*
 * Lets the practice audience play thirty minutes on a virtual clock and then checks what it sent.
 * Every event lands in one list, which is searched for the gift, command or likes that each rule
 * of the first seeded account asks for, and for enough followers. The fixed seed makes the draws
 * the same in each run.
 */
import { expect, test } from 'vitest';
import type {
  LiveChatPayload,
  LiveGiftPayload,
  LiveLikePayload,
  LiveSocialPayload,
} from '#shared/live/events.ts';
import { mulberry32 } from '#shared/random.ts';
import { STREAM_OVERLAY_REGISTRY } from '#shared/stream-overlays/registry.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { buildGifts } from './gift-catalogue.ts';
import { rulesInPlay } from './practice.ts';
import { startAudience } from './relay/audience.ts';
import { seededAccounts } from './seed/accounts.ts';

test('within half an hour the audience does what each seeded rule and goal waits for', async () => {
  const clock = virtualClock();
  // The default is evaluated only when no account was seeded, and then fails the test at once.
  const [account = expect.unreachable()] = await seededAccounts(clock.now());
  const rules = rulesInPlay(account, 'game-skyward-isles');
  const gifts = buildGifts((path) => path).all.filter(
    ({ platform, isActive, availability }) =>
      platform === 'tiktok' && isActive && availability === 'available',
  );
  const sent: { event: string; payload: unknown }[] = [];
  startAudience({
    clock,
    random: mulberry32(1),
    gifts,
    rules: () => rules,
    send: (event, payload) => sent.push({ event, payload }),
  });
  await clock.advance(30 * 60_000);
  const of = <T>(event: string) =>
    sent.filter((one) => one.event === event).map(({ payload }) => payload as T);

  // Likes are summed for each viewer, as the threshold is held against the keenest one: two
  // viewers with 20 each don't satisfy a rule for 30.
  const likes = new Map<unknown, number>();
  for (const { user, likeCount = 0 } of of<LiveLikePayload>('like'))
    likes.set(user?.id, (likes.get(user?.id) ?? 0) + likeCount);
  function happened(rule: (typeof rules)[number]): boolean {
    const gift = gifts.find(({ id }) => id === rule.giftId);
    if (gift) return of<LiveGiftPayload>('gift').some(({ giftName }) => giftName === gift.name);
    if (rule.chatCommand)
      return of<LiveChatPayload>('chat').some(({ comment }) => comment === rule.chatCommand);
    return !('likesRequired' in rule) || (rule.likesRequired ?? 0) <= Math.max(...likes.values());
  }
  // Comparing the leftover rules with an empty list makes a failure show which ones never
  // happened.
  expect(rules.filter((rule) => !happened(rule))).toEqual([]);
  // A set of ids, since the same viewer may follow more than once.
  const followers = new Set(of<LiveSocialPayload>('follow').map(({ user }) => user?.id));
  expect(followers.size).toBeGreaterThanOrEqual(STREAM_OVERLAY_REGISTRY.follower_goal.defaultConfig().goal);
});
