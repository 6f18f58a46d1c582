import { PLACEHOLDER } from '../text-key.ts';
import type { LikeGoalState } from './goal.ts';
import { likeGoalLeft, likeGoalPercent } from './goal-ladder.ts';

export type TemplatePart = { kind: 'text'; text: string } | { kind: 'token'; token: string };

const formats = new Map<string, Intl.NumberFormat>();

function makeFormat(locale: string): Intl.NumberFormat {
  try {
    return new Intl.NumberFormat(locale || undefined);
  } catch {
    return new Intl.NumberFormat();
  }
}

export function formatLikeCount(value: number, locale = ''): string {
  const format = formats.get(locale) ?? makeFormat(locale);
  formats.set(locale, format);
  return format.format(Math.max(0, Math.round(value)));
}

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
    percent: `${likeGoalPercent(state)}%`,
  });
}

export const splitLikeGoalTemplate = (template: string): TemplatePart[] =>
  template.split(PLACEHOLDER).flatMap((piece, index): TemplatePart[] => {
    if (index % 2 === 0) return piece ? [{ kind: 'text', text: piece }] : [];
    const token = piece.toLowerCase();
    return [{ kind: 'token', token: token === 'target' ? 'goal' : token }];
  });
