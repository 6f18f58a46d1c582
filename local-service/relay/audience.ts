/*
 * Imitates the viewers of a live stream. A timer that renews itself picks a viewer and an action,
 * and the result goes out through `send`; combos add timers of their own. All pending timers sit
 * in one set, so the returned function ends the loop and any combo under way. Chance comes from
 * `random` and time from `clock`, so a test can repeat a run, apart from the random ids in gift
 * frames.
 */
import type { Cancel, Clock } from '#shared/clock.ts';
import type { LiveUser } from '#shared/live/events.ts';
import type { SeededGift } from '../gift-catalogue.ts';
import { SMALL_TALK, VIEWER_NAMES } from '../seed/viewers.ts';
import { giftFrames } from './gift-frames.ts';
import type { RelayEvent } from './stream.ts';

/** 40 a minute; a combo counts as one. */
const MEAN_GAP_MS = 1500;
/**
 * A combo of 12 has 13 frames, so its last one comes 3000 ms after the first.
 */
const COMBO_GAP_MS = 250;
/** Rules count each viewer's likes apart, so a few viewers give half of them. */
const KEEN_LIKERS = 3;

export interface AudienceOptions {
  clock: Clock;
  random(): number;
  gifts: readonly SeededGift[];
  /** The streamer's rules as they are now: a practice audience likes what does something. */
  rules(): readonly { trigger: string; giftId?: string | null; chatCommand?: string | null }[];
  send(event: RelayEvent, payload: unknown): void;
}

interface Viewer extends LiveUser {
  isFollower: boolean;
  isSubscriber: boolean;
  isModerator: boolean;
  fanClubLevel: number;
}

/** Plays an audience until the returned function is called. */
export function startAudience({ clock, random, gifts, rules, send }: AudienceOptions): Cancel {
  const waiting = new Set<Cancel>();
  const viewers: Viewer[] = VIEWER_NAMES.map(([handle, displayName], index) => ({
    id: `7${String(index + 1).padStart(12, '0')}`,
    handle,
    displayName,
    avatar: null,
    isFollower: index % 3 !== 0,
    isSubscriber: index % 5 === 1,
    isModerator: index === 1,
    fanClubLevel: index % 4 === 2 ? index : 0,
  }));
  let roomTotal = 0;
  let newcomers = 0;

  // `random` has to stay below 1, or the index would pass the end. An empty list gives undefined,
  // which the callers handle.
  const pick = <T>(list: readonly T[]): T | undefined => list[Math.floor(random() * list.length)];
  /** Most gifts are small ones. */
  const cheapest = (list: readonly (SeededGift | undefined)[]) =>
    list.flatMap((gift) => gift ?? []).sort((one, other) => one.coinValue - other.coinValue)[0];
  // Both ends are included: between(2, 12) has 11 outcomes.
  const between = (low: number, high: number) => low + Math.floor(random() * (high - low + 1));
  const user = ({ id, handle, displayName, avatar }: Viewer): LiveUser => ({
    id,
    handle,
    displayName,
    avatar,
  });
  // A timer leaves the set before it runs, so the set holds only what can still be cancelled.
  const later = (ms: number, run: () => void) => {
    const cancel = clock.after(ms, () => {
      waiting.delete(cancel);
      run();
    });
    waiting.add(cancel);
  };

  function sendGift(viewer: Viewer): void {
    const named = new Set(
      rules().flatMap(({ trigger, giftId }) => (trigger === 'gift' && giftId ? [giftId] : [])),
    );
    const wanted = gifts.filter(({ id }) => named.has(id));
    // One roll decides twice. With gifts named by rules, below 0.3 is an even draw among them, 0.3
    // to 0.85 takes the cheapest of three draws among them, and the rest takes the cheapest of
    // three from the whole list. Without named gifts the whole list is used throughout.
    const roll = random();
    const choice = wanted.length > 0 && roll < 0.85 ? wanted : gifts;
    // An even draw now and then, or the rule of the dearest gift would wait for hours.
    const gift =
      choice === wanted && roll < 0.3 ? pick(choice) : cheapest([pick(choice), pick(choice), pick(choice)]);
    if (!gift) return;
    const count = gift.streakable && gift.coinValue < 100 && random() < 0.4 ? between(2, 12) : 1;
    const frames = giftFrames(gift, { count, user: user(viewer) });
    frames.forEach((payload, index) => {
      if (index === 0) send('gift', payload);
      else later(index * COMBO_GAP_MS, () => send('gift', payload));
    });
  }

  function sendChat(viewer: Viewer): void {
    const commands = rules().flatMap(({ chatCommand }) => (chatCommand ? [chatCommand] : []));
    // When no rule has a command, `pick` gives undefined and small talk takes its place.
    const comment = (random() < 0.4 && pick(commands)) || pick(SMALL_TALK) || '';
    const { isFollower, isSubscriber, isModerator, fanClubLevel } = viewer;
    const standing = { isFollower, isSubscriber, isModerator, fanClubLevel };
    send('chat', { comment, atUser: /@[A-Za-z0-9_.]/.test(comment), ...standing, user: user(viewer) });
  }

  function sendLikes(viewer: Viewer): void {
    // Each of the keen viewers gets at least a sixth of the like events, so one viewer's sum can
    // reach a rule's threshold.
    const liker = (random() < 0.5 && pick(viewers.slice(0, KEEN_LIKERS))) || viewer;
    const likeCount = between(3, 15);
    roomTotal += likeCount;
    send('like', { likeCount, roomTotal, user: user(liker) });
  }

  /** A follower counts once, so without newcomers no goal above the audience's size could be reached. */
  function sendFollow(viewer: Viewer): void {
    // Only a viewer who already follows can be replaced by a newcomer; the others follow as
    // themselves first. Newcomer ids begin with 8 and those of the regular viewers with 7, so they
    // can't collide.
    const isNewcomer = viewer.isFollower && random() < 0.8;
    viewer.isFollower = true;
    if (isNewcomer) newcomers += 1;
    const handle = `${viewer.handle}${newcomers}`;
    const follower = isNewcomer
      ? { id: `8${newcomers}`, handle, displayName: handle, avatar: null }
      : user(viewer);
    send('follow', { user: follower });
  }

  function act(): void {
    const viewer = pick(viewers);
    if (!viewer) return;
    // The shares are 35% gifts, 25% likes, 25% chat, 9% follows and 6% shares.
    const roll = random();
    if (roll < 0.35) sendGift(viewer);
    else if (roll < 0.6) sendLikes(viewer);
    else if (roll < 0.85) sendChat(viewer);
    else if (roll < 0.94) sendFollow(viewer);
    else send('share', { user: user(viewer) });
  }

  // The gap lies between 750 and 2250 ms. The next one is drawn only after the action, so a single
  // chain of timers runs.
  const next = () =>
    later(between(MEAN_GAP_MS / 2, MEAN_GAP_MS * 1.5), () => {
      act();
      next();
    });
  next();
  return () => {
    for (const cancel of waiting) cancel();
    waiting.clear();
  };
}
