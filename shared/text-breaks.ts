import type { Lettering } from './text-width.ts';
import { lettersOf, PICTOGRAPH, remembered, textEm } from './text-width.ts';

// Where a line of a label may end. Labels come with a soft hyphen wherever their language lets a word be broken, or
// without any, as viewers' names do.

/** Shows as a hyphen where a line ends. */
export const SOFT_HYPHEN = '\u00ad';
const ZERO_WIDTH_SPACE = '\u200b';

/** A label as it is read, spoken or compared. */
export const withoutMarks = (label: string): string => label.replaceAll(SOFT_HYPHEN, '');

const wordsOf = (label: string) => label.split(/\s+/).filter(Boolean);

export const normalizeLabel = (label: string): string => wordsOf(label).join(' ');

/** How bad it is to end a line here. */
const GOOD = 0;
const WITHIN_WORD = 1;
const SHORT_PART = 3;
const ANYWHERE = 4;
const NEVER = 5;
/** In letters: "Thun-derstorm" reads worse than "Schwerkraft-umkehrung". */
const LONG_PART = 6;

const OWN_HYPHEN = /[-‐–/]/;
/** "T-" would be a poor line. */
const ENDS_PART = /[\p{L}\p{N}]{2}.$/u;
const DIGIT = /\p{N}/u;
const HIRAGANA = /\p{Script=Hiragana}/u;
const KATAKANA = /[\p{Script=Katakana}ー]/u;
const IDEOGRAPHIC = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u;
const PARTICLE = /^[をにはがのでともへやてたな]$/;
const TAKES_HYPHEN = /^[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}]/u;
const NEVER_FIRST =
  /^[ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶー々、。，．！？：」』）】・…,.!?:;)\]}’”%]/;
const NEVER_LAST = /^[「『（【([{“]/;

let wordSegmenter: Intl.Segmenter | undefined;

/** Where Japanese and Chinese words begin, between which there is no blank. */
function wordStarts(word: string): ReadonlySet<number> {
  if (!IDEOGRAPHIC.test(word)) return new Set();
  wordSegmenter ??= new Intl.Segmenter('ja', { granularity: 'word' });
  return new Set(Array.from(wordSegmenter.segment(word), ({ index }) => index));
}

/** What is between two letters. */
interface Gap {
  /** A blank, or a mark that only shows where a line ends. */
  mark: string;
  badness: number;
}

interface Place {
  /** The letters at both sides. */
  left: string;
  right: string;
  /** All of the word that comes before, and after. */
  before: string;
  after: string;
  isSyllable: boolean;
  startsWord: boolean;
}

function partsAreLong({ before, after }: Place): boolean {
  const parts = [before.split(OWN_HYPHEN).at(-1), after.split(OWN_HYPHEN)[0]];
  return parts.every((part = '') => part.length >= LONG_PART);
}

const gap = (badness: number, mark = ZERO_WIDTH_SPACE): Gap => ({ badness, mark });

function gapAt(place: Place): Gap {
  const { left, right, before, isSyllable, startsWord } = place;
  if (NEVER_FIRST.test(right) || NEVER_LAST.test(left)) return gap(NEVER);
  if (PICTOGRAPH.test(left + right)) return gap(GOOD);
  if (OWN_HYPHEN.test(left)) return gap(ENDS_PART.test(before) && !DIGIT.test(right) ? GOOD : ANYWHERE);
  if (isSyllable) return gap(partsAreLong(place) ? WITHIN_WORD : SHORT_PART, SOFT_HYPHEN);
  if (IDEOGRAPHIC.test(left + right)) {
    if (!startsWord || DIGIT.test(left) || (KATAKANA.test(left) && KATAKANA.test(right)))
      return gap(ANYWHERE);
    // What is written in hiragana mostly belongs to the word before it, and particles always.
    if (HIRAGANA.test(right)) return gap(PARTICLE.test(right) ? SHORT_PART : WITHIN_WORD);
    return gap(GOOD);
  }
  return gap(ANYWHERE, TAKES_HYPHEN.test(left) && TAKES_HYPHEN.test(right) ? SOFT_HYPHEN : undefined);
}

/** A stretch of text in which no line ends, and the gap after it. */
export interface Piece extends Gap {
  text: string;
  em: number;
  /** The width of its word, which is only broken if it's longer than a line. */
  wordEm: number;
}

function lettersOfWord(word: string, lettering: Lettering): Piece[] {
  const plain = withoutMarks(word);
  const syllableEnds = new Set<number>();
  for (const part of word.split(SOFT_HYPHEN)) syllableEnds.add(part.length + Math.max(0, ...syllableEnds));
  const starts = wordStarts(plain);
  const letters = lettersOf(plain);
  let end = 0;
  return letters.map((left, index) => {
    end += left.length;
    const right = letters[index + 1];
    const [before, after] = [plain.slice(0, end), plain.slice(end)];
    const [isSyllable, startsWord] = [syllableEnds.has(end), starts.has(end)];
    const next = right ? gapAt({ left, right, before, after, isSyllable, startsWord }) : gap(GOOD, ' ');
    return { text: left, em: textEm(left, lettering), wordEm: 0, ...next };
  });
}

/** In stretches as long as such gaps leave them. */
function joined(pieces: readonly Piece[], worst: number): Piece[] {
  const result: Piece[] = [];
  let text = '';
  let em = 0;
  for (const piece of pieces) {
    text += piece.text;
    em += piece.em;
    if (piece.badness > worst) continue;
    result.push({ ...piece, text, em });
    text = '';
    em = 0;
  }
  return result;
}

export interface Pieces {
  list: readonly Piece[];
  longestEm: number;
  /** Without the blanks. */
  totalEm: number;
  blankEm: number;
  hyphenEm: number;
}

function piecesBetween(letters: readonly Piece[], worst: number, lettering: Lettering): Pieces {
  const list = joined(letters, worst);
  const ems = list.map(({ em }) => em);
  return {
    list,
    longestEm: Math.max(0, ...ems),
    totalEm: ems.reduce((sum, em) => sum + em, 0),
    blankEm: textEm(' ', lettering),
    hyphenEm: textEm('-', lettering),
  };
}

/** A label in whole words, in the parts that its language allows, and letter by letter. */
export const piecesOf = remembered((label, lettering) => {
  const letters = wordsOf(label).flatMap((word) => lettersOfWord(word, lettering));
  const words = piecesBetween(letters, GOOD, lettering);
  let word = 0;
  for (const letter of letters) {
    letter.wordEm = words.list[word]?.em ?? 0;
    if (letter.badness === GOOD) word++;
  }
  const parts = piecesBetween(letters, SHORT_PART, lettering);
  return { words, parts, letters: piecesBetween(letters, ANYWHERE, lettering) };
});

/** Of the words that should stay whole. */
export const longestWordEm = (label: string, lettering?: Lettering): number =>
  piecesOf(label, lettering).words.longestEm;
