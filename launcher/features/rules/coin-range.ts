/*
 * Tests whether a value falls within a range of coins and puts that range into words. The short
 * form is built first and then set into a sentence whose unit depends on the platform.
 */
import { formatNumber } from '#launcher/kit/format.ts';
import { getLocale, t } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';

/** Without a `max`, it is open at the top. */
export interface CoinRange {
  min: number;
  max: number | null;
}

/**
 * Both ends belong to the range: 100–499 takes 100 and 499 but not 500. The test against null
 * keeps a `max` of 0 a real limit.
 */
export const inCoinRange = (value: number, { min, max }: CoinRange): boolean =>
  value >= min && (max === null || value <= max);

/** "100–499", "5,000+". */
export function coinRangeShort({ min, max }: CoinRange): string {
  const low = formatNumber(getLocale(), min);
  return max === null ? `${low}+` : `${low}–${formatNumber(getLocale(), max)}`;
}

/** The caller follows the language with `useT`. */
export const coinRangeName = (range: CoinRange, platform: LivePlatform): string =>
  platform === 'youtube'
    ? t('Any gift worth {range} Jewels', { range: coinRangeShort(range) })
    : t('Any gift worth {range} coins', { range: coinRangeShort(range) });
