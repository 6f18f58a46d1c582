/*
 * Words the distance between two dates in days, weeks, months or years with a capital first
 * letter, and falls back to a plain date when the wording throws.
 */
import type { Locale } from '#launcher/kit/text.ts';
import { daysFrom } from '#launcher/kit/time-labels.ts';

/**
 * The sign is kept, so the past stays negative: -10 / 7 is -1.43, which rounds to [-1, 'week'].
 */
function inUnits(days: number): [number, Intl.RelativeTimeFormatUnit] {
  const distance = Math.abs(days);
  if (distance < 7) return [days, 'day'];
  if (distance < 30) return [Math.round(days / 7), 'week'];
  if (distance < 365) return [Math.round(days / 30), 'month'];
  return [Math.round(days / 365), 'year'];
}

/** "Yesterday", "Last week", "2 months ago" */
export function relativeDay(date: Date, locale: Locale, now = new Date()): string {
  const days = daysFrom(now, date);
  try {
    const words = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(...inUnits(days));
    // Destructuring goes by code points, so a first letter made of two UTF-16 units isn't cut in
    // half.
    const [first = '', ...rest] = words;
    return first.toLocaleUpperCase(locale) + rest.join('');
  } catch {
    return date.toLocaleDateString();
  }
}
