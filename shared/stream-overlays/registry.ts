/*
 * Gives each overlay type one definition with its defaults, sanitizers and starting state, so that
 * callers look up a type instead of branching on it. Goals come from `goalDefinition` and carry
 * settings and events per game; the others go through `plainDefinition`, some by way of builders
 * that bind a title or a count. Unknown values have to pass the sanitizers first, since the
 * remaining methods expect finished configurations and states.
 */
import type { NoConfig } from './configs.ts';
import {
  sanitizeBalloonPopConfig,
  sanitizeKeepForDayConfig,
  sanitizeLeaderConfig,
  sanitizeNoConfig,
} from './configs.ts';
import type { GiftSpotDesign } from './designs.ts';
import type { LikeGoalEvent } from './goal.ts';
import {
  DEFAULT_LIKE_GOAL_DEFAULT_CONFIG,
  DEFAULT_LIKE_GOAL_LABEL,
  DEFAULT_LIKE_GOAL_STYLE,
  initialLikeGoalState,
  sanitizeLikeGoalDefaultConfig,
  sanitizeLikeGoalGameConfig,
  sanitizeLikeGoalLiveState,
  sanitizeLikeGoalStyle,
} from './goal.ts';
import type { OverlayConfig, OverlayGameConfig, OverlayState, OverlayStyle } from './records.ts';
import {
  sanitizeBalloonPopLiveState,
  sanitizeCoinJarLiveState,
  sanitizeFollowerAlertLiveState,
  sanitizeGiftRainLiveState,
  sanitizeGiftSpotLiveState,
  sanitizeKingOfTheHillLiveState,
  sanitizeLastViewerLiveState,
  sanitizeLeaderLiveState,
} from './sanitize-states.ts';
import type { GiftSpotState, LastViewerState, LeaderState } from './states.ts';
import {
  INITIAL_BALLOON_POP_STATE,
  INITIAL_COIN_JAR_STATE,
  INITIAL_FOLLOWER_ALERT_STATE,
  INITIAL_GIFT_RAIN_STATE,
  INITIAL_KING_OF_THE_HILL_STATE,
} from './states.ts';
import {
  defaultGiftSpotStyle,
  sanitizeBalloonPopStyle,
  sanitizeCoinJarStyle,
  sanitizeFollowerAlertStyle,
  sanitizeGiftRainStyle,
  sanitizeGiftSpotStyle,
  sanitizeKingOfTheHillStyle,
  sanitizeLastViewerStyle,
  sanitizeLeaderListStyle,
  sanitizeLeaderStyle,
  STREAM_OVERLAY_DEFAULT_TITLES as TITLES,
} from './styles.ts';
import type { GoalOverlayType, StreamOverlayType } from './types.ts';

/**
 * What a lookup may go by to find a command. `withResolvedEvent` overwrites both fields with those
 * of the command found.
 */
type EventRef = Pick<LikeGoalEvent, 'commandId' | 'commandCode'>;
type CommandLookup = (event: EventRef) => { id: string; code: string } | null | undefined;

interface Definition<T, Style, State, Config, GameConfig> {
  type: T;
  perGame: boolean;
  hasGameEvents: boolean;
  defaultStyle: Style;
  defaultConfig(label?: string): Config;
  sanitizeStyle(value: unknown): Style;
  sanitizeDefaultConfig(value: unknown): Config;
  sanitizeGameConfig(value: unknown): GameConfig;
  /**
   * Null means that the value can't be read as a state at all, which isn't the same as an empty
   * state: a follower alert gives null for a string, but a state without alerts for `{}`.
   */
  sanitizeLiveState(value: unknown): State | null;
  initialState(config: Config, visible: boolean): State;
  hiddenState(state: State): State;
  gameEventRefs(config: GameConfig): EventRef[];
  /**
   * The lookup answers at once, not by a promise, so commands that have to be loaded must be there
   * before this call. `gameEventRefs` tells which ones a configuration needs.
   */
  withResolvedEvent(config: GameConfig, lookUp: CommandLookup): GameConfig;
}

