import { reordered } from '#launcher/data/mapping-order.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { BannerItem } from '#shared/banner/banner-overlay.ts';
import type { BannerSources } from '#shared/banner/banner-state.ts';
import { buildBannerOverlayState } from '#shared/banner/banner-state.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';

export interface BannerEditorCard extends BannerItem {
  platform: LivePlatform;
  /** Null for all but a gift that the catalogue knows. */
  coins: number | null;
  anyGift: boolean;
  renamed: boolean;
}

/**
 * All cards in banner order. An unsaved `order` never takes a card out of its platform's block. A card of `served`, the
 * service's own list, is called what the stream calls it, which may speak another language than the window.
 */
export function editorCards(
  sources: BannerSources,
  served: readonly BannerItem[],
  order: readonly string[] = [],
): BannerEditorCard[] {
  const mappings = reordered(sources.mappings, order);
  const mappingsById = new Map(mappings.map((mapping) => [mapping.id, mapping]));
  const streamLabels = new Map(served.map(({ id, defaultEventLabel }) => [id, defaultEventLabel]));
  return buildBannerOverlayState({ ...sources, mappings }).items.map((item) => {
    const mapping = mappingsById.get(item.id);
    const ownName = sources.settings?.mappingOverrides[item.id]?.textOverride?.trim();
    const defaultEventLabel = streamLabels.get(item.id) ?? item.defaultEventLabel;
    return {
      ...item,
      defaultEventLabel,
      eventLabel: ownName || defaultEventLabel,
      platform: mapping?.platform ?? 'tiktok',
      coins: item.giftCoins ?? null,
      anyGift: item.trigger === 'gift' && !mapping?.giftId,
      renamed: Boolean(ownName),
    };
  });
}

/** What sets a card off. */
export function triggerTitle(card: BannerEditorCard, t: Translate): string {
  if (card.trigger === 'follower') return t('New follower');
  if (card.trigger === 'like') return t('Every {count} likes', { count: card.likesRequired ?? 0 });
  return card.anyGift ? t('Any gift') : card.triggerLabel;
}
