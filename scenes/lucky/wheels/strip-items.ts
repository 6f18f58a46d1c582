import type { LuckyPlayItem, LuckyPlayMessage } from '#shared/lucky/play-message.ts';

/** The item at each place of a strip. An id that names none leaves its place empty. */
export const stripItems = (
  { items }: LuckyPlayMessage,
  ids: readonly string[],
): { place: number; item: LuckyPlayItem }[] =>
  ids.flatMap((id, place) => {
    const item = items.find((one) => one.id === id);
    return item ? [{ place, item }] : [];
  });
