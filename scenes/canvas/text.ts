import { clamp } from '#shared/limits.ts';

const FONT = "'Segoe UI', system-ui, -apple-system, sans-serif";
/** A name that would have to be smaller is cut. */
const LEAST_NAME_PX = 12;
/** A name that was scaled to its room may come out a hair wider. */
const ROUNDING_PX = 0.01;

export interface TextStyle {
  /** Weight and size, such as "800 18px". */
  font: string;
  color?: string;
  align?: CanvasTextAlign;
  /** A wider text is squeezed: for numbers and sentences, which must stay whole. */
  squeezeTo?: number;
  /** A wider text gets smaller, and then ends in an ellipsis: for names and titles. */
  cutTo?: number;
  /** For a text that stands on the bare picture. */
  outlined?: boolean;
}

export function setFont(c: CanvasRenderingContext2D, font: string): void {
  c.font = `${font} ${FONT}`;
}

export function measure(c: CanvasRenderingContext2D, words: string, font: string): number {
  setFont(c, font);
  return c.measureText(words).width;
}

/** Cuts whole code points, and keeps at least one. */
export function fitText(c: CanvasRenderingContext2D, words: string, font: string, maxWidth: number): string {
  if (measure(c, words, font) <= maxWidth + ROUNDING_PX) return words;
  const points = [...words];
  const cut = () => `${points.join('')}…`;
  while (points.length > 1 && c.measureText(cut()).width > maxWidth) points.pop();
  return cut();
}

/** How much smaller a name gets, to stay whole. */
function nameScale(c: CanvasRenderingContext2D, words: string, font: string, room: number): number {
  const [, size = ''] = font.split(' ');
  return clamp(room / measure(c, words, font), { min: LEAST_NAME_PX / Number.parseFloat(size), max: 1 });
}

/** On the alphabetic baseline, with a shadow. */
export function text(
  c: CanvasRenderingContext2D,
  words: string,
  x: number,
  y: number,
  style: TextStyle,
): void {
  const { font, color = '#fff', align = 'center', squeezeTo, cutTo, outlined } = style;
  const scale = cutTo ? nameScale(c, words, font, cutTo) : 1;
  // Isolated, an Arabic name has its ellipsis where it was cut.
  const shown = cutTo ? `\u2068${fitText(c, words, font, cutTo / scale)}\u2069` : words;
  c.save();
  setFont(c, font);
  c.translate(x, y);
  c.scale(scale, scale);
  c.fillStyle = color;
  c.textAlign = align;
  c.shadowColor = 'rgba(0,0,0,.6)';
  c.shadowBlur = 6;
  if (outlined) {
    c.strokeStyle = 'rgba(10,10,14,.85)';
    c.lineWidth = 3;
    c.lineJoin = 'round';
    c.setLineDash([]);
    c.strokeText(shown, 0, 0, squeezeTo);
  }
  c.fillText(shown, 0, 0, squeezeTo);
  c.restore();
}
