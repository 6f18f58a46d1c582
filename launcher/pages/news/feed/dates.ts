import { DAY_MS } from '#shared/clock.ts';

export const startOfDay = (time: number): number => new Date(time).setHours(0, 0, 0, 0);

export interface Dates {
  /** "Mar 3"; empty without a date. */
  day(time: number): string;
  /** "March", for a month's key. */
  month(key: string): string;
  /** "last week"; empty without a date. */
  ago(time: number): string;
}

const STEPS = [
  { belowDays: 7, unit: 'day', days: 1 },
  { belowDays: 30, unit: 'week', days: 7 },
  { belowDays: 365, unit: 'month', days: 30.44 },
] as const;
const YEARS = { unit: 'year', days: 365.25 } as const;

/** Date labels as seen from `now`. The formats are slow to create, so all rows share them. */
export function createDates(locale: string, now: number): Dates {
  function namingOtherYears(options: Intl.DateTimeFormatOptions) {
    const short = new Intl.DateTimeFormat(locale, options);
    const long = new Intl.DateTimeFormat(locale, { ...options, year: 'numeric' });
    const thisYear = new Date(now).getFullYear();
    return (date: Date) => (date.getFullYear() === thisYear ? short : long).format(date);
  }
  const fmtDay = namingOtherYears({ month: 'short', day: 'numeric' });
  const fmtMonth = namingOtherYears({ month: 'long' });
  const relative = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' });

  return {
    day: (time) => (time ? fmtDay(new Date(time)) : ''),
    month(key) {
      const [year = 0, month = 1] = key.split('-').map(Number);
      return fmtMonth(new Date(year, month - 1));
    },
    ago(time) {
      if (!time) return '';
      const distance = Math.round((startOfDay(time) - startOfDay(now)) / DAY_MS);
      const { unit, days } = STEPS.find(({ belowDays }) => Math.abs(distance) < belowDays) ?? YEARS;
      return relative.format(Math.round(distance / days), unit);
    },
  };
}