export type StreamOverlayDefinition<T extends StreamOverlayType = StreamOverlayType> = Definition<
  T,
  OverlayStyle<T>,
  OverlayState<T>,
  OverlayConfig<T>,
  OverlayGameConfig<T>
>;

/**
 * Copies the state, so the one passed in stays as it was. Lists inside are shared between the two,
 * not cloned.
 */
const hiddenState = <State extends { visible: boolean }>(state: State): State => ({
  ...state,
  visible: false,
});

/**
 * Goals differ only in type name, first goal and label. The return type is therefore that of
 * 'like_goal' with `type` swapped.
 */
const goalDefinition = <T extends GoalOverlayType>(
  type: T,
  goal: number,
  label: string,
): Omit<StreamOverlayDefinition<'like_goal'>, 'type'> & { type: T } => ({
  type,
  perGame: true,
  hasGameEvents: true,
  defaultStyle: DEFAULT_LIKE_GOAL_STYLE,
  // An empty label counts as none because of `||`: a share goal created with '' is called 'Share
  // goal'. The result still passes the sanitizer, as a stored label would.
  defaultConfig: (given) => sanitizeLikeGoalDefaultConfig({ label: given || label }, goal),
  sanitizeStyle: sanitizeLikeGoalStyle,
  sanitizeDefaultConfig: (value) => sanitizeLikeGoalDefaultConfig(value, goal, label),
  // The label comes before the goal here, the reverse of the call above.
  sanitizeGameConfig: (value) => sanitizeLikeGoalGameConfig(value, label, goal),
  sanitizeLiveState: sanitizeLikeGoalLiveState,
  initialState: initialLikeGoalState,
  hiddenState,
  gameEventRefs: ({ event }) =>
    event ? [{ commandId: event.commandId, commandCode: event.commandCode }] : [],
  // Without an event, or when the lookup finds nothing, the same configuration object comes back
  // and the old reference survives. Otherwise only the id and code change, in a copy.
  withResolvedEvent(config, lookUp) {
    const { event } = config;
    const command = event && lookUp(event);
    return command
      ? { ...config, event: { ...event, commandId: command.id, commandCode: command.code } }
      : config;
  },
});

/**
 * For types without settings per game. Defaults are whatever the sanitizers make of `{}`, so a
 * sanitizer passed in must give a complete result for an empty object. The default style is made
 * once, when the module loads, and then shared by all callers.
 */
const plainDefinition = <T extends StreamOverlayType, Style, State extends { visible: boolean }, Config>(
  type: T,
  sanitizeStyle: (value: unknown) => Style,
  sanitizeConfig: (value: unknown) => Config,
  sanitizeLiveState: (value: unknown) => State | null,
  initialState: (config: Config) => State,
): Definition<T, Style, State, Config, NoConfig> => ({
  type,
  perGame: false,
  hasGameEvents: false,
  defaultStyle: sanitizeStyle({}),
  defaultConfig: () => sanitizeConfig({}),
  sanitizeStyle,
  sanitizeDefaultConfig: sanitizeConfig,
  sanitizeGameConfig: sanitizeNoConfig,
  sanitizeLiveState,
  // `visible` has to come after the spread, because the starting states passed in carry `visible:
  // true` and would otherwise win.
  initialState: (config, visible) => ({ ...initialState(config), visible }),
  hiddenState,
  gameEventRefs: () => [],
  withResolvedEvent: (config) => config,
});

/**
 * Keeps the builders below to types that have a default title, so `TITLES[type]` can't be
 * undefined.
 */
type TitledType = keyof typeof TITLES;

/**
 * `isList` goes into both uses of the configuration sanitizer, so the first `slots` obeys the same
 * rule as the stored count.
 */
const leaderDefinition = <T extends TitledType, Style>(
  type: T,
  sanitizeStyle: (value: unknown, title: string) => Style,
  isList: boolean,
) =>
  plainDefinition(
    type,
    (value) => sanitizeStyle(value, TITLES[type]),
    (value) => sanitizeLeaderConfig(value, isList),
    sanitizeLeaderLiveState,
    (config): LeaderState => ({
      entries: [],
      slots: sanitizeLeaderConfig(config, isList).count,
      visible: true,
    }),
  );

