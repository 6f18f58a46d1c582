export interface LuckyColor {
  r: number;
  g: number;
  b: number;
  a: number;
}

const HEX = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i;
const RGBA = /^rgba?\(\s*(\d{1,3})\s*,\s*(\d{1,3})\s*,\s*(\d{1,3})\s*(?:,\s*(0|1|0?\.\d+)\s*)?\)$/i;
const TRAILING_ALPHA = /,\s*(0|1|0?\.\d+)\s*\)$/;
const DEFAULT_GLOW_ALPHA = 0.45;

/** Reads "#rrggbb", "rgb(…)" and "rgba(…)". */
export function parseLuckyColor(color: string): LuckyColor | null {
  const hex = HEX.exec(color.trim());
  const match = hex ?? RGBA.exec(color.trim());
  if (!match) return null;
  const [r = 0, g = 0, b = 0] = match.slice(1, 4).map((channel) => Number.parseInt(channel, hex ? 16 : 10));
  return Math.max(r, g, b) > 255 ? null : { r, g, b, a: Number(match[4] ?? 1) };
}

const BLACK: LuckyColor = { r: 0, g: 0, b: 0, a: 1 };

/** The colour at another opacity; black when it can't be read. */
export function hexToRgba(color: string, alpha: number): string {
  const { r, g, b } = parseLuckyColor(color) ?? BLACK;
  return `rgba(${r}, ${g}, ${b}, ${alpha})`;
}

/** For `rgb(var(--…) / 0.5)` in a style sheet, so that the opacity can stand there. */
export function rgbChannels(color: string): string {
  const { r, g, b } = parseLuckyColor(color) ?? BLACK;
  return `${r} ${g} ${b}`;
}

/** How strongly a theme's glow shines, so that the streamer's own accent can shine alike. */
export const glowAlpha = (glow: string): number =>
  Number(TRAILING_ALPHA.exec(glow)?.[1] ?? DEFAULT_GLOW_ALPHA);

/** As WCAG 2 defines it; NaN when the colour can't be read. */
export function relativeLuminance(color: string): number {
  const parsed = parseLuckyColor(color);
  if (!parsed) return Number.NaN;
  const linear = (channel: number) => {
    const share = channel / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  };
  return 0.2126 * linear(parsed.r) + 0.7152 * linear(parsed.g) + 0.0722 * linear(parsed.b);
}

/** Mixes `share` of the second colour into the first, which stays as it is when either can't be read. */
export function mixHex(first: string, second: string, share = 0.5): string {
  const from = parseLuckyColor(first);
  const to = parseLuckyColor(second);
  if (!from || !to) return first;
  const mix = (channel: keyof LuckyColor) => Math.round(from[channel] * (1 - share) + to[channel] * share);
  return `rgb(${mix('r')}, ${mix('g')}, ${mix('b')})`;
}
