import type { TriggerMapping } from '../rules/trigger-mapping.ts';
import type { BannerGameSettings } from './banner-overlay.ts';

const BANNER_PLATFORM_ORDER: readonly string[] = ['tiktok', 'youtube', 'twitch', 'kick'];

/** What a list lacks comes after all that it has. */
function rankIn(list: readonly string[], entry: string): number {
  const index = list.indexOf(entry);
  return index < 0 ? list.length : index;
}

const platformRank = (platform: string | null | undefined): number =>
  rankIn(BANNER_PLATFORM_ORDER, platform ?? 'tiktok');

/** Each platform's items stay together, in their order. */
export const sortPlatformMajor = <T>(
  items: readonly T[],
  platformOf: (item: T) => string | null | undefined,
): T[] => items.toSorted((a, b) => platformRank(platformOf(a)) - platformRank(platformOf(b)));

export const sortByIds = <T extends { id: string }>(items: readonly T[], ids: readonly string[]): T[] =>
  items.toSorted((a, b) => rankIn(ids, a.id) - rankIn(ids, b.id));

/** The stored order of the classic look; new cards come last. */
export const applyOrder = <T extends { id: string }>(
  cards: readonly T[],
  settings: BannerGameSettings | null,
): T[] => sortByIds(cards, settings?.mappingOrder ?? []);

/** Cards trade the places that cards hold; gift events without a card stay where they are. */
function projectBannerOrderOntoGiftEvents(ids: readonly string[], cardOrder: readonly string[]): string[] {
  const placed = new Set(cardOrder.filter((id) => ids.includes(id)));
  const waiting = [...placed];
  return ids.map((id) => (placed.has(id) && waiting.shift()) || id);
}

/** A new order of the cards, as each platform's new order of gift events. */
export function projectBannerOrderOntoPlatforms(
  mappings: readonly Pick<TriggerMapping, 'id' | 'platform'>[],
  cardOrder: readonly string[],
) {
  const platforms = new Set(mappings.map(({ platform }) => platform ?? 'tiktok'));
  return sortPlatformMajor([...platforms], (platform) => platform).map((platform) => {
    const ids = mappings.filter((mapping) => (mapping.platform ?? 'tiktok') === platform).map(({ id }) => id);
    const orderedIds = projectBannerOrderOntoGiftEvents(ids, cardOrder);
    return { platform, orderedIds, changed: orderedIds.some((id, index) => id !== ids[index]) };
  });
}
