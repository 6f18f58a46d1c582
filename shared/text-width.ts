import { lettersOf } from './letters.ts';

// Widths are reckoned, never measured: a label fits alike on every screen, and before its font has loaded.

// A font's row (in font-widths/) has a character for each letter: it comes as many places after the blank as the letter
// is steps wide.

export const NO_WIDTH = 0x20;
/** So that the widest letter still has a character. */
export const WIDTH_STEPS_PER_EM = 75;
/** In the rows' order. Those of the banner, which is set in capitals, end here. */
export const CAPITALS = " !&'()+,-./:?…−0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZŒĂȘȚ";
export const LETTERS = `${CAPITALS}abcdefghijklmnopqrstuvwxyzœășț`;

/** All that a text's width depends on, beside its size. */
export interface Lettering {
  /** Its row, or an average small letter's em. */
  font?: string | number;
  /** Between its letters, in em. */
  spacing?: number;
  capitals?: boolean;
}

/** Widths are rounded, and a line that is a hair too long would lose its end. */
export const SPARE = 1.02;

/** A small letter of a font that isn't known. */
export const LETTER_EM = 0.58;
/** Display fonts lack these scripts and some Latin letters, which then come from another font. */
const LATIN = /\p{Script=Latin}/u;
const OTHER_SCRIPTS = [
  [LATIN, 0.65],
  [/\p{Script=Greek}/u, 0.67],
  [/\p{Script=Cyrillic}/u, 0.7],
  [/\p{Script=Arabic}/u, 0.56],
] as const;
/** Beside those small letters. */
const CAPITAL_SHARE = 1.14;
/** Combining marks, joiners and soft breaks. */
const WITHOUT_WIDTH = /[\p{Mn}\p{Cf}]/u;

/** As wide as on Windows, however many characters it is made of. */
const PICTOGRAPH_EM = 1.37;
const PICTOGRAPH = /\p{Emoji_Presentation}|\ufe0f/u;

/** East Asian letters, which take a whole em. */
export const WIDE = /[\p{scx=Han}\p{scx=Hira}\p{scx=Kana}\p{scx=Hang}\uff01-\uff60]/u;

/** Most letters with an accent are as wide as the one without. */
const measuredEm = (char: string, row: string): number => {
  const known = LETTERS.includes(char) ? char : char.normalize('NFD').charAt(0);
  return (row.charCodeAt(LETTERS.indexOf(known)) - NO_WIDTH) / WIDTH_STEPS_PER_EM;
};

function charEm(char: string, font: string | number = LETTER_EM): number {
  const isRow = typeof font === 'string';
  const measured = isRow && measuredEm(char, font);
  if (measured) return measured;
  if (WIDE.test(char)) return 1;
  if (WITHOUT_WIDTH.test(char)) return 0;
  const usualEm = isRow ? measuredEm('0', font) : font;
  if (char === ' ') return usualEm / 2;
  const [, scriptEm = 0] =
    OTHER_SCRIPTS.find(([script]) => script.test(char) && (isRow || script !== LATIN)) ?? [];
  return Math.max(scriptEm, usualEm) * (char === char.toLowerCase() ? 1 : CAPITAL_SHARE);
}

const REMEMBERED = 2000;

/** Works each text out once. The memory is emptied when full, since a stream shows new names for hours. */
export function remembered<T>(workOut: (text: string, lettering: Lettering) => T) {
  const known = new Map<string, T>();
  return (text: string, lettering: Lettering = {}): T => {
    const { font, spacing, capitals } = lettering;
    const key = `${font}/${spacing}/${capitals}/${text}`;
    const found = known.get(key);
    if (found !== undefined) return found;
    if (known.size >= REMEMBERED) known.clear();
    const result = workOut(text, lettering);
    known.set(key, result);
    return result;
  };
}

/** Soft hyphens have no width. */
export const textEm = remembered((text, { font, spacing = 0, capitals }): number => {
  const shown = (capitals ? text.toUpperCase() : text).replace(/\s/g, ' ');
  const letters = PICTOGRAPH.test(shown) ? lettersOf(shown) : [...shown];
  return letters.reduce((sum, letter) => {
    const em = PICTOGRAPH.test(letter)
      ? PICTOGRAPH_EM
      : [...letter].reduce((total, char) => total + charEm(char, font), 0);
    return em ? sum + em + spacing : sum;
  }, 0);
});
