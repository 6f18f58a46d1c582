import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';

/** How many times each card's event has happened. */
export type FiredCards = Readonly<Record<string, number>>;

/** Two names for one effect take turns, so that it plays anew each time. */
export function fxClass(
  { triggerEffect }: Pick<BannerStyleV2, 'triggerEffect'>,
  fired: FiredCards | undefined,
  cardId: string,
): string | undefined {
  const times = fired && Object.hasOwn(fired, cardId) ? (fired[cardId] ?? 0) : 0;
  if (!times || triggerEffect === 'none') return undefined;
  return `bv2-obs-fx-${triggerEffect}-${times % 2 ? 'a' : 'b'}`;
}

/** How large a count may be written into the heart, in units of the heart's own drawing. */
export function heartTextSize({ length }: string): number {
  if (length <= 2) return 38;
  return length === 3 ? 31 : 25;
}
