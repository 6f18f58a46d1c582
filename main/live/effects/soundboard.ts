import type { SoundboardMapping } from '#shared/rules/effects.ts';
import type { LikeBatch } from '../audience/likes.ts';
import type { NormalizedGiftEvent } from '../gift-event.ts';
import type { Live } from '../live.ts';
import { toTelemetryTriggerType } from '../mapping-outcome.ts';
import { likeThreshold } from '../threshold-carry.ts';
import { matchGiftIndex } from '../trigger-indexes.ts';
import type { ChatMessage } from './chat.ts';
import { reportEffect } from './effect-report.ts';
import { playSound, playsAtOnce } from './sounds.ts';

/** Units that are coins, whatever a platform calls them. Money and bits never choose a sound by price. */
const COIN_UNITS = ['diamonds', 'jewels'];

/** The sounds for gifts of this price: those of the highest range that holds it. */
function pickCoinTier(
  tiers: readonly SoundboardMapping[],
  amount: number,
  unit: string,
): SoundboardMapping[] {
  if (!COIN_UNITS.includes(unit) || !(amount > 0)) return [];
  const fitting = tiers.filter(
    ({ minCoins, maxCoins }) => (minCoins ?? 0) <= amount && (maxCoins ?? amount) >= amount,
  );
  const highest = Math.max(...fitting.map(({ minCoins }) => minCoins ?? 0));
  return fitting.filter(({ minCoins }) => minCoins === highest);
}

export function executeSoundboard(live: Live, gift: NormalizedGiftEvent): void {
  const { sounds, coinTierSounds } = live.session.triggers;
  const { canonicalGiftId: giftId, value, newUnits } = gift;
  // A gift with a sound of its own needs none for its price.
  const byPrice = sounds.gifts.byId.has(giftId) ? [] : pickCoinTier(coinTierSounds, value.amount, value.unit);
  for (const mapping of [...matchGiftIndex(sounds.gifts, giftId), ...byPrice]) {
    playSoundboardAudio(live, mapping, { times: newUnits, giftId });
  }
}

export function executeSoundboardForFollower(live: Live): void {
  for (const mapping of live.session.triggers.sounds.follower) playSoundboardAudio(live, mapping);
}

export function executeSoundboardForShare(live: Live): void {
  for (const mapping of live.session.triggers.sounds.share) playSoundboardAudio(live, mapping);
}

export function executeSoundboardForLike(live: Live, { likerKey, batchCount }: LikeBatch): void {
  const { triggers, carried } = live.session;
  // Likes that come while sounds are off don't count.
  if (!live.switches.soundboard) return;
  for (const mapping of triggers.sounds.like) {
    const times = carried.sounds.add(`${likerKey}-${mapping.id}`, batchCount, likeThreshold(mapping));
    playSoundboardAudio(live, mapping, { times });
  }
}

export function executeSoundboardForChat(live: Live, { text }: ChatMessage): void {
  for (const mapping of live.session.triggers.sounds.chatCommands.get(text) ?? []) {
    playSoundboardAudio(live, mapping);
  }
}

/** Reports each time that the rule was met, and plays once; with a cooldown both happen once at most. */
function playSoundboardAudio(
  live: Live,
  mapping: SoundboardMapping,
  { times = 1, giftId = mapping.giftId }: { times?: number; giftId?: string | null } = {},
): void {
  if (!live.switches.soundboard) return;
  const { sounds: cooldowns } = live.session.cooldowns;
  const { id, trigger, cooldownMs } = mapping;
  for (let play = 0; play < playsAtOnce(times); play++) {
    if (cooldowns.isResting(id, cooldownMs)) return;
    if (play === 0 && !playSound(live, mapping, 'soundboard')) return;
    cooldowns.start(id);
    const triggerType = toTelemetryTriggerType(trigger === 'gift_value' ? 'gift' : trigger);
    reportEffect(live, id, { commandCode: 'soundboard', triggerType, giftId });
  }
}
