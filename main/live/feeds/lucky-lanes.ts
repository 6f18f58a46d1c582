import { commandPace } from '#shared/games/engines.ts';
import type { LiveUser } from '#shared/live/events.ts';
import { LUCKY_TRIGGER_BOUNDS } from '#shared/lucky/bounds.ts';
import type { LuckyKind, LuckyTrigger } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import type { LikeBatch } from '../audience/likes.ts';
import type { ChatMessage } from '../effects/chat.ts';
import type { NormalizedGiftEvent } from '../gift-event.ts';
import type { Live } from '../live.ts';
import type { Effect } from '../run-effects.ts';
import { liveCapabilities } from '../status.ts';
import type { LuckyIndexes } from '../trigger-indexes.ts';
import type { Viewer } from '../viewer.ts';
import { viewerIdentity } from '../viewer.ts';
import type { LuckyQueueItem } from './lucky-engine.ts';

type Source = Pick<LuckyQueueItem, 'source' | 'trigger' | 'sender' | 'gift'> & {
  user: LiveUser | null | undefined;
};

/** One event counts once for the wheel and once for the cards: for the first trigger that fits, and never a second. */
function offer(
  live: Live,
  source: Source,
  pick: (triggers: LuckyIndexes[LuckyKind]) => LuckyTrigger | undefined,
  countPlays: (trigger: LuckyTrigger) => number = () => 1,
): void {
  if (!live.deps.isEnabled('lucky.widgets')) return;
  for (const kind of LUCKY_KINDS) {
    const trigger = pick(live.session.triggers.lucky[kind]);
    if (!trigger || !luckyGameReady(live)) continue;
    enqueueLuckyPlays(live, trigger, countPlays(trigger), source);
  }
}

/** Without a game there is nothing to win. The streamer is told once. */
function luckyGameReady({ config, session, deps }: Live): boolean {
  if (config?.gameId) return true;
  if (!session.luckyGameMissed) {
    session.luckyGameMissed = true;
    deps.log('info', 'Vizar: live without a game, plays are not queued');
    const label = 'Vizar plays need a game: open a game page';
    deps.push('LIVE_EVENT_LOG', { trigger: 'gift', label, timestamp: deps.clock.now() });
  }
  return false;
}

/** Plays that a cooldown blocks are dropped, not kept for later. */
function enqueueLuckyPlays(
  live: Live,
  { id: triggerId, kind, cooldownMs, userCooldownMs }: LuckyTrigger,
  plays: number,
  { user, ...source }: Source,
): void {
  const { luckyTriggers, luckyViewers } = live.session.cooldowns;
  const viewer = viewerIdentity(user);
  for (let play = 0; play < plays; play++) {
    if (luckyTriggers.isResting(triggerId, cooldownMs)) return;
    if (viewer && !luckyViewers.pass(triggerId, userCooldownMs, viewer)) return;
    luckyTriggers.start(triggerId);
    const enqueuedAt = live.deps.clock.now();
    live.lucky.engine.enqueue({ kind, triggerId, manual: null, enqueuedAt, replacesPlayId: null, ...source });
  }
}

export function enqueueLuckyGift(live: Live, gift: NormalizedGiftEvent): void {
  const {
    canonicalGiftId: id,
    giftName: name,
    giftImageUrl: imageUrl,
    senderKey,
    newUnits,
    sender,
    user,
  } = gift;
  if (newUnits === 0) return;
  const { giftValueUnit } = liveCapabilities(live);
  const { amount, unit } = gift.value;
  // What isn't counted in the platform's own unit can't be compared with a price.
  const isWorth = ({ minUnitValue }: LuckyTrigger) => unit !== giftValueUnit || amount >= minUnitValue;
  offer(
    live,
    { source: 'gift', trigger: 'gift', sender, user, gift: { id, name, imageUrl } },
    ({ gifts }) =>
      gifts.byId.get(id)?.[0]?.mapping ?? gifts.wildcard.find(({ mapping }) => isWorth(mapping))?.mapping,
    (trigger) => {
      const unitsPerPlay = Math.max(1, Math.floor(trigger.unitsPerPlay || 1));
      return live.session.carried.luckyGifts.add(`${senderKey}:${trigger.id}`, newUnits, unitsPerPlay);
    },
  );
}

export const luckyEngagement = (
  trigger: 'follower' | 'subscribe' | 'share',
  source: LuckyQueueItem['source'],
): Effect<Viewer> =>
  function enqueueLuckyEngagement(live, { user, sender }) {
    offer(live, { source, trigger, sender, user, gift: null }, (triggers) => triggers[trigger][0]);
  };

export function enqueueLuckyLikes(live: Live, { user, sender, likerKey, batchCount }: LikeBatch): void {
  const { minLikes } = commandPace(live.config?.engine);
  offer(
    live,
    { source: 'like', trigger: 'like', sender, user, gift: null },
    ({ like }) => like[0],
    ({ id, likesRequired }) => {
      const threshold = Math.max(
        minLikes,
        Math.floor(likesRequired || LUCKY_TRIGGER_BOUNDS.likesRequired.default),
      );
      return live.session.carried.luckyLikes.add(`${likerKey}:lucky:${id}`, batchCount, threshold);
    },
  );
}

export function handleChatForLucky(live: Live, { user, sender, text, isSubscriber }: ChatMessage): void {
  offer(live, { source: 'chat', trigger: 'chat_command', sender, user, gift: null }, ({ chatCommands }) =>
    chatCommands.get(text)?.find(({ subscribersOnly }) => isSubscriber || !subscribersOnly),
  );
}
