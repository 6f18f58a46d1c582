import { safeMediaUrl } from '#shared/stream-overlays/clean.ts';
import type { OverlayGiftPicture } from '#shared/stream-overlays/states.ts';
import type { OverlayGiftEvent } from '../../live/feeds/overlay-engine.ts';

const DROPS_PER_GIFT = 60;

export const dropCount = ({ units }: OverlayGiftEvent): number => Math.min(DROPS_PER_GIFT, Math.floor(units));

export const pictureOf = ({ giftImageUrl, value }: OverlayGiftEvent): OverlayGiftPicture => ({
  image: safeMediaUrl(giftImageUrl),
  value: Math.max(1, Math.round(value)),
});

export const rowOf = (table: readonly OverlayGiftPicture[], { image, value }: OverlayGiftPicture): number =>
  table.findIndex((row) => row.image === image && row.value === value);

/** Keeps the newest `most` rows that a drop refers to. `moved` maps an old index to the new one, or to -1. */
export function compact(
  table: readonly OverlayGiftPicture[],
  drops: readonly (readonly number[])[],
  most: number,
) {
  const used = new Set(drops.map(([, row]) => row));
  const kept = [...table.keys()].filter((row) => used.has(row)).slice(-most);
  return { table: table.filter((_, row) => kept.includes(row)), moved: (row: number) => kept.indexOf(row) };
}
