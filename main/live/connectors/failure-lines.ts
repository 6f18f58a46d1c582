import type { TextKey } from '#shared/text-key.ts';

/**
 * An error that carries its message for the streamer. Its own text may hold a channel's name, so the rules must not
 * search it for words.
 */
export class ConnectFailure extends Error {
  constructor(
    message: string,
    readonly line: TextKey,
  ) {
    super(message);
  }
}

type Rule = [fits: (text: string) => boolean, line: TextKey];
/** Tried in this order, on texts in lower case. */
export type FailureRules = readonly Rule[];

export const contains =
  (...words: string[]) =>
  (text: string) =>
    words.some((word) => text.includes(word));

/** Maps the text of a foreign error to a message for the streamer; one that no rule matches stays as it is. */
export function lineOf(text: string, rules: FailureRules, fallback: TextKey): string {
  const lowerCase = text.toLowerCase();
  return rules.find(([fits]) => fits(lowerCase))?.[1] ?? (text || fallback);
}
