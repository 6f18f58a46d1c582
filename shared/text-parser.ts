import type { TextKey } from './text-key.ts';
import { PLACEHOLDER } from './text-key.ts';

export interface ParsedText {
  key: TextKey;
  params: Record<string, string>;
}

function patternOf(text: TextKey): RegExp {
  const literal = text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  return new RegExp(`^${literal.replace(/\\\{(\w+)\\\}/g, '(?<$1>.*?)')}$`, 's');
}

/** How much of a text is its own. */
const ownLength = (text: TextKey): number => text.replace(PLACEHOLDER, '').length;

/** Finds the text that an English line was filled in from, so that it can be translated. */
export function textParser(texts: readonly TextKey[]): (line: string) => ParsedText | null {
  const whole = new Map<string, TextKey>(texts.map((text) => [text, text]));
  let filled: [RegExp, TextKey][] | undefined;
  return (line) => {
    const key = whole.get(line);
    if (key) return { key, params: {} };
    // The most specific first: a short text with a placeholder also fits longer lines.
    filled ??= texts
      .filter((text) => ownLength(text) < text.length)
      .sort((a, b) => ownLength(b) - ownLength(a))
      .map((text) => [patternOf(text), text]);
    for (const [pattern, text] of filled) {
      const match = pattern.exec(line);
      if (match) return { key: text, params: { ...match.groups } };
    }
    return null;
  };
}
