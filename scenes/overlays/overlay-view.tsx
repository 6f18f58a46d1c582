/*
 * Picks the component for an overlay's type and translates the stored style and state into its
 * props. StreamOverlayView is the one entrance: it loads the style's font, then switches on the
 * type, which also tells TypeScript the shape of style and state. The tables above it hold what
 * differs between types that share a component, such as icon or unit. Gift scenes draw on stages
 * of their own and take percentages as shares of 1.
 */
import { useMemo } from 'react';
import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';
import { streamOverlayFontHref } from '#shared/stream-overlays/fonts.ts';
import type { OverlayState, OverlayStyle } from '#shared/stream-overlays/records.ts';
import type { FollowerAlertItem, GiftLogState } from '#shared/stream-overlays/states.ts';
import type { BalloonPopStyle, CoinJarStyle, GiftRainStyle } from '#shared/stream-overlays/styles.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { BalloonPopStage } from '../canvas/balloon/stage.tsx';
import { KingOfTheHillStage } from '../canvas/king/stage.tsx';
import { GiftRainStage } from '../canvas/rain/stage.tsx';
import { CoinJarStage } from '../coin-jar/stage.tsx';
import { coinJarDrops } from '../common/gift-drops.ts';
import { useFontLinks } from '../common/use-font-links.ts';
import { FollowerAlertCard, FollowerAlertView } from './follower-alert.tsx';
import { GiftSpot } from './gift-spot.tsx';
import { LastViewer } from './last-viewer.tsx';
import { LeaderCard } from './leader-card.tsx';
import { LeaderList } from './leader-list.tsx';
import type { LikeGoalBarProps } from './like-goal-bar.tsx';
import { LikeGoalBar } from './like-goal-bar.tsx';
import type { DisplayOptions } from './look.ts';

/** The type decides the shape of the other two. */
export type OverlayContent<Types extends StreamOverlayType = StreamOverlayType> = {
  /**
   * Builds one member for each type and then joins them by indexing, so a type cannot be paired
   * with the style or state of another.
   */
  [Type in Types]: { type: Type; style: OverlayStyle<Type>; state: OverlayState<Type> };
}[Types];

/**
 * The options for single types stand beside the union, so they are accepted with any type; the
 * switch passes each on only where it applies.
 */
export type StreamOverlayViewProps = OverlayContent &
  DisplayOptions & {
    /** Goals: each new value but 0 starts one celebration. */
    celebrateKey?: number;
    likeGoal?: Pick<LikeGoalBarProps, 'variant' | 'template'>;
    /** Follower alert: shows this viewer for good, in place of the queue. */
    sampleViewer?: OverlayViewer;
    skipExistingAlerts?: boolean;
    onAlert?: (alert: FollowerAlertItem) => void;
    /** Coin jar: how long a frame may work on a pile that is built anew. */
    jarRebuildMs?: number;
  };

export const GOAL_ICON = {
  like_goal: 'heart',
  share_goal: 'share',
  follower_goal: 'follow',
  coin_goal: 'coin',
} as const;
/**
 * `as const` keeps the literal values; as plain strings they would not fit the Unit that the
 * leader components take.
 */
const LEADER_UNIT = {
  top_gifter: 'coins',
  top_gifters: 'coins',
  top_liker: 'likes',
  top_likers: 'likes',
} as const;
const GIFT_SPOT_KIND = { top_gift: 'value', top_streak: 'streak', last_gifter: 'last' } as const;
const LAST_VIEWER_ICON = { last_follower: 'follow', last_sharer: 'share', last_liker: 'heart' } as const;

/**
 * Sound that is switched off becomes volume 0; a volume of 40 becomes 0.4.
 */
const volumeOf = ({ sound, volume }: CoinJarStyle | BalloonPopStyle) => (sound ? volume / 100 : 0);

/**
 * Both sizes are percentages: 150 becomes 1.5.
 */
const sizingOf = ({ giftSize, bigGiftSize }: CoinJarStyle | GiftRainStyle) => ({
  scale: giftSize / 100,
  bigMax: bigGiftSize / 100,
});

/**
 * The drops are worked out again only for a new state object, so a render for another reason hands
 * the stage the same ones.
 */
