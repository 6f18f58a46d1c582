/** A run of text: plain, or marked in one way, with runs inside. */
export type Inline =
  | string
  | { kind: 'strong' | 'em' | 'del'; runs: readonly Inline[] }
  | { kind: 'code'; text: string }
  | { kind: 'link'; url: string; runs: readonly Inline[] }
  | { kind: 'break' };

/** A link from outside leads to the web or writes a mail, and does nothing else. */
const isSafeLink = (url: string): boolean => /^(https?:\/\/|mailto:)/i.test(url);

// The order is the order of precedence. Every pattern starts with what no other one starts with, or wins by order.
const MARKS: [RegExp, (match: RegExpExecArray) => Inline][] = [
  [/\\([\\`*_{}[\]()#+\-.!|~<>])/, ([, char = '']) => char],
  [/(`+)([^`]|[^`][\s\S]*?[^`])\1(?!`)/, ([, , text = '']) => ({ kind: 'code', text: text.trim() })],
  [/!\[([^\]]*)\]\([^)\s]*(?:\s+"[^"]*")?\)/, ([, description = '']) => description],
  [
    /\[((?:[^[\]]|\[[^\]]*\])+)\]\(\s*<?([^)\s>]+)>?(?:\s+"[^"]*")?\s*\)/,
    ([whole, text = '', url = '']) =>
      isSafeLink(url) ? { kind: 'link', url, runs: parseInline(text) } : text || whole,
  ],
  [/<(https?:\/\/[^\s>]+)>/i, ([, url = '']) => ({ kind: 'link', url, runs: [url] })],
  // Raw HTML is left out.
  [/<!--[\s\S]*?-->|<\/?[a-z][^<>]*>/i, () => ''],
  [/\bhttps?:\/\/[^\s<]*[^\s<?!.,:*_~'")\]]/i, ([url]) => ({ kind: 'link', url, runs: [url] })],
  [/(\*\*|__)(?=\S)([\s\S]*?\S)\1/, ([, , text = '']) => ({ kind: 'strong', runs: parseInline(text) })],
  [/~~(?=\S)([\s\S]*?\S)~~/, ([, text = '']) => ({ kind: 'del', runs: parseInline(text) })],
  [/\*(?=\S)([^*]*?[^*\s])\*/, ([, text = '']) => ({ kind: 'em', runs: parseInline(text) })],
  [
    /(?<![\p{L}\p{N}_])_(?=\S)([^_]*?[^_\s])_(?![\p{L}\p{N}_])/u,
    ([, text = '']) => ({ kind: 'em', runs: parseInline(text) }),
  ],
  [/(?: {2,}|\\)\n/, () => ({ kind: 'break' })],
];

/** The first mark of a text splits it; what stands before and after is read in the same way. */
export function parseInline(text: string): Inline[] {
  let first: { match: RegExpExecArray; read: (match: RegExpExecArray) => Inline } | null = null;
  for (const [pattern, read] of MARKS) {
    const match = pattern.exec(text);
    if (match && (!first || match.index < first.match.index)) first = { match, read };
  }
  if (!first) return text ? [text] : [];
  const { match, read } = first;
  const before = text.slice(0, match.index);
  return [
    ...(before ? [before] : []),
    read(match),
    ...parseInline(text.slice(match.index + match[0].length)),
  ];
}
