/** Made when it is first needed: most texts need none. */
let segmenter: Intl.Segmenter | undefined;
const PLAIN = /^[\0-\u02ff\u2010-\u2026]*$/;

/** A text's whole characters, each with its marks; an emoji or a flag is one. */
export function lettersOf(text: string): string[] {
  if (PLAIN.test(text)) return [...text];
  segmenter ??= new Intl.Segmenter();
  return Array.from(segmenter.segment(text), ({ segment }) => segment);
}