/**
 * `defaultStyle` must follow the spread to replace the one made from `{}`. That is how a new
 * 'top_gift' starts as 'halo'.
 */
const giftSpotDefinition = <T extends TitledType, Config>(
  type: T,
  sanitizeConfig: (value: unknown) => Config,
  design?: GiftSpotDesign,
) => ({
  ...plainDefinition(
    type,
    (value) => sanitizeGiftSpotStyle(value, TITLES[type]),
    sanitizeConfig,
    sanitizeGiftSpotLiveState,
    (): GiftSpotState => ({ gift: null, viewer: null, visible: true }),
  ),
  // Only for new overlays: a stored style without a design stays a card.
  defaultStyle: defaultGiftSpotStyle(TITLES[type], design),
});

const lastViewerDefinition = <T extends TitledType>(type: T) =>
  plainDefinition(
    type,
    (value) => sanitizeLastViewerStyle(value, TITLES[type]),
    sanitizeNoConfig,
    sanitizeLastViewerLiveState,
    (): LastViewerState => ({ viewer: null, visible: true }),
  );

/**
 * The mapped type demands a definition for every overlay type and checks it against that type's
 * shapes, so a new type doesn't compile until it has an entry here.
 */
export const STREAM_OVERLAY_REGISTRY: { [T in StreamOverlayType]: StreamOverlayDefinition<T> } = {
  like_goal: goalDefinition('like_goal', DEFAULT_LIKE_GOAL_DEFAULT_CONFIG.goal, DEFAULT_LIKE_GOAL_LABEL),
  share_goal: goalDefinition('share_goal', 50, 'Share goal'),
  follower_goal: goalDefinition('follower_goal', 50, 'Follower goal'),
  coin_goal: goalDefinition('coin_goal', 10_000, 'Coin goal'),
  follower_alert: plainDefinition(
    'follower_alert',
    sanitizeFollowerAlertStyle,
    sanitizeNoConfig,
    sanitizeFollowerAlertLiveState,
    () => INITIAL_FOLLOWER_ALERT_STATE,
  ),
  top_gifter: leaderDefinition('top_gifter', sanitizeLeaderStyle, false),
  top_gifters: leaderDefinition('top_gifters', sanitizeLeaderListStyle, true),
  top_liker: leaderDefinition('top_liker', sanitizeLeaderStyle, false),
  top_likers: leaderDefinition('top_likers', sanitizeLeaderListStyle, true),
  top_gift: giftSpotDefinition('top_gift', sanitizeKeepForDayConfig, 'halo'),
  top_streak: giftSpotDefinition('top_streak', sanitizeNoConfig),
  last_gifter: giftSpotDefinition('last_gifter', sanitizeNoConfig),
  last_follower: lastViewerDefinition('last_follower'),
  last_sharer: lastViewerDefinition('last_sharer'),
  last_liker: lastViewerDefinition('last_liker'),
  coin_jar: plainDefinition(
    'coin_jar',
    sanitizeCoinJarStyle,
    sanitizeNoConfig,
    sanitizeCoinJarLiveState,
    () => INITIAL_COIN_JAR_STATE,
  ),
  gift_rain: plainDefinition(
    'gift_rain',
    sanitizeGiftRainStyle,
    sanitizeNoConfig,
    sanitizeGiftRainLiveState,
    () => INITIAL_GIFT_RAIN_STATE,
  ),
  balloon_pop: plainDefinition(
    'balloon_pop',
    sanitizeBalloonPopStyle,
    sanitizeBalloonPopConfig,
    sanitizeBalloonPopLiveState,
    () => INITIAL_BALLOON_POP_STATE,
  ),
  king_of_the_hill: plainDefinition(
    'king_of_the_hill',
    sanitizeKingOfTheHillStyle,
    sanitizeNoConfig,
    sanitizeKingOfTheHillLiveState,
    () => INITIAL_KING_OF_THE_HILL_STATE,
  ),
};
