/*
 * Describes every overlay type for the type picker: its group, its texts and its icon. The group
 * ids come from `OVERLAY_GROUPS`, and each entry of `OVERLAY_TYPE_META` must name one of them.
 * `OVERLAY_CATALOG` is the same table as a list, in the order in which the table is written. The
 * texts pass through `textKey`, so what is stored here are keys of type `TextKey`.
 */
import type { TextKey } from '../text-key.ts';
import { textKey } from '../text-key.ts';
import type { StreamOverlayType } from './types.ts';

/**
 * `as const` keeps the ids as literals; without it `OverlayGroupId` would widen to plain `string`
 * and a misspelt group would compile.
 */
export const OVERLAY_GROUPS = [
  { id: 'goals', name: textKey('Goals') },
  { id: 'alerts', name: textKey('Alerts') },
  { id: 'leaders', name: textKey('Tops') },
  { id: 'recent', name: textKey('Latest') },
  { id: 'gifts', name: textKey('Gifts') },
] as const;

/**
 * Derived from the list, so a new group needs adding in one place only, and removing one turns its
 * remaining uses into type errors.
 */
export type OverlayGroupId = (typeof OVERLAY_GROUPS)[number]['id'];
/**
 * Icons are not unique to a type: `heart`, for one, serves `top_liker`, `last_liker` and
 * `balloon_pop`, so an icon can't be used to tell types apart.
 */
export type OverlayIconKey =
  'heartFill' | 'follow' | 'crown' | 'trophy' | 'heart' | 'gift' | 'flame' | 'share' | 'coin' | 'spark';
export type OverlayTypeMeta = {
  /**
   * Entries of one group need not stand together: `like_goal` comes first in the table, the other
   * goals follow after the `recent` entries.
   */
  group: OverlayGroupId;
  name: TextKey;
  /**
   * Written as a phrase without a full stop, unlike `long`, which is made of whole sentences.
   */
  short: TextKey;
  long: TextKey;
  icon: OverlayIconKey;
};

/** In the order of the type picker. */
export const OVERLAY_TYPE_META: Record<StreamOverlayType, OverlayTypeMeta> = {
  like_goal: {
    group: 'goals',
    name: textKey('Like goal'),
    short: textKey('A bar that fills with likes'),
    long: textKey(
      "A bar for your LIVE's likes, from plain text to a glowing bar. A different goal for each game.",
    ),
    icon: 'heartFill',
  },
  follower_alert: {
    group: 'alerts',
    name: textKey('Follower alert'),
    short: textKey('Thanks new followers by name'),
    long: textKey('Thanks each new follower by name.'),
    icon: 'follow',
  },
  top_gifter: {
    group: 'leaders',
    name: textKey('Top gifter'),
    short: textKey('Your biggest gifter this stream'),
    long: textKey('Your biggest gifter this stream.'),
    icon: 'crown',
  },
  top_gifters: {
    group: 'leaders',
    name: textKey('Top gifters'),
    short: textKey('Your biggest gifters this stream'),
    long: textKey('Your biggest gifters this stream.'),
    icon: 'trophy',
  },
  top_liker: {
    group: 'leaders',
    name: textKey('Top liker'),
    short: textKey("Who's tapping the most"),
    long: textKey("Who's tapping the most."),
    icon: 'heart',
  },
  top_likers: {
    group: 'leaders',
    name: textKey('Top likers'),
    short: textKey('The viewers tapping the most'),
    long: textKey('The viewers tapping the most.'),
    icon: 'heart',
  },
  top_gift: {
    group: 'leaders',
    name: textKey('Top gift'),
    short: textKey('The biggest gift so far'),
    long: textKey('The biggest gift so far.'),
    icon: 'gift',
  },
  top_streak: {
    group: 'leaders',
    name: textKey('Top streak'),
    short: textKey('The biggest gift combo'),
    long: textKey('The biggest gift combo.'),
    icon: 'flame',
  },
  last_follower: {
    group: 'recent',
    name: textKey('Last follower'),
    short: textKey('Your newest follower'),
    long: textKey('Your newest follower.'),
    icon: 'follow',
  },
  last_gifter: {
    group: 'recent',
    name: textKey('Last gifter'),
    short: textKey('Who sent the last gift'),
    long: textKey('Who sent the last gift.'),
    icon: 'gift',
  },
  last_sharer: {
    group: 'recent',
    name: textKey('Last sharer'),
    short: textKey('Who shared your LIVE last'),
    long: textKey('Who shared your LIVE last.'),
    icon: 'share',
  },
  last_liker: {
    group: 'recent',
    name: textKey('Last liker'),
    short: textKey('Who tapped last'),
    long: textKey('Who tapped last.'),
    icon: 'heart',
  },
  share_goal: {
    group: 'goals',
    name: textKey('Share goal'),
    short: textKey('A goal for shares'),
    long: textKey('A goal bar for shares.'),
    icon: 'share',
  },
  follower_goal: {
    group: 'goals',
    name: textKey('Follower goal'),
    short: textKey('A goal for new followers'),
    long: textKey('A goal bar for new followers.'),
    icon: 'follow',
  },
  coin_goal: {
    group: 'goals',
    name: textKey('Coin goal'),
    short: textKey('A goal for coins earned'),
    long: textKey('A goal bar for the coins you earn.'),
    icon: 'coin',
  },
  coin_jar: {
    group: 'gifts',
    name: textKey('Coin jar'),
    short: textKey('Every gift drops into a glass jar'),
    long: textKey(
      'Every gift drops into a glass jar as its own picture, bigger gifts bigger, until it overflows down the sides.',
    ),
    icon: 'gift',
  },
  gift_rain: {
    group: 'gifts',
    name: textKey('Gift rain'),
    short: textKey('Every gift falls from the top'),
    long: textKey(
      'Every gift falls from the top of the screen as its own picture, with a golden shower for the big ones.',
    ),
    icon: 'spark',
  },
  balloon_pop: {
    group: 'gifts',
    name: textKey('Balloon pop'),
    short: textKey('Gifts blow up a balloon until it pops'),
    long: textKey(
      'Every gift flies into a balloon and blows it up, until it pops in a shower of confetti and gifts.',
    ),
    icon: 'heart',
  },
  king_of_the_hill: {
    group: 'gifts',
    name: textKey('King of the hill'),
    short: textKey('The top gifter wears the crown'),
    long: textKey('The top gifter wears the crown until someone out-gifts them and steals it.'),
    icon: 'crown',
  },
};

/**
 * `Object.keys` gives text keys in the order they were written, so moving an entry in the table
 * moves it here. A key that looks like a whole number would jump to the front. The cast is needed
 * because `Object.keys` is typed as `string[]`; it holds as long as the table has no keys beyond
 * `StreamOverlayType`.
 */
export const OVERLAY_CATALOG = (Object.keys(OVERLAY_TYPE_META) as StreamOverlayType[]).map((id) => ({
  id,
  meta: OVERLAY_TYPE_META[id],
}));

/**
 * Has an order of its own: `like_goal` is first in the catalog but last here. The type rejects an
 * unknown id, but not one that is listed twice.
 */
export const POPULAR_TYPES: readonly StreamOverlayType[] = [
  'follower_alert',
  'top_gifters',
  'top_gift',
  'like_goal',
];
