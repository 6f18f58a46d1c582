import { useDeferredValue, useMemo, useState } from 'react';
import { useTGift } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';

export const PRICE_BANDS = ['all', 'one', 'low', 'mid', 'high'] as const;
export type PriceBand = (typeof PRICE_BANDS)[number];

function bandOf({ coinValue }: Gift): PriceBand {
  if (coinValue <= 1) return 'one';
  if (coinValue < 100) return 'low';
  return coinValue < 1000 ? 'mid' : 'high';
}

export const giftsInBand = (gifts: readonly Gift[], band: PriceBand): readonly Gift[] =>
  band === 'all' ? gifts : gifts.filter((gift) => bandOf(gift) === band);

/** What can be picked, cheapest first: the platform's gifts on sale, and the chosen one even if it no longer is. */
export const pickerGifts = (
  gifts: readonly Gift[],
  platform: LivePlatform,
  chosenId: string | null,
): Gift[] =>
  gifts
    .filter((gift) => (gift.platform ?? 'tiktok') === platform && (gift.isActive || gift.id === chosenId))
    .sort((a, b) => a.coinValue - b.coinValue);

/** The offered gifts, and those whose English or translated name has the typed text. The result lags behind typing. */
export function useGiftSearch(gifts: readonly Gift[], platform: LivePlatform, chosenId: string | null) {
  const tGift = useTGift();
  const [text, setText] = useState('');
  const query = useDeferredValue(text.trim().toLowerCase());
  const keys = useMemo(
    () => new Map(gifts.map(({ id, name }) => [id, `${name}\n${tGift(name)}`.toLowerCase()])),
    [gifts, tGift],
  );
  const offered = useMemo(() => pickerGifts(gifts, platform, chosenId), [gifts, platform, chosenId]);
  const found = useMemo(
    () => offered.filter(({ id }) => keys.get(id)?.includes(query)),
    [offered, keys, query],
  );
  return { field: { value: text, onChange: setText }, query, offered, found };
}
