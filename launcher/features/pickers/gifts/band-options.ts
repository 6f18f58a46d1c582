/*
 * Turns the price bands into labelled choices with counts for the gift pickers. The counts use
 * giftsInBand, the same test that narrows the grid. The labels repeat the limits of bandOf, so the
 * two must change together.
 */
import { useMemo } from 'react';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { useT } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { giftsInBand, PRICE_BANDS } from './gift-search.ts';
import { priceText } from './price.tsx';

/** The price bands as choices, each with its number of `gifts`. */
export function useBandOptions(gifts: readonly Gift[], platform: LivePlatform) {
  const t = useT();
  const format = useNumberFormat();
  return useMemo(() => {
    // The band "one" also takes in gifts worth 0 coins.
    const labels = {
      all: t('All'),
      one: priceText(1, platform),
      low: `${format(2)}–${format(99)}`,
      mid: `${format(100)}–${format(999)}`,
      high: `${format(1000)}+`,
    };
    return PRICE_BANDS.map((band) => ({
      value: band,
      label: labels[band],
      count: giftsInBand(gifts, band).length,
    }));
  }, [gifts, platform, t, format]);
}
