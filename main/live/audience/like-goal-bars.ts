import type { LiveLikeGoalBar } from '#shared/rules/likes-goal.ts';
import type { LiveConnector } from '../connectors/connector.ts';
import type { Live } from '../live.ts';
import type { LikeGoal, LikeGoalBarState } from './like-goals.ts';
import { applyLikeBatch, seedStateToTotal, segmentSize } from './like-goals.ts';
import { fireReachedGoal } from './reached-goal.ts';

/** The state of the older overlays' bars in one session. */
export interface LikeGoalsState {
  /** The likes of all broadcasts of the session. */
  roomTotal: number;
  /** Those of the broadcasts before the present one. */
  earlier: number;
  /** The connection that told the last total. */
  toldBy: LiveConnector | null;
  bars: Map<string, { goal: LikeGoal; state: LikeGoalBarState }>;
}
export const newLikeGoals = (): LikeGoalsState => ({
  roomTotal: 0,
  earlier: 0,
  toldBy: null,
  bars: new Map(),
});

/** A broadcast that was begun anew counts from 0 again: what it tells is added to what there was. */
export function totalOfSession({ session, connection }: Live, told: number): number {
  const { likeGoals } = session;
  const { roomTotal, earlier, toldBy } = likeGoals;
  likeGoals.toldBy = connection.connector;
  // The same broadcast may tell a little less than before, never so little.
  if (toldBy !== connection.connector && told < (roomTotal - earlier) / 2) likeGoals.earlier = roomTotal;
  return likeGoals.earlier + told;
}

/**
 * The first total of a stream that was joined midway only seeds the bars: goals that were reached before don't fire.
 */
export function noteRoomLikes(live: Live, total: number): void {
  const { likeGoals } = live.session;
  const isFirst = likeGoals.roomTotal === 0;
  likeGoals.roomTotal = Math.max(likeGoals.roomTotal, total);
  if (!isFirst || likeGoals.roomTotal === 0) return;
  likeGoals.bars.clear();
  reconcileLikeGoalBars(live);
}

/** After a change of the bars: a new one, and one with another goal, begin where the room is now. */
export function reconcileLikeGoalBars(live: Live): void {
  const { roomTotal, bars } = live.session.likeGoals;
  const configured = live.config?.likeGoalBars ?? [];
  for (const elementId of bars.keys()) {
    if (!configured.some((bar) => bar.elementId === elementId)) bars.delete(elementId);
  }
  for (const { elementId, baseTarget, incrementMode, incrementValue } of configured) {
    const present = bars.get(elementId)?.goal;
    const isSame =
      present?.baseTarget === baseTarget &&
      present.incrementMode === incrementMode &&
      present.incrementValue === incrementValue;
    const goal = { baseTarget, incrementMode, incrementValue };
    if (!isSame) bars.set(elementId, { goal, state: seedStateToTotal(goal, roomTotal) });
  }
  pushProgress(live, new Set());
}

/** Bars follow the room's total, not each like: a burst costs no more than a single tap. */
export function sampleLikeGoals(live: Live): void {
  const { config, session } = live;
  const { roomTotal, bars } = session.likeGoals;
  const completed = new Set<string>();
  for (const bar of config?.likeGoalBars ?? []) {
    const present = bars.get(bar.elementId);
    if (!present) continue;
    const { state, hits } = applyLikeBatch(present.state, present.goal, roomTotal - present.state.totalLikes);
    present.state = state;
    if (hits === 0) continue;
    completed.add(bar.elementId);
    fireBarTrigger(live, bar, hits);
  }
  pushProgress(live, completed);
}

function pushProgress({ session, deps }: Live, completed: ReadonlySet<string>): void {
  const goals = [...session.likeGoals.bars].map(([elementId, { goal, state }]) => {
    const { totalLikes, segmentIndex, likesAtSegmentStart } = state;
    const size = segmentSize(goal, segmentIndex);
    return {
      elementId,
      current: totalLikes,
      target: likesAtSegmentStart + size,
      fillFraction: (totalLikes - likesAtSegmentStart) / size,
      segmentIndex,
      justCompleted: completed.has(elementId),
    };
  });
  if (goals.length) void deps.service.post('/api/overlay-likes-goal', { goals });
}

function fireBarTrigger(live: Live, { elementId, trigger }: LiveLikeGoalBar, hits: number): void {
  const { gameId, engine } = live.config ?? {};
  if (!trigger.enabled || !gameId || !engine || trigger.gameId !== gameId) return;
  fireReachedGoal(live, { ...trigger, id: `like_goal:${elementId}`, gameId }, hits);
}
