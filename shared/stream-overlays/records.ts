/*
 * Ties each overlay type to the shapes of its style, state and configurations. `OverlayShapes` is
 * the one table; the lookup types index it by type name, and the record types build on those
 * lookups, so a shape changed in the table changes everywhere.
 */
import type { Locale } from '../locales.ts';
import type { BalloonPopConfig, KeepForDayConfig, LeaderConfig, NoConfig } from './configs.ts';
import type { LikeGoalDefaultConfig, LikeGoalGameConfig, LikeGoalState, LikeGoalStyle } from './goal.ts';
import type {
  BalloonPopState,
  FollowerAlertState,
  GiftLogState,
  GiftSpotState,
  KingOfTheHillState,
  LastViewerState,
  LeaderState,
} from './states.ts';
import type {
  BalloonPopStyle,
  CoinJarStyle,
  FollowerAlertStyle,
  GiftRainStyle,
  GiftSpotStyle,
  KingOfTheHillStyle,
  LastViewerStyle,
  LeaderListStyle,
  LeaderStyle,
} from './styles.ts';
import type { GoalOverlayType, StreamOverlayType } from './types.ts';

/**
 * Overlays without settings leave out the last two parameters and get `NoConfig` for both.
 */
export type Shape<Style, State, Config = NoConfig, GameConfig = NoConfig> = {
  style: Style;
  state: State;
  config: Config;
  gameConfig: GameConfig;
};

/**
 * Types with equal shapes share a record. A type that is missing here breaks the lookups below at
 * compile time, because they index the table with any `StreamOverlayType`.
 */
export type OverlayShapes = Record<
  GoalOverlayType,
  Shape<LikeGoalStyle, LikeGoalState, LikeGoalDefaultConfig, LikeGoalGameConfig>
> &
  Record<'top_gifter' | 'top_liker', Shape<LeaderStyle, LeaderState, LeaderConfig>> &
  Record<'top_gifters' | 'top_likers', Shape<LeaderListStyle, LeaderState, LeaderConfig>> &
  Record<'top_streak' | 'last_gifter', Shape<GiftSpotStyle, GiftSpotState>> &
  Record<'last_follower' | 'last_sharer' | 'last_liker', Shape<LastViewerStyle, LastViewerState>> & {
    follower_alert: Shape<FollowerAlertStyle, FollowerAlertState>;
    top_gift: Shape<GiftSpotStyle, GiftSpotState, KeepForDayConfig>;
    coin_jar: Shape<CoinJarStyle, GiftLogState>;
    gift_rain: Shape<GiftRainStyle, GiftLogState>;
    balloon_pop: Shape<BalloonPopStyle, BalloonPopState, BalloonPopConfig>;
    king_of_the_hill: Shape<KingOfTheHillStyle, KingOfTheHillState>;
  };

export type OverlayStyle<T extends StreamOverlayType = StreamOverlayType> = OverlayShapes[T]['style'];
export type OverlayState<T extends StreamOverlayType = StreamOverlayType> = OverlayShapes[T]['state'];
export type OverlayConfig<T extends StreamOverlayType = StreamOverlayType> = OverlayShapes[T]['config'];
export type OverlayGameConfig<T extends StreamOverlayType = StreamOverlayType> =
  OverlayShapes[T]['gameConfig'];

/**
 * Mapping over `T` and then indexing with `[T]` gives a union with one member per type, so a check
 * of `type` narrows the style and the configurations along with it. A single object type with
 * `OverlayStyle<T>` would let a gift rain carry the style of a coin jar.
 */
export type StreamOverlay<T extends StreamOverlayType = StreamOverlayType> = {
  [K in T]: {
    id: string;
    type: K;
    name: string;
    enabled: boolean;
    sortOrder: number;
    style: OverlayStyle<K>;
    defaultConfig: OverlayConfig<K>;
    games: { gameId: string; config: OverlayGameConfig<K> }[];
  };
}[T];

export type StreamOverlayList = {
  overlays: StreamOverlay[];
  limit?: number;
  /** The beginning of every link, which is no secret. */
  linkBase: string;
};

/**
 * The overlay's type isn't sent along, so a reader has to find it by `overlayId` before it can
 * choose the right sanitizer for `state`.
 */
export type StreamOverlayProgressItem = { overlayId: string; state: OverlayState; justCompleted: boolean };

/** What an overlay's stream page is told. A page that opens later never hears of `justCompleted`. */
export type OverlayPageEvent<T extends StreamOverlayType = StreamOverlayType> = {
  [K in T]: { type: K; style: OverlayStyle<K>; state: OverlayState<K>; justCompleted?: boolean };
}[T] & {
  locale?: Locale;
  /** The streamer's language, by the English texts. */
  words?: Readonly<Record<string, string>>;
};
