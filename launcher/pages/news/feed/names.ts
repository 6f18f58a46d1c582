/** The same name always gives the same hue. */
export const nameHue = (name: string): number =>
  [...name].reduce((hue, character) => (hue * 31 + (character.codePointAt(0) ?? 0)) % 360, 0);

export function initials(name: string): string {
  const words = name.match(/[\p{L}\p{N}]+/gu) ?? [];
  const letters = words.slice(0, 2).map(([first]) => first);
  return letters.join('').toLocaleUpperCase() || '?';
}

/** The name without its subtitle. */
export const shortName = (name: string): string => name.replace(/[:–—-]\s.*/s, '').trim() || name;
