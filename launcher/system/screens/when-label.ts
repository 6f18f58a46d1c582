import type { Locale } from '../../kit/text.ts';
import { t } from '../../kit/text.ts';

/** "Today at 2:05 PM", or the date and the time of another day. */
export function whenLabel(date: Date, locale: Locale, now = new Date()): string {
  if (date.toDateString() !== now.toDateString())
    return new Intl.DateTimeFormat(locale, { dateStyle: 'medium', timeStyle: 'short' }).format(date);
  const time = new Intl.DateTimeFormat(locale, { hour: 'numeric', minute: '2-digit' }).format(date);
  return t('Today at {time}', { time });
}
