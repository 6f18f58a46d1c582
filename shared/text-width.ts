// Widths are estimated, never measured: a label fits alike on every screen, and before its font has loaded.

/** Of a letter whose font isn't known. */
export const LETTER_EM = 0.58;
/** Greek and Cyrillic, which the display fonts lack, come in a wide font. */
const GREEK_OR_CYRILLIC_EM = 0.75;
const GREEK_OR_CYRILLIC = /[\p{Script=Greek}\p{Script=Cyrillic}]/u;
/** Combining marks, joiners and soft breaks. */
const WITHOUT_WIDTH = /[\p{Mn}\p{Cf}]/u;

const FIRST_LETTER = 0x20;
const ELLIPSIS_PLACE = 95;
/**
 * The themes' display fonts from the blank to "~", and then "…": hundredths of an em, with the stage's letter spacing.
 * A letter with an accent is as wide as the one without.
 */
const FONT_WIDTHS: Partial<Record<string, readonly number[]>> = {
  'Lilita One': [
    20, 30, 47, 84, 54, 81, 68, 31, 44, 43, 57, 61, 32, 54, 24, 58, 65, 42, 54, 54, 61, 53, 59, 51, 58, 58,
    29, 29, 49, 59, 46, 59, 88, 67, 60, 57, 63, 50, 48, 63, 65, 44, 47, 63, 45, 92, 66, 71, 58, 72, 60, 54,
    51, 64, 67, 96, 69, 63, 57, 40, 60, 40, 70, 65, 36, 53, 53, 43, 58, 50, 39, 53, 51, 28, 28, 54, 28, 80,
    56, 52, 57, 52, 41, 46, 38, 55, 53, 76, 57, 55, 46, 37, 64, 37, 47, 92,
  ],
  Bangers: [
    23, 29, 45, 66, 47, 83, 57, 23, 36, 36, 45, 36, 23, 39, 24, 58, 50, 35, 50, 49, 49, 48, 51, 37, 55, 52,
    23, 29, 35, 38, 32, 47, 102, 46, 46, 44, 47, 37, 37, 53, 47, 23, 31, 49, 33, 65, 48, 52, 41, 56, 47, 46,
    39, 45, 41, 63, 44, 41, 46, 35, 54, 34, 43, 43, 39, 46, 46, 44, 47, 37, 37, 53, 47, 23, 31, 49, 33, 65,
    48, 52, 41, 56, 47, 46, 39, 45, 41, 63, 44, 41, 46, 31, 28, 30, 45, 80,
  ],
  'Fredoka One': [
    26, 28, 44, 76, 49, 85, 76, 22, 39, 39, 51, 54, 25, 44, 25, 54, 62, 42, 62, 62, 60, 54, 57, 57, 59, 57,
    25, 25, 64, 49, 64, 52, 92, 78, 66, 69, 71, 65, 65, 72, 71, 27, 56, 65, 60, 88, 73, 79, 64, 84, 64, 59,
    74, 74, 79, 101, 75, 70, 65, 36, 54, 36, 54, 84, 49, 61, 60, 53, 61, 58, 46, 60, 62, 27, 26, 55, 34, 86,
    62, 61, 59, 59, 47, 50, 46, 62, 65, 80, 58, 61, 60, 39, 23, 39, 66, 92,
  ],
};

/** As wide as on Windows, however many characters it is made of. */
const PICTOGRAPH_EM = 1.37;
const PICTOGRAPH = /\p{Emoji_Presentation}|\ufe0f/u;

/** East Asian scripts, which take a whole em. */
const WIDE_RANGES = [
  [0x1100, 0x115f],
  [0x2e80, 0x303e],
  [0x3041, 0x33ff],
  [0x3400, 0x4dbf],
  [0x4e00, 0x9fff],
  [0xa000, 0xa4cf],
  [0xac00, 0xd7a3],
  [0xf900, 0xfaff],
  [0xfe30, 0xfe4f],
  [0xff00, 0xff60],
  [0xffe0, 0xffe6],
  [0x20000, 0x3fffd],
] as const;

