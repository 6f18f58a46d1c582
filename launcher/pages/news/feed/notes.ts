/**
 * Reads Markdown line by line with regular expressions, for two uses: flattening it to plain text
 * and splitting it for paging. Both plain forms go through wordsOf, which takes off the markers at
 * the start of a line before stripInline handles those within it. The patterns have no `g` flag,
 * so `test` keeps no position between calls and they can be shared.
 */
const HEADING = /^ {0,3}#{1,6}\s+/;
const BOLD_LINE = /^\s*(\*\*|__)[^*_]+(\*\*|__)\s*(:\s*)?$/;
const LIST_ITEM = /^\s*([-*+]|\d+[.)])\s+/;
const RULE = /^\s*([-*_])\1{2,}\s*$/;
const QUOTE = /^\s*> ?/;
const LONGEST_INTRO = 420;

/** Stands between the lines of a summary. */
export const SEPARATOR = ' · ';

const linesOf = (markdown: string) => markdown.split(/\r?\n/);

/**
 * Images go before links, or the link pattern would turn "![a](b)" into "!a". The lookarounds keep
 * the underscores of a word such as snake_case_name.
 */
const stripInline = (text: string): string =>
  text
    .replace(/!\[[^\]]*\]\([^)]*\)/g, '')
    .replace(/\[([^\]]+)\]\([^)]*\)/g, '$1')
    .replace(/(\*\*|__)(.+?)\1/g, '$2')
    .replace(/(?<![*\w])[*_]([^*_]+)[*_](?![*\w])/g, '$1')
    .replace(/`([^`]*)`/g, '$1')
    .trim();

const wordsOf = (lines: string[]): string[] =>
  lines
    .map((line) => stripInline(line.replace(HEADING, '').replace(LIST_ITEM, '').replace(QUOTE, '')))
    .filter(Boolean);

/** A one-line summary, without headings and rules. */
export const markdownToPlain = (markdown: string): string =>
  wordsOf(
    linesOf(markdown).filter((line) => ![HEADING, BOLD_LINE, RULE].some((kind) => kind.test(line))),
  ).join(SEPARATOR);

/** All the words, for the search. */
export const markdownToText = (markdown: string): string => wordsOf(linesOf(markdown)).join(' ');

export interface SplitNotes {
  heading: string | null;
  intro: string;
  rest: string;
}

/** The opening heading and a short intro stay in place while the rest is paged. */
export function splitNotes(markdown: string): SplitNotes {
  // Leading blank lines go first, so that a heading below them still counts as the opening line.
  const all = linesOf(markdown.replace(/^\s*\n/, ''));
  const [first = ''] = all;
  const heading = HEADING.test(first)
    ? stripInline(first.replace(HEADING, '').replace(/\s#+\s*$/, ''))
    : null;
  const lines = heading === null ? all : all.slice(1);
  const found = lines.findIndex((line) => [HEADING, BOLD_LINE, LIST_ITEM].some((kind) => kind.test(line)));
  const restAt = found < 0 ? lines.length : found;
  const intro = lines.slice(0, restAt).join('\n').trim();
  const rest = lines.slice(restAt).join('\n').trim();
  // An intro over 420 characters, or one with nothing after it, is paged with the rest.
  if (rest && intro.length <= LONGEST_INTRO) return { heading, intro, rest };
  return { heading, intro: '', rest: [intro, rest].filter(Boolean).join('\n\n') };
}
