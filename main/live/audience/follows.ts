/*
 * Handles follows and memberships: each viewer is looked up in a map of the session, and one who
 * isn't there is entered, gets a log line and sets off the effects of the matching list. The entry
 * is made before the effects run, so it stands whatever becomes of them. A repeated follow still
 * leaves a log line, while a repeated membership leaves nothing.
 */
import { activityLabel } from '#shared/live/activity-labels.ts';
import type { LiveSocialPayload, LiveUser } from '#shared/live/events.ts';
import { dispatchOverlayFollowerAlert } from '../effects/follower-alert.ts';
import { executeFollowerJumpscare } from '../effects/jumpscares.ts';
import { executeSoundboardForFollower } from '../effects/soundboard.ts';
import { executeFollowerWebhooks } from '../effects/webhooks.ts';
import { luckyEngagement } from '../feeds/lucky-lanes.ts';
import { muteWheelEngagement } from '../feeds/mute-wheel.ts';
import { showFollowOnOverlays } from '../feeds/stream-overlays.ts';
import type { Live } from '../live.ts';
import { executeRepeatedly } from '../repeated-mapping.ts';
import type { Effect } from '../run-effects.ts';
import { runEffects } from '../run-effects.ts';
import { bumpStats } from '../session-stats.ts';
import type { Viewer } from '../viewer.ts';
import { viewerOf } from '../viewer.ts';

/** All that a follow sets off, in this order. */
const FOLLOW_EFFECTS: readonly Effect<Viewer>[] = [
  fireFollowerMappings,
  executeFollowerJumpscare,
  executeFollowerWebhooks,
  executeSoundboardForFollower,
  luckyEngagement('follower', 'follow'),
  muteWheelEngagement('follower'),
  dispatchOverlayFollowerAlert,
  showFollowOnOverlays,
];

/**
 * The functions named in these lists are declared further down, which works because function
 * declarations are hoisted; as `const` arrows they would throw while the module loads.
 */
const SUBSCRIBE_EFFECTS: readonly Effect<Viewer>[] = [
  fireSubscribeMappings,
  luckyEngagement('subscribe', 'subscribe'),
  muteWheelEngagement('subscribe'),
];

/** Viewers without an id and a handle share one key. */
const followerKey = (user: LiveUser | null | undefined): string => user?.id || user?.handle || 'unknown';

export function handleFollow(live: Live, { user }: LiveSocialPayload): void {
  const { session, switches, deps } = live;
  const { mappings, scares } = session.triggers;
  // An empty id counts as missing, so the handle is used then.
  const key = followerKey(user);
  const viewer = viewerOf(user);
  const now = deps.clock.now();
  const followedAt = session.followed.get(key);
  // Logged before the check for a repeat, so that duplicates show up too, with their age. The
  // counts tell whether there was anything to fire at all.
  deps.log('info', 'Live: Follow received', {
    viewerId: user?.id,
    viewerHandle: user?.handle,
    outcome: followedAt === undefined ? 'fired' : 'duplicate',
    firstSeenAgoMs: followedAt === undefined ? null : now - followedAt,
    followerMappings: mappings.follower.length,
    followerJumpscares: switches.jumpscares ? scares.follower.length : 0,
  });
  // Compared with undefined because the stored value is a time, and 0 is a valid one that a plain
  // truth test would take for a first follow.
  if (followedAt !== undefined) {
    const again = `${viewer.name} followed again (only a viewer's first follow each hour fires)`;
    // Returns without touching the entry, so the hour runs from the follow that fired, not from
    // the latest repeat.
    return writeLine(live, 'follower', again);
  }
  session.followed.set(key, now, now);
  // Counts follows that fired, not distinct people: a viewer whose entry has expired adds one
  // again.
  bumpStats(live, { followers: session.stats.totals.followers + 1 });
  writeLine(live, 'follower', activityLabel.follow(viewer.name));
  runEffects(live, FOLLOW_EFFECTS, viewer);
}

/** Platforms tell of a membership again at each of its anniversaries; only the first one counts. */
export function handleSubscribe(live: Live, { user }: LiveSocialPayload): void {
  const { subscribed } = live.session;
  const key = followerKey(user);
  // Ends before the log line as well, so an anniversary can't be seen in the event log.
  if (subscribed.has(key)) return;
  const now = live.deps.clock.now();
  subscribed.set(key, now, now);
  const viewer = viewerOf(user);
  writeLine(live, 'subscribe', activityLabel.subscribe(viewer.name));
  runEffects(live, SUBSCRIBE_EFFECTS, viewer);
}

function writeLine({ deps }: Live, trigger: string, label: string): void {
  deps.push('LIVE_EVENT_LOG', { trigger, label, timestamp: deps.clock.now() });
}

/**
 * The handler has already written the line for this follow. Without `skipLog` a mapping with a
 * recurrence of 2 would add further lines, as like mappings do for each command.
 */
function fireFollowerMappings(live: Live, { name, sender }: Viewer): void {
  for (const mapping of live.session.triggers.mappings.follower) {
    executeRepeatedly(live, mapping, activityLabel.follow(name), sender, { skipLog: true });
  }
}

function fireSubscribeMappings(live: Live, { name, sender }: Viewer): void {
  for (const mapping of live.session.triggers.mappings.subscribe) {
    executeRepeatedly(live, mapping, activityLabel.subscribe(name), sender, { skipLog: true });
  }
}