function isWide(char: string): boolean {
  const point = char.codePointAt(0) ?? 0;
  return WIDE_RANGES.some(([from, to]) => point >= from && point <= to);
}

function charEm(char: string, font: string | undefined): number {
  const place = char === '…' ? ELLIPSIS_PLACE : char.normalize('NFD').charCodeAt(0) - FIRST_LETTER;
  const known = font && FONT_WIDTHS[font]?.[place];
  if (known) return known / 100;
  if (isWide(char)) return 1;
  if (WITHOUT_WIDTH.test(char)) return 0;
  return GREEK_OR_CYRILLIC.test(char) ? GREEK_OR_CYRILLIC_EM : LETTER_EM;
}

const segmenter = new Intl.Segmenter();
/** Each with its combining marks. */
const lettersOf = (text: string) => Array.from(segmenter.segment(text), ({ segment }) => segment);

const plainEm = (text: string, font?: string): number =>
  [...text].reduce((sum, char) => sum + charEm(char, font), 0);

export function textEm(text: string, font?: string): number {
  if (!PICTOGRAPH.test(text)) return plainEm(text, font);
  const letters = lettersOf(text);
  const plain = letters.filter((letter) => !PICTOGRAPH.test(letter));
  return plainEm(plain.join(''), font) + (letters.length - plain.length) * PICTOGRAPH_EM;
}

const wordsOf = (label: string) => label.split(/\s+/).filter(Boolean);

export const normalizeLabel = (label: string): string => wordsOf(label).join(' ');

/** For the sums of fractions. */
const TOLERANCE_EM = 1e-9;

/** The text, or as much of its beginning as has room before an ellipsis. */
export function truncateToEm(text: string, maxEm: number, font?: string): string {
  if (textEm(text, font) <= maxEm + TOLERANCE_EM) return text;
  let left = maxEm - textEm('…', font) + TOLERANCE_EM;
  let kept = '';
  for (const letter of lettersOf(text)) {
    left -= textEm(letter, font);
    if (left < 0) break;
    kept += letter;
  }
  return `${kept.trimEnd()}…`;
}

/** Shows as a hyphen where the line breaks. */
const SOFT_HYPHEN = '\u00ad';
const ZERO_WIDTH_SPACE = '\u200b';
const SOFT_BREAK = /[\u00ad\u200b]$/;
const TAKES_HYPHEN = /[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}]\p{M}*$/u;

const VOWELS = 'aeiouyıæœøαεηιουωаеиоуыэюяєі';
/** Where syllables begin, going by the letters alone: that is right often enough in any language. */
const SYLLABLES = new RegExp(`(?:sch|[cpst]h|[bcfgkp][lr]|[dt]r|[^${VOWELS}])(?=[${VOWELS}])`, 'g');
const plainLetter = (letter: string) => letter.normalize('NFD').charAt(0).toLowerCase();

/** Between two letters, so many em from the word's start. */
interface Gap {
  at: number;
  em: number;
}

const nearest = (gaps: readonly Gap[], wantedEm: number): Gap | undefined =>
  gaps.toSorted((a, b) => Math.abs(a.em - wantedEm) - Math.abs(b.em - wantedEm))[0];

/** Where a long word is broken: only between syllables, into even parts, or wherever a line is full. */
const WAYS = ['syllables', 'evenly', 'full'] as const;
type Way = (typeof WAYS)[number];

/** Parts of much the same width, as near to whole syllables as they have room; null if they have too little. */
function breakEvenly(
  word: string,
  count: number,
  { lineEm, roomEm }: { lineEm: number; roomEm: number },
  font: string | undefined,
  way: Way,
): string[] | null {
  const letters = lettersOf(word);
  const wordEm = textEm(word, font);
  const syllables = new Set(
    Array.from(letters.map(plainLetter).join('').matchAll(SYLLABLES), ({ index }) => index),
  );
  let gaps = letters.map((_, at): Gap => ({ at, em: textEm(letters.slice(0, at).join(''), font) }));
  let from: Gap = { at: 0, em: 0 };
  const parts: string[] = [];
  for (let left = count; left > 1; left--) {
    const { at, em } = from;
    gaps = gaps.filter((gap) => gap.at > at);
    const middle = em + (wordEm - em) / left;
    const starts = gaps.filter((gap) => syllables.has(gap.at));
    const fitting = (way === 'syllables' ? starts : gaps).filter(
      (gap) => gap.em - em <= roomEm && wordEm - gap.em <= (left - 2) * roomEm + lineEm,
    );
    const end = nearest(fitting, nearest(starts, middle)?.em ?? middle);
    if (!end) return null;
    parts.push(letters.slice(at, end.at).join(''));
    from = end;
  }
  return [...parts, letters.slice(from.at).join('')];
}

