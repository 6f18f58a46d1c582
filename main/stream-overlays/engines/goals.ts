import type { LikeGoalTrack } from '#shared/stream-overlays/goal-ladder.ts';
import {
  advanceLikeGoalTrack,
  LIKE_GOAL_FIRES_PER_SAMPLE_CAP,
  likeGoalStateOf,
  seedLikeGoalTrack,
} from '#shared/stream-overlays/goal-ladder.ts';
import type { LiveOverlay } from '#shared/stream-overlays/live-config.ts';
import type { GoalOverlayType } from '#shared/stream-overlays/types.ts';
import type { OverlayEventViewer, OverlayGiftEvent } from '../../live/feeds/overlay-engine.ts';
import { coinsOf, viewerKey } from './events.ts';
import type { OverlayContext, OverlayTypeEngine, OverlayUpdate } from './type-engine.ts';
import { overlaysOf, update } from './type-engine.ts';

function resolveLikeGoal({ games, defaultConfig }: LiveOverlay<GoalOverlayType>, gameId: string | null) {
  const own = games.find((game) => game.gameId === gameId);
  const config = own?.config ?? { ...defaultConfig, event: null };
  const { goal, onComplete, addAmount } = config;
  // Changing only the label or the event doesn't reset the progress.
  return { gameId: own?.gameId, config, key: [own?.gameId, goal, onComplete, addAmount].join(':') };
}

interface Goal extends ReturnType<typeof resolveLikeGoal> {
  overlay: LiveOverlay<GoalOverlayType>;
  track: LikeGoalTrack;
}

/** The goals of one type on their ladders. Seeding is silent; only advancing completes a step. */
function createGoals(context: OverlayContext, type: GoalOverlayType) {
  let goals: Goal[] = [];

  function show({ overlay, gameId, config, track }: Goal, hits = 0): OverlayUpdate {
    const isVisible = type !== 'like_goal' || context.countsLikes;
    const { event } = config;
    return {
      ...update(overlay, likeGoalStateOf(config, track, config.label, isVisible)),
      source: gameId ? 'game' : 'default',
      justCompleted: hits > 0,
      fire: hits > 0 && gameId && event ? { overlayId: overlay.id, gameId, event, count: hits } : undefined,
    };
  }

  return {
    seed(total: number, kept = goals): OverlayUpdate[] {
      goals = overlaysOf(context, type).map((overlay) => {
        const resolved = resolveLikeGoal(overlay, context.gameId);
        const same = kept.find((goal) => goal.overlay.id === overlay.id && goal.key === resolved.key);
        return { ...resolved, overlay, track: same?.track ?? seedLikeGoalTrack(resolved.config, total) };
      });
      return goals.map((goal) => show(goal));
    },
    advance: (total: number): OverlayUpdate[] =>
      goals
        .filter(({ track }) => track.total < total)
        .map((goal) => {
          const { track, hits } = advanceLikeGoalTrack(
            goal.track,
            goal.config,
            total,
            LIKE_GOAL_FIRES_PER_SAMPLE_CAP,
          );
          goal.track = track;
          return show(goal, hits);
        }),
  };
}

export function likeGoalEngine(context: OverlayContext): OverlayTypeEngine {
  const goals = createGoals(context, 'like_goal');
  const total = () => context.roomTotal ?? 0;
  return {
    reconcile: () => goals.seed(total()),
    // Likes from before the connection complete nothing.
    onRoomLikes: () => goals.seed(total(), []),
    sample: () => goals.advance(total()),
  };
}

export function countedGoalEngine(
  context: OverlayContext,
  type: Exclude<GoalOverlayType, 'like_goal'>,
): OverlayTypeEngine {
  const goals = createGoals(context, type);
  const followed = new Set<string>();
  let total = 0;
  const reconcile = () => goals.seed(total);

  function add(amount: number): OverlayUpdate[] {
    total += Math.floor(amount);
    return goals.advance(total);
  }

  const counted = {
    share_goal: { onShare: () => add(1) },
    follower_goal: {
      onFollow(viewer: OverlayEventViewer) {
        const key = viewerKey(viewer);
        if (key && followed.has(key)) return [];
        if (key) followed.add(key);
        return add(1);
      },
    },
    coin_goal: { onGift: (gift: OverlayGiftEvent) => add(coinsOf(gift)) },
  };
  return { reconcile, ...counted[type] };
}
