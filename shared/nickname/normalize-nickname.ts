import {
  COMBINING_MARK_RE,
  isCjkLetter,
  isDecorativeNicknameSymbol,
  isEmojiPart,
  NON_CJK_RUN_RE,
} from './characters.ts';
import { LETTERLIKE_MAP, LOOKALIKE_MAP, MATH_ALPHA_RANGES } from './lookalikes.ts';

/** Stands for a character that a game can't draw. */
const UNKNOWN_NICKNAME_GLYPH = '□';

const FIRST_MATH_DIGIT = 0x1d7ce;
const LAST_MATH_DIGIT = 0x1d7ff;
/** Squared, negative circled and negative squared capitals. */
const ENCLOSED_CAPITALS = [0x1f130, 0x1f150, 0x1f170];

const letterAt = (first: string, offset: number) => String.fromCharCode(first.charCodeAt(0) + offset);

function mathAlphaToAscii(codePoint: number): string | undefined {
  for (const { start, upper, lower } of MATH_ALPHA_RANGES) {
    const offset = codePoint - start;
    if (offset >= 0 && offset < upper) return letterAt('A', offset);
    if (offset >= upper && offset < upper + lower) return letterAt('a', offset - upper);
  }
  if (codePoint >= FIRST_MATH_DIGIT && codePoint <= LAST_MATH_DIGIT)
    return String((codePoint - FIRST_MATH_DIGIT) % 10);
  const start = ENCLOSED_CAPITALS.find((first) => codePoint >= first && codePoint < first + 26);
  return start === undefined ? undefined : letterAt('A', codePoint - start);
}

const codePointOf = (character: string): number => character.codePointAt(0) ?? 0;

const mapCharacters = (text: string, change: (character: string, codePoint: number) => string): string =>
  Array.from(text, (character) => change(character, codePointOf(character))).join('');

/** Strokes that serve as Latin letters don't make a name Chinese. */
const isCjkText = (text: string): boolean =>
  Array.from(text).some((character) => isCjkLetter(character) && !LOOKALIKE_MAP.has(codePointOf(character)));

function foldOrnamentalLetters(text: string): string {
  const keepsCjk = isCjkText(text);
  const folded = mapCharacters(text, (character, codePoint) => {
    if (keepsCjk && isCjkLetter(character)) return character;
    const plain =
      mathAlphaToAscii(codePoint) ?? LETTERLIKE_MAP.get(codePoint) ?? LOOKALIKE_MAP.get(codePoint);
    return plain ?? (isDecorativeNicknameSymbol(character, codePoint) ? '' : character);
  });
  return folded.replace(NON_CJK_RUN_RE, (run) =>
    // An accent hides a lookalike from the first look: Greek "ί" is "ι" only now.
    mapCharacters(
      run.normalize('NFKD').replace(COMBINING_MARK_RE, ''),
      (character, codePoint) => LOOKALIKE_MAP.get(codePoint) ?? character,
    ),
  );
}

const stripEmojiSequences = (text: string): string =>
  text
    .replace(/[#*0-9]\ufe0f?\u20e3/gu, '')
    .replace(/\p{Regional_Indicator}/gu, '')
    .replace(/[\u{e0020}-\u{e007f}]/gu, '')
    .replace(/\p{Emoji_Modifier}/gu, '')
    .replace(/\p{Extended_Pictographic}/gu, '')
    .replace(/\p{Variation_Selector}/gu, '')
    .replace(/\u200d/gu, '');

const replaceUnresolvedNicknameGlyphs = (text: string, keepCjk: boolean): string =>
  mapCharacters(text, (character, codePoint) =>
    codePoint <= 0x7f || isEmojiPart(character, codePoint) || (keepCjk && isCjkLetter(character))
      ? character
      : UNKNOWN_NICKNAME_GLYPH,
  );

export interface NormalizeNicknameOptions {
  /** Fold ornamental letters, and replace what no game could draw. */
  normalize?: boolean;
  stripEmoji?: boolean;
  /** False: the game can't draw Chinese, Japanese and Korean. */
  keepCjk?: boolean;
}

/** Turns a viewer's decorated name into text that games can show. */
export function normalizeNickname(text: string, options: NormalizeNicknameOptions = {}): string {
  const { normalize = true, stripEmoji = true, keepCjk = true } = options;
  let name = text;
  // biome-ignore lint/suspicious/noControlCharactersInRegex: every ASCII character counts
  if (!/^[\x00-\x7f]*$/.test(text)) {
    if (normalize) name = foldOrnamentalLetters(name);
    if (stripEmoji) name = stripEmojiSequences(name);
    if (normalize) name = replaceUnresolvedNicknameGlyphs(name, keepCjk);
  }
  return name.replace(/\s+/g, ' ').trim();
}
