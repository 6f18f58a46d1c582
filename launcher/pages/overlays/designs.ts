/*
 * Builds the lists of design cards, each with a name and a level, that belong to an overlay type.
 * Goal overlays use a table with a hand-set level and description per design. For the other
 * families `copies` derives the level from the position in the shared id list, so reordering such
 * a list changes the levels shown. All lists are built once, when the module loads, and
 * `designsOf` picks between them.
 */
import {
  BALLOON_POP_DESIGNS,
  COIN_JAR_DESIGNS,
  FOLLOWER_ALERT_DESIGNS,
  GIFT_RAIN_DESIGNS,
  GIFT_SPOT_DESIGNS,
  KING_OF_THE_HILL_DESIGNS,
  LAST_VIEWER_DESIGNS,
  LEADER_DESIGNS,
  LEADER_LIST_DESIGNS,
  LIKE_GOAL_DESIGNS,
} from '#shared/stream-overlays/designs.ts';
import type { LikeGoalStyle } from '#shared/stream-overlays/goal.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { isGoalOverlayType } from '#shared/stream-overlays/types.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { KindFamily } from './families.ts';
import { kindFamily } from './families.ts';

export interface DesignCard<Id = string> {
  id: Id;
  name: TextKey;
  level: TextKey;
}

const BASIC = textKey('Basic');
const SIMPLE = textKey('Simple');
const STYLED = textKey('Styled');
const BEAUTIFUL = textKey('Beautiful');
/**
 * Ordered from lowest to highest, because `copies` uses the position as the rank.
 */
const LEVEL = [BASIC, SIMPLE, STYLED, BEAUTIFUL];

const DESIGN_NAME = {
  text: textKey('Just text'),
  pop: textKey('Pop'),
  banner: textKey('Banner'),
  card: textKey('Card'),
  glow: textKey('Glow'),
  badge: textKey('Badge'),
  spotlight: textKey('Spotlight'),
  row: textKey('Row'),
  list: textKey('List'),
  podium: textKey('Podium'),
  float: textKey('Float'),
  halo: textKey('Halo'),
  pill: textKey('Pill'),
  classic: textKey('Glass jar'),
  drift: textKey('Drift'),
  party: textKey('Party balloon'),
  royal: textKey('Royal card'),
  ribbon: textKey('Ribbon'),
};

/**
 * Taken from the table's keys, so an id in a shared design list that has no name above fails type
 * checking.
 */
type KindDesign = keyof typeof DESIGN_NAME;

/** Levels rise along the list; a short list skips some, a long one stays at the top. */
function copies(ids: readonly KindDesign[]): DesignCard<KindDesign>[] {
  const top = LEVEL.length - 1;
  // Two ids give a stride of 3, so they get Basic and Beautiful. Three give 1.5, and the indexes
  // 0, 1.5 and 3 round to Basic, Styled and Beautiful. With five the stride is 1, and index 4 runs
  // past the end and falls back to Beautiful. The inner minimum keeps long lists from a stride
  // below 1, and the outer maximum avoids dividing by zero for a single id, which gets Basic.
  const stride = top / Math.max(1, Math.min(ids.length - 1, top));
  return ids.map((id, index) => ({
    id,
    name: DESIGN_NAME[id],
    level: LEVEL[Math.round(index * stride)] ?? BEAUTIFUL,
  }));
}

export const KIND_DESIGNS: Record<KindFamily, DesignCard<KindDesign>[]> = {
  alert: copies(FOLLOWER_ALERT_DESIGNS),
  leader: copies(LEADER_DESIGNS),
  leaderList: copies(LEADER_LIST_DESIGNS),
  giftSpot: copies(GIFT_SPOT_DESIGNS),
  lastViewer: copies(LAST_VIEWER_DESIGNS),
  coinJar: copies(COIN_JAR_DESIGNS),
  giftRain: copies(GIFT_RAIN_DESIGNS),
  balloon: copies(BALLOON_POP_DESIGNS),
  king: copies(KING_OF_THE_HILL_DESIGNS),
};

const DESIGN_COPY: Record<LikeGoalStyle['design'], Omit<DesignCard, 'id'> & { description: TextKey }> = {
  text: { name: DESIGN_NAME.text, description: textKey('Words only, outlined'), level: BASIC },
  line: { name: textKey('Thin line'), description: textKey('Words over a slim line'), level: SIMPLE },
  pill: { name: DESIGN_NAME.pill, description: textKey('Words inside the bar'), level: SIMPLE },
  card: { name: DESIGN_NAME.card, description: textKey('A small card with a heart'), level: STYLED },
  arcade: { name: textKey('Arcade'), description: textKey('Chunky blocks, game font'), level: STYLED },
  glow: { name: DESIGN_NAME.glow, description: textKey('Soft glow and a slow shine'), level: BEAUTIFUL },
};

/**
 * Order and selection come from the shared list, and the table only adds the texts.
 */
export const GOAL_DESIGNS = LIKE_GOAL_DESIGNS.map((id) => ({ id, ...DESIGN_COPY[id] }));

/**
 * The goal test has to come first: it narrows the type to those that `kindFamily` accepts.
 */
export const designsOf = (type: StreamOverlayType): DesignCard[] =>
  isGoalOverlayType(type) ? GOAL_DESIGNS : KIND_DESIGNS[kindFamily(type)];
