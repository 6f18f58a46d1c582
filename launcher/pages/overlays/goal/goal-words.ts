/*
 * Keeps the texts that name what a goal counts, one full set per metric. goalWords turns an
 * overlay type into its metric through GOAL_METRIC and returns that metric's set. The values are
 * text keys, not finished sentences: the goal tab and the rule editor pass them through t when
 * they render.
 */
import type { GoalMetric, GoalOverlayType } from '#shared/stream-overlays/types.ts';
import { GOAL_METRIC } from '#shared/stream-overlays/types.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

/** For one, and for more. */
type CountedText = readonly [TextKey, TextKey];

/**
 * The counted texts are pairs with the singular first, so the reader of a pair has to choose by
 * number: 1 takes '{left} more like to {goal}', 2 takes the 'likes' form.
 */
export type GoalWords = Record<'more' | 'liveCount', CountedText> &
  Record<'unit' | 'leftTag' | 'liveWhere' | 'sourceShort' | 'sourceLong' | 'sourceMore' | 'addEach', TextKey>;

/**
 * Spread into the metrics that start over with each stream. likes writes both texts itself,
 * because it counts the LIVE's total.
 */
const THIS_STREAM = {
  liveWhere: textKey('this stream'),
  sourceMore: textKey("Goals you've already passed never run twice."),
};

/**
 * The Record type makes a new metric fail to compile until it has all its texts. The ** marks in
 * sourceLong are markup for the Note in the goal tab, which joins sourceLong and sourceMore with a
 * space, so both must read as whole sentences.
 */
const WORDS: Record<GoalMetric, GoalWords> = {
  likes: {
    unit: textKey('likes'),
    leftTag: textKey('likes left'),
    more: [textKey('{left} more like to {goal}'), textKey('{left} more likes to {goal}')],
    liveCount: [textKey('{n} like'), textKey('{n} likes')],
    liveWhere: textKey('on your LIVE'),
    sourceShort: textKey("Counts your TikTok LIVE's total likes"),
    sourceLong: textKey("Counts your **TikTok LIVE's total likes**, the same number TikTok shows."),
    sourceMore: textKey("Goals you've already passed never run twice. Other platforms come later."),
    addEach: textKey('Likes each new goal adds'),
  },
  shares: {
    ...THIS_STREAM,
    unit: textKey('shares'),
    leftTag: textKey('shares left'),
    more: [textKey('{left} more share to {goal}'), textKey('{left} more shares to {goal}')],
    liveCount: [textKey('{n} share'), textKey('{n} shares')],
    sourceShort: textKey("Counts this stream's shares"),
    sourceLong: textKey('Counts **shares of this stream**. It starts over each time you go LIVE.'),
    addEach: textKey('Shares each new goal adds'),
  },
  followers: {
    ...THIS_STREAM,
    unit: textKey('followers'),
    leftTag: textKey('followers left'),
    more: [textKey('{left} more follower to {goal}'), textKey('{left} more followers to {goal}')],
    liveCount: [textKey('{n} new follower'), textKey('{n} new followers')],
    sourceShort: textKey("Counts this stream's new followers"),
    sourceLong: textKey(
      'Counts **new followers this stream**, once each. It starts over each time you go LIVE.',
    ),
    addEach: textKey('Followers each new goal adds'),
  },
  coins: {
    ...THIS_STREAM,
    unit: textKey('coins'),
    leftTag: textKey('coins left'),
    more: [textKey('{left} more coin to {goal}'), textKey('{left} more coins to {goal}')],
    liveCount: [textKey('{n} coin'), textKey('{n} coins')],
    sourceShort: textKey("Counts the coins from this stream's gifts"),
    sourceLong: textKey(
      'Counts **the coins viewers spend on gifts** this stream (TikTok). It starts over each time you go LIVE.',
    ),
    addEach: textKey('Coins each new goal adds'),
  },
};

/** The texts that name what a goal counts. */
export const goalWords = (type: GoalOverlayType): GoalWords => WORDS[GOAL_METRIC[type]];
