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
export const createTypeEngines = (context: OverlayContext): OverlayTypeEngine[] => [
  likeGoalEngine(context),
  countedGoalEngine(context, 'share_goal'),
  countedGoalEngine(context, 'follower_goal'),
  countedGoalEngine(context, 'coin_goal'),
  followerAlertEngine(context),
  leaderEngine(context, 'top_gifter'),
  leaderEngine(context, 'top_gifters'),
  leaderEngine(context, 'top_liker'),
  leaderEngine(context, 'top_likers'),
  topGiftEngine(context),
  giftSpotEngine(context, 'top_streak'),
  giftSpotEngine(context, 'last_gifter'),
  lastViewerEngine(context, 'last_follower'),
  lastViewerEngine(context, 'last_sharer'),
  lastViewerEngine(context, 'last_liker'),
  giftLogEngine(context, 'coin_jar'),
  giftLogEngine(context, 'gift_rain'),
  balloonPopEngine(context),
  kingOfTheHillEngine(context),
];
