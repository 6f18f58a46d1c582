import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { balloonPopEngine } from './balloon-pop.ts';
import { followerAlertEngine } from './follower-alert.ts';
import { giftLogEngine } from './gift-log.ts';
import { giftSpotEngine, topGiftEngine } from './gift-spots.ts';
import { countedGoalEngine, likeGoalEngine } from './goals.ts';
import { kingOfTheHillEngine } from './king-of-the-hill.ts';
import { lastViewerEngine } from './last-viewer.ts';
import { leaderEngine } from './leaders.ts';
import type { OverlayContext, OverlayTypeEngine } from './type-engine.ts';

/** One engine for each type, good for one stream. */
export const createTypeEngines = (context: OverlayContext): OverlayTypeEngine[] =>
  Object.values({
    like_goal: likeGoalEngine(context),
    share_goal: countedGoalEngine(context, 'share_goal'),
    follower_goal: countedGoalEngine(context, 'follower_goal'),
    coin_goal: countedGoalEngine(context, 'coin_goal'),
    follower_alert: followerAlertEngine(context),
    top_gifter: leaderEngine(context, 'top_gifter'),
    top_gifters: leaderEngine(context, 'top_gifters'),
    top_liker: leaderEngine(context, 'top_liker'),
    top_likers: leaderEngine(context, 'top_likers'),
    top_gift: topGiftEngine(context),
    top_streak: giftSpotEngine(context, 'top_streak'),
    last_gifter: giftSpotEngine(context, 'last_gifter'),
    last_follower: lastViewerEngine(context, 'last_follower'),
    last_sharer: lastViewerEngine(context, 'last_sharer'),
    last_liker: lastViewerEngine(context, 'last_liker'),
    coin_jar: giftLogEngine(context, 'coin_jar'),
    gift_rain: giftLogEngine(context, 'gift_rain'),
    balloon_pop: balloonPopEngine(context),
    king_of_the_hill: kingOfTheHillEngine(context),
  } satisfies Record<StreamOverlayType, OverlayTypeEngine>);
