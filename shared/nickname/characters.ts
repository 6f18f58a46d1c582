/** Ornaments outside the ranges below. */
const DECORATIVE_NICKNAME_SYMBOLS: ReadonlySet<number> = new Set([0x0f12, 0xa9c1, 0xa9c2, 0x1690d]);

const DECORATIVE_NICKNAME_RANGES = [
  [0x2190, 0x21ff], // arrows
  [0x2300, 0x23ff], // miscellaneous technical
  [0x2500, 0x257f], // box drawing
  [0x2580, 0x259f], // block elements
  [0x25a0, 0x25ff], // geometric shapes
  [0x2600, 0x26ff], // miscellaneous symbols
  [0x2700, 0x27bf], // dingbats
  [0x12000, 0x123ff], // cuneiform
  [0x13000, 0x1342f], // Egyptian hieroglyphs
  [0x16800, 0x16a3f], // Bamum supplement
  [0x1f650, 0x1f67f], // ornamental dingbats
  [0x1f700, 0x1f77f], // alchemical symbols
  [0x1f780, 0x1f7ff], // geometric shapes extended
] as const;

const NON_ASCII_PUNCTUATION_RE = /\p{P}/u;
const CJK_RE = /[\p{scx=Hangul}\p{scx=Hiragana}\p{scx=Katakana}\p{scx=Han}]/u;
const EMOJI_LIKE_RE =
  /[\p{Regional_Indicator}\p{Emoji_Modifier}\p{Extended_Pictographic}\p{Variation_Selector}]/u;

export const NON_CJK_RUN_RE = /[^\p{scx=Hangul}\p{scx=Hiragana}\p{scx=Katakana}\p{scx=Han}]+/gu;
/** The keycap stays: it shows that the digit before it belongs to an emoji. */
export const COMBINING_MARK_RE = /(?!\u20e3)\p{M}/gu;

/** Chinese, Japanese and Korean, without their punctuation. */
export const isCjkLetter = (character: string): boolean =>
  CJK_RE.test(character) && !NON_ASCII_PUNCTUATION_RE.test(character);

export const isDecorativeNicknameSymbol = (character: string, codePoint: number): boolean =>
  DECORATIVE_NICKNAME_SYMBOLS.has(codePoint) ||
  DECORATIVE_NICKNAME_RANGES.some(([from, to]) => codePoint >= from && codePoint <= to) ||
  (codePoint > 0x7f && NON_ASCII_PUNCTUATION_RE.test(character));

/** Emoji, and what joins and changes them. */
export const isEmojiPart = (character: string, codePoint: number): boolean =>
  EMOJI_LIKE_RE.test(character) || codePoint === 0x200d || (codePoint >= 0xe0020 && codePoint <= 0xe007f);
