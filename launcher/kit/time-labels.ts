import { DAY_MS } from '#shared/clock.ts';
import type { Locale } from './text.ts';
import { t } from './text.ts';

const inLocale = (locale: Locale, options: Intl.DateTimeFormatOptions, date: Date): string => {
  try {
    return new Intl.DateTimeFormat(locale, options).format(date);
  } catch {
    return date.toLocaleString();
  }
};

/** "2:05 PM" */
export const clockTime = (date: Date, locale: Locale): string =>
  inLocale(locale, { hour: 'numeric', minute: '2-digit' }, date);

/** "Today at 2:05 PM", or the date and the time of another day. */
export const whenLabel = (date: Date, locale: Locale, now = new Date()): string =>
  date.toDateString() === now.toDateString()
    ? t('Today at {time}', { time: clockTime(date, locale) })
    : inLocale(locale, { dateStyle: 'medium', timeStyle: 'short' }, date);

const midnight = (date: Date): number => new Date(date).setHours(0, 0, 0, 0);

/** Calendar days, of which one may have 23 or 25 hours; negative for a date in the past. */
export const daysFrom = (now: Date, date: Date): number =>
  Math.round((midnight(date) - midnight(now)) / DAY_MS);
