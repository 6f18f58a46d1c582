// Widths are estimated, never measured: a label fits alike on every screen, and before its font has loaded.

/** One unit, the width allowed for a narrow character. */
export const LUCKY_CHAR_WIDTH_EM = 0.58;
const LUCKY_WIDE_CHAR_UNITS = 1 / LUCKY_CHAR_WIDTH_EM;

/** East Asian scripts and pictographs, which take a whole em. */
const WIDE_RANGES = [
  [0x1100, 0x115f],
  [0x2e80, 0x303e],
  [0x3041, 0x33ff],
  [0x3400, 0x4dbf],
  [0x4e00, 0x9fff],
  [0xa000, 0xa4cf],
  [0xac00, 0xd7a3],
  [0xf900, 0xfaff],
  [0xfe30, 0xfe4f],
  [0xff00, 0xff60],
  [0xffe0, 0xffe6],
  [0x1f300, 0x1f64f],
  [0x1f900, 0x1f9ff],
  [0x20000, 0x3fffd],
] as const;

function isWide(char: string): boolean {
  const point = char.codePointAt(0) ?? 0;
  return WIDE_RANGES.some(([from, to]) => point >= from && point <= to);
}

const luckyCharUnits = (char: string): number => (isWide(char) ? LUCKY_WIDE_CHAR_UNITS : 1);

export const luckyTextUnits = (text: string): number =>
  [...text].reduce((sum, char) => sum + luckyCharUnits(char), 0);

const wordsOf = (label: string) => label.split(/\s+/).filter(Boolean);

export const normalizeLabel = (label: string): string => wordsOf(label).join(' ');

export function truncateLuckyText(text: string, maxUnits: number, ellipsis = false): string {
  if (luckyTextUnits(text) <= maxUnits) return text;
  let left = maxUnits - (ellipsis ? 1 : 0) + 1e-9;
  let kept = '';
  for (const char of text) {
    left -= luckyCharUnits(char);
    if (left < 0) break;
    kept += char;
  }
  return ellipsis ? `${kept.trimEnd()}…` : kept;
}

/** A greedy wrap, which breaks a word only when it is longer than a line. */
export function wrapLuckyLabel(label: string, charsPerLine: number): string[] {
  const width = Math.max(1, Math.floor(charsPerLine));
  const lines: string[] = [];
  let line = '';
  for (let word of wordsOf(label)) {
    if (line && luckyTextUnits(`${line} ${word}`) <= width) {
      line += ` ${word}`;
      continue;
    }
    if (line) lines.push(line);
    while (luckyTextUnits(word) > width) {
      const [firstChar = ''] = word;
      const piece = truncateLuckyText(word, width) || firstChar;
      lines.push(piece);
      word = word.slice(piece.length);
    }
    line = word;
  }
  return line ? [...lines, line] : lines;
}

/** Of the words that should stay whole; one with a wide character may break anywhere. */
export const longestWordUnits = (label: string): number =>
  Math.max(
    0,
    ...wordsOf(label)
      .filter((word) => ![...word].some(isWide))
      .map(luckyTextUnits),
  );
