/*
 * Turns lines of Markdown into a tree of blocks. `parseBlocks` offers the front of its lines to
 * one reader after another. A reader either returns null and leaves the lines as they are, or
 * takes those of its block out of the shared array and returns the block. Quotes and list items
 * strip their own prefix and go through `parseBlocks` again, which is how blocks nest; text ends
 * up in `parseInline`.
 */
import type { Inline } from './inline.ts';
import { parseInline } from './inline.ts';

export interface ListItem {
  /** Absent where the item is no task. */
  done?: boolean;
  blocks: readonly Block[];
}

export type Block =
  | { kind: 'heading'; level: number; runs: readonly Inline[] }
  | { kind: 'paragraph'; runs: readonly Inline[] }
  | { kind: 'quote'; blocks: readonly Block[] }
  | { kind: 'list'; start: number | null; items: readonly ListItem[] }
  | { kind: 'code'; text: string }
  | { kind: 'table'; head: readonly Inline[][]; rows: readonly Inline[][][] }
  | { kind: 'rule' };

/**
 * `### Sea ##` gives level 3 and the text `Sea`. `#Sea` is no heading, since a space or the line's
 * end must follow the marks.
 */
const HEADING = /^ {0,3}(#{1,6})(?:\s+(.*?))?(?:\s+#+)?\s*$/;
const RULE = /^ {0,3}([-*_])(?:\s*\1){2,}\s*$/;
const FENCE = /^ {0,3}(`{3,}|~{3,})/;
const QUOTE = /^ {0,3}> ?/;
const ITEM = /^( {0,3})([-*+]|\d{1,9}[.)])( +|$)(.*)$/;
const TASK = /^\[([ xX])\]\s+/;
const TABLE_RULE = /^\s*\|?\s*:?-+:?\s*(\|\s*:?-+:?\s*)*\|?\s*$/;

const isBlank = (line: string | undefined): boolean => !line?.trim();
const startsBlock = (line: string): boolean =>
  [HEADING, RULE, FENCE, QUOTE, ITEM].some((pattern) => pattern.test(line));

/**
 * Splits only at pipes without a backslash before them; `parseInline` then turns the escaped ones
 * into plain pipes.
 */
const cells = (row: string): Inline[][] =>
  row
    .trim()
    .replace(/^\||\|$/g, '')
    .split(/(?<!\\)\|/)
    .map((cell) => parseInline(cell.trim()));

/** Takes the lines of one block from the front of the list. */
type Reader = (lines: string[]) => Block | null;

const readHeading: Reader = (lines) => {
  const match = HEADING.exec(lines[0] ?? '');
  if (!match?.[1]) return null;
  lines.shift();
  return { kind: 'heading', level: match[1].length, runs: parseInline(match[2] ?? '') };
};

const readRule: Reader = (lines) => {
  if (!RULE.test(lines[0] ?? '')) return null;
  lines.shift();
  return { kind: 'rule' };
};

const readFence: Reader = (lines) => {
  const fence = FENCE.exec(lines[0] ?? '')?.[1];
  if (!fence) return null;
  // Four backticks aren't closed by a line of three, so a longer fence can hold a shorter one.
  // Without a closing line, all the rest is code.
  const end = lines.findIndex((line, index) => index > 0 && line.trim().startsWith(fence));
  const taken = lines.splice(0, end < 0 ? lines.length : end + 1);
  return { kind: 'code', text: taken.slice(1, end < 0 ? undefined : -1).join('\n') };
};

const readQuote: Reader = (lines) => {
  if (!QUOTE.test(lines[0] ?? '')) return null;
  // Lines without a `>` still belong to the quote until a blank one comes. A bare `>` isn't blank
  // and keeps it going.
  const end = lines.findIndex(isBlank);
  const taken = lines.splice(0, end < 0 ? lines.length : end);
  return { kind: 'quote', blocks: parseBlocks(taken.map((line) => line.replace(QUOTE, ''))) };
};

const readTable: Reader = (lines) => {
  const [head = '', rule = ''] = lines;
  if (!head.includes('|') || !rule.includes('-') || !TABLE_RULE.test(rule)) return null;
  const end = lines.findIndex((line, index) => index > 1 && !line.includes('|'));
  const [, , ...rows] = lines.splice(0, end < 0 ? lines.length : end);
  return { kind: 'table', head: cells(head), rows: rows.map(cells) };
};

function readItem(lines: string[]): ListItem {
  const [, indent = '', marker = '', gap = '', text = ''] = ITEM.exec(lines.shift() ?? '') ?? [];
  // For `10. a` this is 0 + 3 + 1 = 4: the most spaces that are stripped from each line below.
  const width = indent.length + marker.length + Math.min(gap.length || 1, 4);
  const task = TASK.exec(text);
  const content = [task ? text.slice(task[0].length) : text];
  // Whatever stands under the item's text belongs to it; so does a line that just goes on.
  while (lines.length) {
    const [line = '', next = ''] = lines;
    // Two spaces are enough, even where the item's text begins further in.
    const isInside = line.search(/\S/) >= Math.min(width, 2);
    const goesOn = !isBlank(content.at(-1)) && !isBlank(line) && !startsBlock(line);
    const isGap = isBlank(line) && next.search(/\S/) >= Math.min(width, 2);
    if (!isInside && !goesOn && !isGap) break;
    content.push((lines.shift() ?? '').replace(new RegExp(`^ {0,${width}}`), ''));
  }
  return { ...(task && { done: task[1] !== ' ' }), blocks: parseBlocks(content) };
}

const readList: Reader = (lines) => {
  const marker = ITEM.exec(lines[0] ?? '')?.[2];
  if (!marker) return null;
  const isOrdered = /\d/.test(marker);
  const items: ListItem[] = [];
  for (;;) {
    // Looks past one blank line, which is removed only once an item of the same kind is known to
    // follow.
    const next = ITEM.exec(lines[isBlank(lines[0]) ? 1 : 0] ?? '')?.[2];
    if (!next || /\d/.test(next) !== isOrdered) break;
    if (isBlank(lines[0])) lines.shift();
    items.push(readItem(lines));
  }
  return { kind: 'list', start: isOrdered ? Number.parseInt(marker, 10) : null, items };
};

const readParagraph: Reader = (lines) => {
  // The first line is taken whatever it holds, so `parseBlocks` gets on with every pass. Spaces at
  // line ends stay until `parseInline`, where two of them make a break.
  const end = lines.findIndex((line, index) => index > 0 && (isBlank(line) || startsBlock(line)));
  const text = lines
    .splice(0, end < 0 ? lines.length : end)
    .map((line) => line.trimStart())
    .join('\n');
  return { kind: 'paragraph', runs: parseInline(text.trimEnd()) };
};

// A rule of stars also looks like the item of a list.
const READERS = [readHeading, readRule, readFence, readQuote, readTable, readList, readParagraph];

export function parseBlocks(given: readonly string[]): Block[] {
  const lines = [...given];
  const blocks: Block[] = [];
  while (lines.length) {
    if (isBlank(lines[0])) {
      lines.shift();
      continue;
    }
    for (const read of READERS) {
      const block = read(lines);
      if (!block) continue;
      blocks.push(block);
      break;
    }
  }
  return blocks;
}
