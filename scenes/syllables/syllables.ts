import type { Locale } from '#shared/locales.ts';
import { SOFT_HYPHEN, withoutMarks } from '#shared/text-breaks.ts';

const WORD = /\p{L}+/gu;

/** One chunk for each. Japanese and Korean have no syllables to mark. */
const PATTERNS = {
  en: () => import('hyphen/en'),
  fr: () => import('hyphen/fr'),
  es: () => import('hyphen/es'),
  de: () => import('hyphen/de'),
  pt: () => import('hyphen/pt'),
  it: () => import('hyphen/it'),
} satisfies Record<Exclude<Locale, 'ro' | 'ja' | 'ko'>, unknown>;
const hasPatterns = (language: Locale): language is keyof typeof PATTERNS =>
  Object.hasOwn(PATTERNS, language);

/** One or two consonants and the vowel after them. */
const ROMANIAN_START = /(?:[cgpst]h|[bcfgkpv][lr]|[dt]r|[^aeiouy])(?=[aeiouy])/g;
/** A plural's "i" is hardly heard, and no syllable: "lupi". */
const SILENT_END = /^[^aeiouy]+i$/;
const plainLetter = (letter: string) => letter.normalize('NFD').charAt(0).toLowerCase();

/** Romanian is regular enough to go by the letters alone. */
function markRomanian(word: string): string {
  const letters = Array.from(word, plainLetter).join('');
  const starts = Array.from(letters.matchAll(ROMANIAN_START), ({ index }) => index);
  const breaks = new Set(starts.filter((at) => at > 1 && !SILENT_END.test(letters.slice(at))));
  return Array.from(word, (letter, at) => (breaks.has(at) ? SOFT_HYPHEN : '') + letter).join('');
}

/** Words that streamers of all languages use, and that most patterns break in the wrong place. */
const EXCEPTIONS = new Map(
  `black-out chal-lenge check-point extra-leben game-play give-away hard-core head-shot jump-scare kill-streak
  knock-out live-stream play-back power-up re-spawn speed-run time-out`
    .split(/\s+/)
    .map((word) => [word.replace('-', ''), word.indexOf('-')]),
);

const CONSONANTS = `[^aeiouyà-æè-ïò-öø-ÿăœ${SOFT_HYPHEN}]*`;
/** Beside a part without a vowel, such as patterns cut off foreign words: "Re-s-pawn". */
const STRAY_MARK = new RegExp(
  `${SOFT_HYPHEN}(?=${CONSONANTS}(?:${SOFT_HYPHEN}|$))|(?<=(?:^|${SOFT_HYPHEN})${CONSONANTS})${SOFT_HYPHEN}`,
  'gi',
);

/** Sets a soft hyphen wherever the language lets a word be broken. */
export type MarkSyllables = (text: string) => string;

function markerOf(hyphenate: (word: string) => string): MarkSyllables {
  const markWord = (word: string): string => {
    const at = EXCEPTIONS.get(word.toLowerCase());
    return at ? word.slice(0, at) + SOFT_HYPHEN + word.slice(at) : hyphenate(word).replace(STRAY_MARK, '');
  };
  return (text) => withoutMarks(text).normalize('NFC').replace(WORD, markWord);
}

const loaded = new Map<Locale, MarkSyllables>([['ro', markerOf(markRomanian)]]);

/** `syllablesOf` can't wait for the patterns, so they are loaded before. */
export async function loadSyllables(language: Locale = 'en'): Promise<void> {
  if (loaded.has(language) || !hasPatterns(language)) return;
  const { hyphenateSync } = await PATTERNS[language]();
  loaded.set(
    language,
    markerOf((word) => hyphenateSync(word)),
  );
}

const unmarked: MarkSyllables = (text) => text;
export const syllablesOf = (language: Locale = 'en'): MarkSyllables => loaded.get(language) ?? unmarked;
