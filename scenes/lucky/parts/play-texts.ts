/*
 * Picks the winner and the texts that a play message wants shown, giving undefined, null or an
 * empty string where there is nothing to show.
 */
import type { LuckyPlayItem, LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { withoutMarks } from '#shared/text-breaks.ts';

export const luckyWinnerItem = (play: LuckyPlayMessage): LuckyPlayItem | undefined =>
  play.items.find(({ id }) => id === play.winnerId);

/** With the breaks that its language allows. */
export const luckyWrappedTitle = (play: LuckyPlayMessage): string =>
  play.strings.plateTitle || play.style.title || '';

/** For a single line. */
export const luckyPlateTitle = (play: LuckyPlayMessage): string => withoutMarks(luckyWrappedTitle(play));

/**
 * An empty attribution also gives null, so callers can test for presence alone.
 */
export const attributionText = (play: LuckyPlayMessage): string | null =>
  (play.style.showAttribution && play.strings.attribution) || null;

/**
 * Null as well for an undefined item, so the result of luckyWinnerItem can be passed in unchecked.
 */
export const shownOdds = (play: LuckyPlayMessage, item: LuckyPlayItem | undefined): string | null =>
  (play.style.showOdds && item?.oddsLabel) || null;
