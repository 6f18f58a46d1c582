import type { Locale } from '#launcher/kit/text.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

/** What kind of change it is. */
export const BADGE: Readonly<Record<string, TextKey>> = {
  feature: textKey('New'),
  improvement: textKey('Improved'),
  fix: textKey('Fixed'),
};

const DAY = /^(\d{4})-(\d{2})-(\d{2})/;

/** A day stays that day in every time zone. */
export function releaseDate(text: string): Date | null {
  const [, year, month, day] = DAY.exec(text) ?? [];
  const date = year ? new Date(Number(year), Number(month) - 1, Number(day)) : new Date(text);
  return Number.isNaN(date.getTime()) ? null : date;
}

/** "Sat, Dec 26", or the text as it came. */
export function releaseDay(text: string, locale: Locale): string {
  const date = releaseDate(text);
  if (!date) return text;
  return new Intl.DateTimeFormat(locale, { weekday: 'short', month: 'short', day: 'numeric' }).format(date);
}

/** The words of a markdown text, without its signs and headings. */
export const notesPreview = (markdown: string): string =>
  markdown
    .split(/\r?\n/)
    .filter((line) => !/^\s*#{1,6}\s/.test(line) && !/^\s*([-*_])\1{2,}\s*$/.test(line))
    .map((line) =>
      line
        .replace(/^\s*([-*+]|\d+\.)\s+/, '')
        .replace(/\*\*|__|`/g, '')
        .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
        .trim(),
    )
    .filter(Boolean)
    .join(' ');
