import { regionalTag } from '../locales.ts';
import { PLACEHOLDER } from '../text-key.ts';
import type { LikeGoalState } from './goal.ts';
import { likeGoalLeft, likeGoalPercent } from './goal-ladder.ts';

export type TemplatePart = { kind: 'text'; text: string } | { kind: 'token'; token: string };

function makeFormat(locale: string, options?: Intl.NumberFormatOptions): Intl.NumberFormat {
  try {
    return new Intl.NumberFormat(regionalTag(locale) || undefined, options);
  } catch {
    return new Intl.NumberFormat(undefined, options);
  }
}

function cachedFormats(options?: Intl.NumberFormatOptions) {
  const formats = new Map<string, Intl.NumberFormat>();
  return (locale: string): Intl.NumberFormat => {
    const format = formats.get(locale) ?? makeFormat(locale, options);
    formats.set(locale, format);
    return format;
  };
}
const countFormat = cachedFormats();
const percentFormat = cachedFormats({ style: 'percent' });

export const formatLikeCount = (value: number, locale = ''): string =>
  countFormat(locale).format(Math.max(0, Math.round(value)));

/** "40%", or "40 %". */
export const formatPercent = (percent: number, locale = ''): string =>
  percentFormat(locale).format(percent / 100);

/** Tokens match in any letter case; unknown ones stay as written. */
const fillTokens = (template: string, words: Record<string, string>): string =>
  template.replace(PLACEHOLDER, (whole, name: string) =>
    Object.hasOwn(words, name.toLowerCase()) ? String(words[name.toLowerCase()]) : whole,
  );

export function renderLikeGoalWords(template: string, state: LikeGoalState, locale?: string): string {
  const goal = formatLikeCount(state.goal, locale);
  return fillTokens(template, {
    current: formatLikeCount(state.current, locale),
    goal,
    target: goal,
    label: state.label,
    left: formatLikeCount(likeGoalLeft(state), locale),
    percent: formatPercent(likeGoalPercent(state), locale),
  });
}

export const splitLikeGoalTemplate = (template: string): TemplatePart[] =>
  template.split(PLACEHOLDER).flatMap((piece, index): TemplatePart[] => {
    if (index % 2 === 0) return piece ? [{ kind: 'text', text: piece }] : [];
    const token = piece.toLowerCase();
    return [{ kind: 'token', token: token === 'target' ? 'goal' : token }];
  });
