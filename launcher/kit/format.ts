import { useMemo } from 'react';
import { regionalTag } from '#shared/locales.ts';
import type { Locale } from './text.ts';
import { getLocale, useLocale } from './text.ts';

export type NumberFormat = (value: number) => string;

/** An `Intl.NumberFormat` is slow to create, and every row of a list needs one. */
function cachedFormats(options?: Intl.NumberFormatOptions) {
  const formats = new Map<Locale, Intl.NumberFormat>();
  return (locale: Locale): Intl.NumberFormat => {
    const format = formats.get(locale) ?? new Intl.NumberFormat(regionalTag(locale), options);
    formats.set(locale, format);
    return format;
  };
}
const fullFormat = cachedFormats();
const compactFormat = cachedFormats({ notation: 'compact', maximumFractionDigits: 1 });
const tenthsFormat = cachedFormats({
  minimumFractionDigits: 1,
  maximumFractionDigits: 1,
  useGrouping: false,
});

export const formatNumber = (locale: Locale, value: number, compactFrom = Number.POSITIVE_INFINITY): string =>
  (value >= compactFrom ? compactFormat : fullFormat)(locale).format(value);

/** "1.5", or "1,5". The caller follows the language with `useT`. */
export const formatTenths = (value: number): string => tenthsFormat(getLocale()).format(value);

/** Numbers as the language writes them; from `compactFrom` on, short ("123.5K"). Stable until the language changes. */
export function useNumberFormat(compactFrom = Number.POSITIVE_INFINITY): NumberFormat {
  const locale = useLocale();
  return useMemo(() => (value) => formatNumber(locale, value, compactFrom), [locale, compactFrom]);
}

/** "A, B, C", or "A、B、C". Without an "and", so that more may follow. The caller follows the language with `useT`. */
export function commaList(words: readonly string[]): string {
  const [, comma] = new Intl.ListFormat(getLocale()).formatToParts(['a', 'b', 'c']);
  return words.join(comma?.value);
}

const DATE_ONLY = /^\d{4}-\d{2}-\d{2}$/;

/** Epoch milliseconds; 0 for no date. A calendar day begins at local midnight, where `Date.parse` takes UTC. */
export function parseDay(text: string | null | undefined): number {
  const date = text?.trim() ?? '';
  return Date.parse(DATE_ONLY.test(date) ? `${date}T00:00` : date) || 0;
}
