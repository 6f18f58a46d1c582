import type { Locale } from '#launcher/kit/text.ts';

const DAY_MS = 86_400_000;
const midnight = (date: Date): number => new Date(date).setHours(0, 0, 0, 0);

function inUnits(days: number): [number, Intl.RelativeTimeFormatUnit] {
  const distance = Math.abs(days);
  if (distance < 7) return [days, 'day'];
  if (distance < 30) return [Math.round(days / 7), 'week'];
  if (distance < 365) return [Math.round(days / 30), 'month'];
  return [Math.round(days / 365), 'year'];
}

/** "Yesterday", "Last week", "2 months ago" */
export function relativeDay(date: Date, locale: Locale, now = new Date()): string {
  // A day may have 23 or 25 hours.
  const days = Math.round((midnight(date) - midnight(now)) / DAY_MS);
  try {
    const words = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(...inUnits(days));
    const [first = '', ...rest] = words;
    return first.toLocaleUpperCase(locale) + rest.join('');
  } catch {
    return date.toLocaleDateString();
  }
}
