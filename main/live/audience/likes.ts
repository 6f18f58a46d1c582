/*
 * Splits each like event into two independent parts: what it says about the room and what it says
 * about the viewer. What the platform can tell decides which parts run. The room's total feeds the
 * goal bars, overlays and statistics; the viewer's taps feed the ranking and everything with a
 * threshold. The room part runs first, and it runs even where single viewers aren't known.
 */
import { activityLabel } from '#shared/live/activity-labels.ts';
import type { LiveLikePayload } from '#shared/live/events.ts';
import { viewerKey } from '#shared/live/events.ts';
import { USUAL_LIKES } from '#shared/rules/trigger-mapping.ts';
import { executeLikeJumpscare } from '../effects/jumpscares.ts';
import { executeSoundboardForLike } from '../effects/soundboard.ts';
import { enqueueLuckyLikes } from '../feeds/lucky-lanes.ts';
import { feedMuteWheelLikes } from '../feeds/mute-wheel.ts';
import { showLikesOnOverlays, showRoomLikesOnOverlays } from '../feeds/stream-overlays.ts';
import type { Live } from '../live.ts';
import { executeRepeatedly } from '../repeated-mapping.ts';
import type { Effect } from '../run-effects.ts';
import { runEffects } from '../run-effects.ts';
import { addStatsTotal, bumpStats } from '../session-stats.ts';
import { liveCapabilities } from '../status.ts';
import { likeThreshold } from '../threshold-carry.ts';
import type { Viewer } from '../viewer.ts';
import { viewerOf } from '../viewer.ts';
import { noteRoomLikes, totalOfSession } from './like-goal-bars.ts';
import { trackTopLiker } from './top-liker.ts';

/** Some taps of one viewer. */
export interface LikeBatch extends Viewer {
  /**
   * Names the viewer in the store of carried likes, so taps of different people never add up.
   */
  likerKey: string;
  /** Toward thresholds: an event without a number still counts for something. */
  batchCount: number;
  /** As the platform told it. */
  likeCount: number;
}

/** All that a viewer's likes set off, in this order. */
const LIKE_EFFECTS: readonly Effect<LikeBatch>[] = [
  rankLiker,
  fireLikeMappings,
  executeSoundboardForLike,
  executeLikeJumpscare,
  enqueueLuckyLikes,
  feedMuteWheelLikes,
  trackTopLiker,
  showLikesOnOverlays,
];

export function handleLike(live: Live, { user, likeCount: told, roomTotal }: LiveLikePayload): void {
  const { perViewerLikes, roomLikeTotal } = liveCapabilities(live);
  const { stats } = live.session;
  // A missing number counts as 0 here but as `USUAL_LIKES` in `batchCount`, so statistics don't
  // grow by invented likes while thresholds still advance. A told 0 stays 0 in both.
  const likeCount = Math.max(0, told ?? 0);
  // Where the platform tells a room total, the event's own count must not be added as well, or
  // likes would count twice. A total that is missing or 0 is skipped.
  if (!roomLikeTotal) bumpStats(live, { likes: stats.totals.likes + likeCount });
  else if (roomTotal) runEffects(live, ROOM_LIKE_EFFECTS, totalOfSession(live, roomTotal));
  if (!perViewerLikes) return;
  const batchCount = Math.max(0, told ?? USUAL_LIKES);
  runEffects(live, LIKE_EFFECTS, { ...viewerOf(user), likerKey: viewerKey(user), batchCount, likeCount });
}

const ROOM_LIKE_EFFECTS: readonly Effect<number>[] = [noteRoomLikes, showRoomLikesOnOverlays, countRoomLikes];

/** Events may arrive out of order, but a room's total never falls. */
function countRoomLikes(live: Live, roomTotal: number): void {
  // The total is set, not added, so a late 4000 after 5000 has to be ignored here.
  if (roomTotal > live.session.stats.totals.likes) bumpStats(live, { likes: roomTotal });
}

function rankLiker(live: Live, { user, likeCount }: LikeBatch): void {
  // Ranks by the told count, so a like without a number doesn't lift anyone.
  if (addStatsTotal(live.session.stats.likers, user, likeCount)) bumpStats(live, {});
}

function fireLikeMappings(live: Live, { likerKey, batchCount, name, sender }: LikeBatch): void {
  const { triggers, carried } = live.session;
  for (const mapping of triggers.mappings.like) {
    const threshold = likeThreshold(mapping);
    // The remainder is kept for each viewer and mapping: with a threshold of 25, batches of 10, 10
    // and 30 give 0, 0 and 2 times.
    const times = carried.mappings.add(`${likerKey}-${mapping.id}`, batchCount, threshold);
    executeRepeatedly(live, mapping, activityLabel.like(name, threshold), sender, { times });
  }
}
