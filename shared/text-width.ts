import { FONT_WIDTHS, OTHER_LETTERS, WIDTH_STEPS_PER_EM } from './font-widths.ts';

// Widths are reckoned, never measured: a label fits alike on every screen, and before its font has loaded.

/** All that a text's width depends on, beside its size. */
export interface Lettering {
  /** The system's own, when absent. */
  font?: string;
  /** Between its letters, in em. */
  spacing?: number;
  capitals?: boolean;
}

/** A small letter of a font that isn't known. */
export const LETTER_EM = 0.58;
/** Those of the two fonts that no package has. */
const SYSTEM_FONTS = new Map([
  ['Impact', 0.5],
  ['Arial Black', 0.68],
]);
/** Display fonts lack these scripts, whose letters come from another font. */
const OTHER_SCRIPTS = [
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
export const PICTOGRAPH = /\p{Emoji_Presentation}|\ufe0f/u;

/** East Asian scripts, which take a whole em. */
const WIDE =
  /[\u1100-\u115f\u2e80-\u303e\u3041-\ua4cf\uac00-\ud7a3\uf900-\ufaff\ufe30-\ufe4f\uff00-\uff60\uffe0-\uffe6\u{20000}-\u{3fffd}]/u;

/** Made when they are first needed: most texts need none. */
let graphemes: Intl.Segmenter | undefined;
const PLAIN = /^[\0-\u02ff\u2010-\u2026]*$/;

/** Each with its combining marks. */
export function lettersOf(text: string): string[] {
  if (PLAIN.test(text)) return [...text];
  graphemes ??= new Intl.Segmenter();
  return Array.from(graphemes.segment(text), ({ segment }) => segment);
}

const FIRST_LETTER = 0x20;
const MEASURED_ASCII = 95;

function measuredEm(char: string, widths: string): number {
  const other = OTHER_LETTERS.indexOf(char);
  // A letter with an accent is as wide as the one without.
  const place = other < 0 ? char.normalize('NFD').charCodeAt(0) - FIRST_LETTER : MEASURED_ASCII + other;
  return (widths.charCodeAt(place) - FIRST_LETTER) / WIDTH_STEPS_PER_EM;
}

function charEm(char: string, font: string | undefined): number {
  const widths = font && FONT_WIDTHS[font];
  const measured = widths && measuredEm(char, widths);
  if (measured) return measured;
  if (WIDE.test(char)) return 1;
  if (WITHOUT_WIDTH.test(char)) return 0;
  const [, scriptEm] = OTHER_SCRIPTS.find(([script]) => script.test(char)) ?? [];
  // Wide fonts that have the script after all are as wide there.
  const em = scriptEm
    ? Math.max(scriptEm, widths ? measuredEm('o', widths) : 0)
    : (SYSTEM_FONTS.get(font ?? '') ?? LETTER_EM);
  if (char === ' ') return em / 2;
  return char === char.toLowerCase() ? em : em * CAPITAL_SHARE;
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
  const shown = capitals ? text.toUpperCase() : text;
  const letters = PICTOGRAPH.test(shown) ? lettersOf(shown) : [...shown];
  return letters.reduce((sum, letter) => {
    const em = PICTOGRAPH.test(letter)
      ? PICTOGRAPH_EM
      : [...letter].reduce((total, char) => total + charEm(char, font), 0);
    return em ? sum + em + spacing : sum;
  }, 0);
});
