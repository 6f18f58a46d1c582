import { formatNumber } from '../format.ts';
import type { Locale } from '../text.ts';

const MAX_PLACES = 3;

export const decimalsOf = (value: number): number => /\.(\d+)$/.exec(String(value))?.[1]?.length ?? 0;
export const roundTo = (value: number, places: number): number => Number(value.toFixed(places));

/** The decimal places that a field shows: those of its step, or of a finer value from elsewhere. */
export const placesOf = (value: number, step: number): number =>
  Math.max(decimalsOf(step), Math.min(decimalsOf(value), MAX_PLACES));

/** Whose thousands separator counts: "10,000" is English, "10.000" German. */
type Grouping = Locale | 'any';

function withoutGrouping(text: string, grouping: Grouping): string {
  // The text has plain blanks, too.
  const marks =
    grouping === 'any' ? '., ' : formatNumber(grouping, 1_000_000).normalize('NFKC').match(/\D/)?.[0];
  const grouped = new RegExp(`^[-+]?[1-9]\\d{0,2}([${marks}])\\d{3}(\\1\\d{3})*(?!\\d)`);
  return text.replace(grouped, (digits) => digits.replace(/[^\d-]/g, ''));
}

/**
 * What was typed, or null. A decimal comma is as good as a point. Thousands may be separated as `grouping` says: "any"
 * is for whole numbers alone, since it takes "1.500" and "1,500" for 1500.
 */
export function readNumber(text: string, grouping?: Grouping): number | null {
  // An East Asian input method types the digits in full width.
  const typed = text.normalize('NFKC').trim();
  const plain = (grouping ? withoutGrouping(typed, grouping) : typed).replace(',', '.');
  const number = /^[-+]?(\d+\.?\d*|\.\d+)$/.test(plain) ? Number(plain) : Number.NaN;
  return Number.isFinite(number) ? number : null;
}
