import { useStreamOverlaysLive } from '#launcher/data/stream-overlays-live.ts';
import type { LikeGoalDefaultConfig, LikeGoalGameConfig } from '#shared/stream-overlays/goal.ts';
import type { StreamOverlaysLiveSnapshot } from '#shared/stream-overlays/live-snapshot.ts';
import type { GoalOverlay } from '../families.ts';
import type { GoalTarget } from '../goal-editing.ts';
import { previewState, sampleRoomTotal } from '../goal-editing.ts';

/** The goal that the editor is about, with its unsaved edits. */
export interface ShownGoal {
  overlay: GoalOverlay;
  target: GoalTarget;
  /** Null where the target uses the goal of the other games. */
  ownConfig: LikeGoalGameConfig | null;
}

export const ruleOf = ({ overlay, ownConfig }: ShownGoal): LikeGoalDefaultConfig =>
  ownConfig ?? overlay.defaultConfig;

/** The stream's count, but only while the shown goal is the one on stream. */
function liveCountOf({ overlay, target, ownConfig }: ShownGoal, snapshot: StreamOverlaysLiveSnapshot) {
  const isOnStream = ownConfig
    ? target === snapshot.gameId
    : !overlay.games.some(({ gameId }) => gameId === snapshot.gameId);
  if (!snapshot.live || !isOnStream) return null;
  if (overlay.type === 'like_goal') return snapshot.countsLikes ? snapshot.roomTotal : null;
  const state = snapshot.overlays[overlay.id]?.state;
  return state && 'current' in state ? state.current : null;
}

/** The bar at the live count, else at a sample. The caller renders again with every new count. */
export function useGoalPreview(shown: ShownGoal) {
  const liveCount = useStreamOverlaysLive((snapshot) => liveCountOf(shown, snapshot));
  const rule = ruleOf(shown);
  const state = previewState(rule, rule.label, liveCount ?? sampleRoomTotal(rule));
  return { liveCount, content: { type: shown.overlay.type, style: shown.overlay.style, state } };
}
