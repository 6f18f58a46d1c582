/*
 * Spreads one share event over everything that reacts to it. The payload's user is turned into a
 * viewer once, and that same viewer goes through the list of effects. Two of them live here: one
 * adds to the session's totals, the other runs the streamer's share rules, each held back by its
 * own pause per viewer.
 */
import { activityLabel } from '#shared/live/activity-labels.ts';
import type { LiveSocialPayload, LiveUser } from '#shared/live/events.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { executeShareJumpscare } from '../effects/jumpscares.ts';
import { executeSoundboardForShare } from '../effects/soundboard.ts';
import { executeShareWebhooks } from '../effects/webhooks.ts';
import { luckyEngagement } from '../feeds/lucky-lanes.ts';
import { muteWheelEngagement } from '../feeds/mute-wheel.ts';
import { showShareOnOverlays } from '../feeds/stream-overlays.ts';
import type { Live } from '../live.ts';
import { executeRepeatedly } from '../repeated-mapping.ts';
import type { Effect } from '../run-effects.ts';
import { runEffects } from '../run-effects.ts';
import { addStatsTotal, bumpStats } from '../session-stats.ts';
import type { Viewer } from '../viewer.ts';
import { viewerIdentity, viewerOf } from '../viewer.ts';

/** All that a share sets off, in this order. */
const SHARE_EFFECTS: readonly Effect<Viewer>[] = [
  countShare,
  fireShareMappings,
  executeShareJumpscare,
  executeShareWebhooks,
  executeSoundboardForShare,
  luckyEngagement('share', 'share'),
  showShareOnOverlays,
  muteWheelEngagement('share'),
];

export const handleShare = (live: Live, { user }: LiveSocialPayload): void =>
  runEffects(live, SHARE_EFFECTS, viewerOf(user));

function countShare(live: Live, { user }: Viewer): void {
  const { totals, sharers } = live.session.stats;
  addStatsTotal(sharers, user, 1);
  // Takes the new total, not the increase: with 4 shares so far it passes 5.
  bumpStats(live, { shares: totals.shares + 1 });
}

function fireShareMappings(live: Live, { user, name, sender }: Viewer): void {
  for (const mapping of live.session.triggers.mappings.share) {
    // The pause is asked per rule, so one that still waits for this viewer doesn't keep the next
    // rules from firing.
    if (!acceptShareForUser(live, mapping, user)) continue;
    executeRepeatedly(live, mapping, activityLabel.share(name), sender);
  }
}

/** Sharing again and again is cheap: a rule may want a pause between two shares of one viewer. */
function acceptShareForUser(
  { session }: Live,
  { id, userCooldownMs }: TriggerMapping,
  user: LiveUser | null | undefined,
): boolean {
  const viewer = viewerIdentity(user);
  // A viewer without an identity can't be told from another, so the rule fires without asking or
  // touching the cooldowns.
  return viewer === null || session.cooldowns.shareViewers.pass(id, userCooldownMs, viewer);
}
