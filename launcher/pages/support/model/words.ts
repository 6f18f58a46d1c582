/*
 * Turns ISO times and byte counts into the labels of the help pages. dateWords fixes the locale,
 * the translator and "now" once for the functions it returns, and useDateWords calls it anew at
 * each render, so "Today" is judged by the time of that render.
 */
import { formatTenths } from '#launcher/kit/format.ts';
import type { Locale, Translate } from '#launcher/kit/text.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { clockTime, daysFrom } from '#launcher/kit/time-labels.ts';
import { time } from './tickets.ts';

/** Dates as the help page writes them, with the year only when it isn't this one. */
export function dateWords(locale: Locale, t: Translate, now = new Date()) {
  const dateOf = (iso: string) => new Date(time(iso));
  const daysAgo = (iso: string) => -daysFrom(now, dateOf(iso));
  const clock = (iso: string) => clockTime(dateOf(iso), locale);

  function day(iso: string, weekday?: 'short' | 'long'): string {
    const date = dateOf(iso);
    const year = date.getFullYear() === now.getFullYear() ? undefined : 'numeric';
    return date.toLocaleDateString(locale, { weekday, month: 'short', day: 'numeric', year });
  }
  // Gives false from two days back, on which the callers' || moves on to the full date. A time
  // ahead of now counts as today.
  const recent = (iso: string, today: string) =>
    daysAgo(iso) <= 0 ? today : daysAgo(iso) === 1 && t('Yesterday');

  return {
    clock,
    dayMonth: (iso: string) => day(iso),
    openedOn: (iso: string) => day(iso, 'short'),
    rowTime: (iso: string) => recent(iso, clock(iso)) || day(iso),
    dayLabel: (iso: string) => recent(iso, t('Today')) || day(iso, 'long'),
  };
}

export const useDateWords = () => dateWords(useLocale(), useT());

export function formatFileSize(bytes: number, t: Translate): string {
  // 1536 bytes become 1.5 KB. MB is the largest unit, so a gigabyte is counted as 1024 of them.
  if (bytes < 1024) return t('{size} B', { size: bytes });
  if (bytes < 1024 ** 2) return t('{size} KB', { size: formatTenths(bytes / 1024) });
  return t('{size} MB', { size: formatTenths(bytes / 1024 ** 2) });
}
