import type { LiveGiftPayload } from '#shared/live/events.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { executeJumpscare } from './effects/jumpscares.ts';
import { executeSoundboard } from './effects/soundboard.ts';
import { executeGiftWebhooks } from './effects/webhooks.ts';
import { enqueueLuckyGift } from './feeds/lucky-lanes.ts';
import { feedMuteWheelGift } from './feeds/mute-wheel.ts';
import { showGiftOnOverlays } from './feeds/stream-overlays.ts';
import type { NormalizedGiftEvent } from './gift-event.ts';
import { getGiftLabel, normalizeGiftEvent, soundsForUnit } from './gift-event.ts';
import { reportResolution } from './gift-resolution.ts';
import type { Live } from './live.ts';
import { executeMapping, repeatStaggered } from './mapping-execution.ts';
import { postGiftFrame, routeGiftReport } from './reports/gift-reports.ts';
import { trackTopGifter } from './reports/top-gifter.ts';
import type { Effect } from './run-effects.ts';
import { runEffects } from './run-effects.ts';
import { recordGiftStats } from './session-stats.ts';
import { matchGiftIndex } from './trigger-indexes.ts';

const DEBUG_TIKTOK_EVENTS = process.env.KVR_DEBUG_TIKTOK === '1';

/** A gift event with its matching rules. */
export interface GiftArrival extends NormalizedGiftEvent {
  /** The game's rules for it, in the streamer's order. */
  mappings: readonly TriggerMapping[];
  /** Its units are in the report of the whole combo, and aren't posted by themselves. */
  isReported: boolean;
}

/** All that a gift sets off, in this order. Each effect counts the units by itself. */
const GIFT_EFFECTS: readonly Effect<GiftArrival>[] = [
  reportResolution,
  recordGiftStats,
  writeGiftLine,
  postGiftFrame,
  fireGiftMappings,
  executeSoundboard,
  executeJumpscare,
  executeGiftWebhooks,
  enqueueLuckyGift,
  feedMuteWheelGift,
  trackTopGifter,
  showGiftOnOverlays,
];

/** Every gift enters here. All that it sets off happens once for each unit, however often a frame arrives. */
export function handleGift(live: Live, payload: LiveGiftPayload): void {
  const { config, deps, session } = live;
  if (!config) return;
  const gift = normalizeGiftEvent(live, payload);
  const mappings = matchGiftIndex(session.triggers.mappings.gifts, gift.canonicalGiftId);
  if (DEBUG_TIKTOK_EVENTS)
    deps.log('info', 'Live: Gift raw', { ...payload, ...gift, mappings: mappings.length });
  const isReported = routeGiftReport(live, gift);
  if (!gift.isCleanupOnly) runEffects(live, GIFT_EFFECTS, { ...gift, mappings, isReported });
}

function writeGiftLine({ deps }: Live, gift: GiftArrival): void {
  if (gift.newUnits === 0) return;
  deps.push('LIVE_EVENT_LOG', {
    trigger: 'gift',
    label: getGiftLabel(gift),
    timestamp: deps.clock.now(),
    coalesceKey: gift.activityKey,
    giftId: gift.canonicalGiftId,
  });
}

function fireGiftMappings(live: Live, gift: GiftArrival): void {
  const label = getGiftLabel(gift);
  // Rules run side by side; the units and repetitions of one rule follow each other.
  for (const mapping of gift.mappings) {
    const repetitions = mapping.recurrence || 1;
    repeatStaggered(live, gift.newUnits * repetitions, (n) => {
      const skipAudio = n % repetitions > 0 || !soundsForUnit(gift, mapping, Math.floor(n / repetitions));
      executeMapping(live, mapping, label, gift.sender, { skipLog: true, skipAudio });
    });
  }
}
