/**
 * Decodes a Punycode ending into readable characters. Base-36 digits add up to a jump that says
 * which character comes next and where it goes, and the bias worked out from that jump sets the
 * digit thresholds for the following one. An ending without the prefix, or with a digit or code
 * that can't be read, comes back as it was.
 */
const BASE = 36;
const LARGEST_THRESHOLD = 26;

function nextBias(delta: number, length: number, isFirst: boolean): number {
  let rest = Math.floor(delta / (isFirst ? 700 : 2));
  rest += Math.floor(rest / length);
  let bias = 0;
  for (; rest > ((BASE - 1) * LARGEST_THRESHOLD) / 2; bias += BASE) rest = Math.floor(rest / (BASE - 1));
  return bias + Math.floor((BASE * rest) / (rest + 38));
}

function digitOf(letter: string | undefined): number {
  const value = Number.parseInt(letter ?? '', BASE);
  return value < 10 ? value + 26 : value - 10;
}

/**
 * An ending in its own script. The browser hands over the address of an e-mail field in the ASCII form of RFC 3492
 * ("xn--…"), and offers no way back.
 */
export function readableEnding(ending: string): string {
  if (!ending.startsWith('xn--')) return ending;
  const encoded = ending.slice(4);
  const split = encoded.lastIndexOf('-');
  const letters = [...encoded.slice(0, Math.max(0, split))].map((letter) => letter.charCodeAt(0));
  let [code, place, bias] = [128, 0, 72];
  for (let at = split + 1; at < encoded.length; ) {
    const before = place;
    for (let weight = 1, step = BASE; ; step += BASE) {
      const digit = digitOf(encoded[at++]);
      // Past the end of the text digitOf gets undefined and gives NaN, so a number that is cut off
      // ends here too.
      if (Number.isNaN(digit)) return ending;
      place += digit * weight;
      const threshold = Math.min(Math.max(step - bias, 1), LARGEST_THRESHOLD);
      if (digit < threshold) break;
      weight *= BASE - threshold;
    }
    const length = letters.length + 1;
    bias = nextBias(place - before, length, before === 0);
    // For "xn--p1ai" the first jump is 960 with one possible slot: code 128 + 960 = 1088, "р", at
    // 0. The next brings place to 9 with two slots: code 1092, "ф", at 1.
    code += Math.floor(place / length);
    place %= length;
    if (code > 0x10ffff) return ending;
    letters.splice(place++, 0, code);
  }
  return String.fromCodePoint(...letters);
}
