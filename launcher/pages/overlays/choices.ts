/*
 * Holds the translatable names for the choices in the overlay settings, as tables keyed by the
 * values of the goal style. They store text keys, which still have to be translated where they are
 * shown.
 */
import type { LikeGoalStyle } from '#shared/stream-overlays/goal.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

/**
 * A full Record, so a value added to the style's type fails type checking until it has a name
 * here.
 */
type Names<Id extends string> = Record<Id, TextKey>;

/**
 * The custom palette is left out of the type, so code that looks up a name must deal with `custom`
 * first.
 */
export const PALETTE_NAMES: Names<Exclude<LikeGoalStyle['palette'], 'custom'>> = {
  sunset: textKey('Sunset'),
  aqua: textKey('Aqua'),
  grape: textKey('Grape'),
  lime: textKey('Lime'),
  gold: textKey('Gold'),
};

export const WIDTH_NAMES: Names<LikeGoalStyle['width']> = {
  normal: textKey('Normal'),
  wide: textKey('Wide'),
  xwide: textKey('Extra wide'),
  fit: textKey('Fit text'),
};

export const OUTLINE_NAMES: Names<LikeGoalStyle['outline']> = {
  normal: textKey('Normal'),
  thin: textKey('Thin'),
  thick: textKey('Thick'),
};

export const BG_NAMES: Names<LikeGoalStyle['textBg']> = {
  none: textKey('None'),
  soft: textKey('Soft'),
  solid: textKey('Solid'),
};

/**
 * `as const` keeps the ids and icons as literal types instead of plain strings.
 */
export const EFFECTS = [
  { id: 'glow', label: textKey('Glow'), icon: 'spark' },
  { id: 'confetti', label: textKey('Confetti'), icon: 'gift' },
  { id: 'bounce', label: textKey('Bounce'), icon: 'arrow' },
  { id: 'none', label: textKey('None'), icon: 'ban' },
] as const;

/** The tags of a goal's words. "left" is named by what the goal counts. */
export const goalTags = (left: TextKey) => [
  { token: 'current', label: textKey('current') },
  { token: 'goal', label: textKey('goal') },
  { token: 'label', label: textKey('label') },
  { token: 'left', label: left },
  { token: 'percent', label: textKey('percent') },
];