/** As much on each line as it holds. */
function breakGreedily(word: string, roomEm: number, font?: string): string[] {
  const parts = [''];
  for (const letter of lettersOf(word)) {
    const part = parts.pop() ?? '';
    const isFull = part && textEm(part + letter, font) > roomEm;
    parts.push(...(isFull ? [part, letter] : [part + letter]));
  }
  return parts;
}

/** The parts of a word that is longer than a line; all but the last end in a soft break. */
function breakWord(word: string, lineEm: number, font: string | undefined, way: Way): string[] {
  const wordEm = textEm(word, font);
  if (wordEm <= lineEm + TOLERANCE_EM) return [word];
  const mark = TAKES_HYPHEN.test(word) ? SOFT_HYPHEN : ZERO_WIDTH_SPACE;
  const roomEm = lineEm - (mark === SOFT_HYPHEN ? textEm('-', font) : 0) + TOLERANCE_EM;
  // The last part ends without a hyphen.
  const fewest = 1 + Math.ceil((wordEm - lineEm) / roomEm);
  const inParts = (count: number) => breakEvenly(word, count, { lineEm, roomEm }, font, way);
  const even = way === 'full' ? null : (inParts(fewest) ?? inParts(fewest + 1));
  if (!even && way === 'syllables') return breakWord(word, lineEm, font, 'evenly');
  const parts = even ?? breakGreedily(word, roomEm, font);
  return parts.map((part, index) => (index < parts.length - 1 ? part + mark : part));
}

/** A greedy wrap, which breaks a word only when it is longer than a line. A line that ends within a word says so. */
export function wrapLabel(label: string, lineEm: number, font?: string, way: Way = 'evenly'): string[] {
  const lines: string[] = [];
  for (const word of wordsOf(label)) {
    const joined = `${lines.at(-1)} ${word}`;
    if (lines.length && textEm(joined, font) <= lineEm + TOLERANCE_EM) lines.splice(-1, 1, joined);
    else lines.push(...breakWord(word, lineEm, font, way));
  }
  return lines;
}

export const withoutBreak = (line: string): string => line.replace(SOFT_BREAK, '');

/** For drawings, which know no soft hyphens. */
export const shownLine = (line: string): string => line.replace(/\u00ad$/, '-');

/** One text again, which the browser breaks at the same places. */
export const joinLines = (lines: readonly string[]): string =>
  lines.reduce((text, line) => (SOFT_BREAK.test(text) ? text + line : `${text} ${line}`), '').trimStart();

/** On so many lines at most, or null. Long words are broken as well as that allows. */
export function wrapInto(label: string, lineEm: number, maxLines: number, font?: string): string[] | null {
  for (const way of WAYS) {
    const lines = wrapLabel(label, lineEm, font, way);
    if (lines.length <= maxLines) return lines;
  }
  return null;
}

/** With a soft break in each word that is longer than a line, unless the text is cut anyway. */
export function breakable(label: string, lineEm: number, maxLines: number, font?: string): string {
  const lines = wrapInto(label, lineEm, maxLines, font);
  return lines ? joinLines(lines) : label;
}

const breaksAnywhere = (word: string) => PICTOGRAPH.test(word) || [...word].some(isWide);

/** Of the words that should stay whole; one with a wide character may break anywhere. */
export const longestWordEm = (label: string, font?: string): number =>
  Math.max(
    0,
    ...wordsOf(label)
      .filter((word) => !breaksAnywhere(word))
      .map((word) => textEm(word, font)),
  );
