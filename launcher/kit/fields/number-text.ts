import { formatNumber } from '../format.ts';
import type { Locale } from '../text.ts';

const MAX_PLACES = 3;

export const decimalsOf = (value: number): number => /\.(\d+)$/.exec(String(value))?.[1]?.length ?? 0;
export const roundTo = (value: number, places: number): number => Number(value.toFixed(places));

/** The decimal places that a field shows: those of its step, or of a finer value from elsewhere. */
export const placesOf = (value: number, step: number): number =>
  Math.max(decimalsOf(step), Math.min(decimalsOf(value), MAX_PLACES));

/** "10,000" in English and "10.000" in German, as hints write them. */
function withoutGrouping(text: string, locale: Locale): string {
  const mark = formatNumber(locale, 1_000_000).match(/\D/)?.[0] ?? '';
  const separator = /\s/.test(mark) ? '\\s' : `[${mark}]`;
  const grouped = new RegExp(`^[-+]?[1-9]\\d{0,2}(${separator}\\d{3})+(?!\\d)`);
  return text.replace(grouped, (digits) => digits.replace(/[^\d-]/g, ''));
}

/**
 * What was typed, or null. A decimal comma is as good as a point; whole numbers may have the thousands separator of
 * `locale`.
 */
export function readNumber(text: string, locale?: Locale): number | null {
  // An East Asian input method types the digits in full width.
  const typed = text.normalize('NFKC').trim();
  const plain = (locale ? withoutGrouping(typed, locale) : typed).replace(',', '.');
  const number = /^[-+]?(\d+\.?\d*|\.\d+)$/.test(plain) ? Number(plain) : Number.NaN;
  return Number.isFinite(number) ? number : null;
}
