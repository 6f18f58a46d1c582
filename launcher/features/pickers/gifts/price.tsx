/*
 * Shows a gift's price in the unit of its platform: a diamond mark and Jewels for YouTube, a coin
 * mark and coins for other platforms.
 */
import { formatNumber } from '#launcher/kit/format.ts';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { CoinGlyph } from '#launcher/kit/icons/game-icons.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { getLocale, tCount } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';

/** The currency mark before a price. */
export const Unit = ({ platform }: { platform: LivePlatform }) =>
  platform === 'youtube' ? <Glyph drawing={shapes.diamond} size={14} color="var(--info)" /> : <CoinGlyph />;

/** "1 coin", "1,000 Jewels". The caller follows the language with `useT`. */
export function priceText(value: number, platform: LivePlatform): string {
  const count = formatNumber(getLocale(), value);
  // The raw `value` goes in beside `count` because the plural is chosen from the number, while the
  // text shows the grouped string.
  return platform === 'youtube'
    ? tCount(value, '{count} Jewel', '{count} Jewels', { count })
    : tCount(value, '{count} coin', '{count} coins', { count });
}
