import type { Translate } from '../text-key.ts';
import { luckyPickWeight, totalPickWeight } from './pick.ts';

export function luckyOddsFraction(weight: number, totalWeight: number): number {
  const total = luckyPickWeight(totalWeight);
  return total > 0 ? luckyPickWeight(weight) / total : 0;
}

/** Rounding never makes a possible entry look impossible, or certain. */
export function formatLuckyOdds(fraction: number): string {
  if (!Number.isFinite(fraction) || fraction <= 0) return '0%';
  if (fraction >= 1) return '100%';
  const percent = Math.round(fraction * 100);
  if (percent < 1) return '<1%';
  return percent > 99 ? '>99%' : `${percent}%`;
}

/** Each item's odds among all of them, by its id. */
export function luckyOddsLabels(items: readonly { id: string; weight: number }[]): Map<string, string> {
  const total = totalPickWeight(items);
  return new Map(items.map(({ id, weight }) => [id, formatLuckyOdds(luckyOddsFraction(weight, total))]));
}

/** "17%" as the language writes it. */
export const localOdds = (label: string, t: Translate): string =>
  t('{value}%', { value: label.replace('%', '') });
