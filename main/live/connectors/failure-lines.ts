import type { TextKey } from '#shared/text-key.ts';

/**
 * A failure that knows its line for the streamer. Its own text may hold a channel's name, and must not be searched
 * for words.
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
/** Looked at in this order, over texts in lower case. */
export type FailureRules = readonly Rule[];

export const contains =
  (...words: string[]) =>
  (text: string) =>
    words.some((word) => text.includes(word));

/** Puts somebody else's failure into the streamer's words; what no rule knows stays as it is. */
export function lineOf(text: string, rules: FailureRules, fallback: TextKey): string {
  const lowerCase = text.toLowerCase();
  return rules.find(([fits]) => fits(lowerCase))?.[1] ?? (text || fallback);
}