const useDrops = (state: GiftLogState) => useMemo(() => coinJarDrops(state), [state]);

type GiftLogProps<Style> = { style: Style; state: GiftLogState; still?: boolean };

/**
 * A component of its own because useDrops is a hook, which must not be called in just one branch
 * of the switch. `rest` carries `still` and `rebuildMs`.
 */
const CoinJarView = ({ style, state, ...rest }: GiftLogProps<CoinJarStyle> & { rebuildMs?: number }) => (
  <CoinJarStage drops={useDrops(state)} sizing={sizingOf(style)} volume={volumeOf(style)} {...rest} />
);

const GiftRainView = ({ style, state, still }: GiftLogProps<GiftRainStyle>) => (
  <GiftRainStage drops={useDrops(state)} {...sizingOf(style)} speed={style.speed / 100} still={still} />
);

/** Draws any overlay, whatever its state's `visible` says. Gift scenes start afresh with each stream. */
export function StreamOverlayView(props: StreamOverlayViewProps) {
  const { type, style, state, locale, fontSizePx, still } = props;
  const options = { locale, fontSizePx, still };
  // Stands before the switch, so the hook runs in each render whatever the type.
  useFontLinks([streamOverlayFontHref(style.font)]);
  switch (type) {
    case 'like_goal':
    case 'share_goal':
    case 'follower_goal':
    case 'coin_goal':
      // `likeGoal` is spread last, and its template takes the place of the style's. Without it
      // nothing is added, and the bar uses its own defaults.
      return (
        <LikeGoalBar
          style={style}
          state={state}
          icon={GOAL_ICON[type]}
          celebrateKey={props.celebrateKey}
          {...options}
          {...props.likeGoal}
        />
      );
    case 'follower_alert':
      // With a sample viewer the card is drawn directly, and neither the state nor the alert
      // callbacks play a part.
      return props.sampleViewer ? (
        <FollowerAlertCard style={style} viewer={props.sampleViewer} {...options} />
      ) : (
        <FollowerAlertView
          style={style}
          state={state}
          fontSizePx={fontSizePx}
          skipExisting={props.skipExistingAlerts}
          onShow={props.onAlert}
        />
      );
    case 'top_gifter':
    case 'top_liker':
      // The card shows the first entry alone; with an empty list it gets undefined.
      return <LeaderCard style={style} entry={state.entries[0]} unit={LEADER_UNIT[type]} {...options} />;
    case 'top_gifters':
    case 'top_likers':
      // `slots` is passed besides the entries because there may be more places than gifters or
      // likers; the list shows the rest as empty.
      return (
        <LeaderList
          style={style}
          entries={state.entries}
          count={state.slots}
          unit={LEADER_UNIT[type]}
          {...options}
        />
      );
    case 'top_gift':
    case 'top_streak':
    case 'last_gifter':
      return <GiftSpot style={style} state={state} kind={GIFT_SPOT_KIND[type]} {...options} />;
    case 'last_follower':
    case 'last_sharer':
    case 'last_liker':
      return <LastViewer style={style} state={state} glyph={LAST_VIEWER_ICON[type]} {...options} />;
    case 'coin_jar':
      // The key ties the stage to the stream: when `state.stream` changes, React discards the old
      // stage with all it holds and mounts a new one. The other gift scenes below do the same.
      return (
        <CoinJarView
          key={state.stream}
          style={style}
          state={state}
          still={still}
          rebuildMs={props.jarRebuildMs}
        />
      );
    case 'gift_rain':
      return <GiftRainView key={state.stream} style={style} state={state} still={still} />;
    case 'balloon_pop':
      // Takes the state itself, not drops, and has only the one size.
      return (
        <BalloonPopStage
          key={state.stream}
          state={state}
          scale={style.giftSize / 100}
          volume={volumeOf(style)}
          still={still}
        />
      );
    case 'king_of_the_hill':
      // The style's fields become props one by one. `state`, `locale` and `still` come after the
      // spread, so a style field of the same name could not replace them.
      return <KingOfTheHillStage key={state.stream} {...style} state={state} locale={locale} still={still} />;
  }
}
