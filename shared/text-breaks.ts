import { lettersOf } from './letters.ts';
import { bindBlanks } from './text.ts';
import type { Lettering } from './text-width.ts';
import { remembered, textEm, WIDE } from './text-width.ts';

// Where a line of a label may end. Labels come with a soft hyphen wherever their language lets a word be broken, or
// without any, as viewers' names do.

/** Shows as a hyphen where a line ends. */
export const SOFT_HYPHEN = '\u00ad';
const ZERO_WIDTH_SPACE = '\u200b';
const WORD_JOINER = '\u2060';

/** A label as it is read, spoken or compared. */
export const withoutMarks = (label: string): string => label.replaceAll(SOFT_HYPHEN, '');

/** What is bound by a blank is one word. */
const wordsOf = (label: string) => bindBlanks(label.trim().replace(/\s+/g, ' ')).split(' ').filter(Boolean);

export const normalizeLabel = (label: string): string => wordsOf(label).join(' ');

/** How bad it is to end a line between two letters. */
const PHRASE_END = -0.05;
const GOOD = 0;
const WITHIN_WORD = 1;
const POOR = 2;
const SHORT_PART = 3;
const ANYWHERE = 4;
const NEVER = 5;

/**
 * The first that matches holds. Between the letters stands a soft hyphen where a syllable ends, a zero-width space where
 * a Japanese word begins, and a word joiner elsewhere.
 */
const RULES: readonly (readonly [place: RegExp, badness: number])[] = [
  [/[\p{Ps}\p{Pi}\u00a0][\u00ad\u200b\u2060]/u, NEVER],
  [/[\u00ad\u200b\u2060][\u00a0\p{Pe}\p{Pf}\p{Po}ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々]/u, NEVER],
  [/[：、。]\u200b/, PHRASE_END],
  [/(\p{Emoji_Presentation}|\ufe0f)[\u200b\u2060]/u, GOOD],
  [/[\u200b\u2060](\p{Emoji_Presentation}|.\ufe0f)/u, GOOD],
  // A word's own hyphen; but "T-" would be a poor line, and so would the "l" of "Adoarme-l".
  [/[\p{L}\p{N}]{2}[-‐–/][\u00ad\u2060]\p{L}{4}/u, GOOD],
  [/[-‐–/]\u00ad/, ANYWHERE],
  // "Thun-derstorm" reads worse than "Schwerkraft-umkehrung".
  [/[^-‐–/\u00a0]{6}\u00ad[^-‐–/\u00a0]{6}/, WITHIN_WORD],
  [/\u00ad/, SHORT_PART],
  // Numbers belong to what they count, and particles to the word before. "ください" is one word.
  [/\p{N}\u200b|[ァ-ヶー]\u200b[ァ-ヶー]|くだ\u200b/u, ANYWHERE],
  [/\u200b[をにはがのでともへやてたな]/, SHORT_PART],
  [/\u200b[ぁ-ゖ]/, WITHIN_WORD],
  // "料理人" is one word, though "人" is one as well.
  [/[\p{sc=Han}ァ-ヶー]\u200b[\p{sc=Han}ァ-ヶ]/u, SHORT_PART],
  [/\u200b/, GOOD],
];
/** Letters that have capitals. */
const TAKES_HYPHEN = /[\p{Ll}\p{Lu}]\p{M}*[\u00ad\u2060][\p{Ll}\p{Lu}]/u;

let wordSegmenter: Intl.Segmenter | undefined;

/** Where Japanese and Chinese words begin, between which there is no blank. */
function wordStarts(word: string): ReadonlySet<number> {
  if (!WIDE.test(word)) return new Set();
  wordSegmenter ??= new Intl.Segmenter('ja', { granularity: 'word' });
  return new Set(Array.from(wordSegmenter.segment(word), ({ index }) => index));
}

/** A stretch of text in which no line ends, and what comes after it. */
interface Piece {
  text: string;
  em: number;
  /** The width of its word, which is only broken if it's longer than a line. */
  wordEm: number;
  /** A blank, or a mark that only shows where a line ends. */
  mark: string;
  badness: number;
}

/** "Deliver to: / Old friend" reads best, and "Deliver / to: Old friend" worst. */
function badnessBetween(word: string, next = ''): number {
  if (/[:,;.!?]$/.test(word)) return PHRASE_END;
  return next.endsWith(':') ? POOR : GOOD;
}

function lettersOfWord(word: string, next: string | undefined, lettering: Lettering): Piece[] {
  const plain = withoutMarks(word);
  const starts = wordStarts(plain);
  let before = '';
  return lettersOf(word).flatMap((text, index, letters) => {
    if (text === SOFT_HYPHEN) return [];
    before += text;
    const after = plain.slice(before.length);
    const piece = { text, em: textEm(text, lettering), wordEm: 0 };
    if (!after) return { ...piece, mark: ' ', badness: badnessBetween(word, next) };
    const startsWord = starts.has(before.length) ? ZERO_WIDTH_SPACE : WORD_JOINER;
    const place = before + (letters[index + 1] === SOFT_HYPHEN ? SOFT_HYPHEN : startsWord) + after;
    const [, badness] = RULES.find(([rule]) => rule.test(place)) ?? [null, ANYWHERE];
    return { ...piece, mark: TAKES_HYPHEN.test(place) ? SOFT_HYPHEN : ZERO_WIDTH_SPACE, badness };
  });
}

export interface Pieces {
  list: readonly Piece[];
  longestEm: number;
  /** Without the blanks. */
  totalEm: number;
  blankEm: number;
  hyphenEm: number;
}

/** In stretches as long as gaps of that badness leave them. */
function piecesBetween(letters: readonly Piece[], worst: number, lettering: Lettering): Pieces {
  const list: Piece[] = [];
  let [text, em, longestEm, totalEm] = ['', 0, 0, 0];
  for (const letter of letters) {
    text += letter.text;
    em += letter.em;
    if (letter.badness > worst) continue;
    list.push({ ...letter, text, em });
    longestEm = Math.max(longestEm, em);
    totalEm += em;
    [text, em] = ['', 0];
  }
  return { list, longestEm, totalEm, blankEm: textEm(' ', lettering), hyphenEm: textEm('-', lettering) };
}

/** A label in the parts that its language allows, and letter by letter. */
export const piecesOf = remembered((label, lettering) => {
  const letters = wordsOf(label).flatMap((word, index, all) =>
    lettersOfWord(word, all[index + 1], lettering),
  );
  const words = piecesBetween(letters, GOOD, lettering).list;
  let word = 0;
  for (const letter of letters) {
    letter.wordEm = words[word]?.em ?? 0;
    if (letter.badness <= GOOD) word++;
  }
  return {
    parts: piecesBetween(letters, SHORT_PART, lettering),
    letters: piecesBetween(letters, ANYWHERE, lettering),
  };
});
