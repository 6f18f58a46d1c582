import type { LuckyPlayItem, LuckyPlayMessage } from '#shared/lucky/play-message.ts';

export const luckyWinnerItem = (play: LuckyPlayMessage): LuckyPlayItem | undefined =>
  play.items.find(({ id }) => id === play.winnerId);

export const luckyPlateTitle = (play: LuckyPlayMessage): string | null =>
  play.strings.plateTitle || play.style.title || null;

export const attributionText = (play: LuckyPlayMessage): string | null =>
  (play.style.showAttribution && play.strings.attribution) || null;

export const shownOdds = (play: LuckyPlayMessage, item: LuckyPlayItem | undefined): string | null =>
  (play.style.showOdds && item?.oddsLabel) || null;
