const FONT = "'Segoe UI', system-ui, -apple-system, sans-serif";

export interface TextStyle {
  /** Weight and size, such as "800 18px". */
  font: string;
  color?: string;
  align?: CanvasTextAlign;
  /** A wider text is squeezed: for numbers and sentences, which must stay whole. */
  squeezeTo?: number;
  /** A wider text ends in an ellipsis: for names and titles. */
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
  if (measure(c, words, font) <= maxWidth) return words;
  const points = [...words];
  const cut = () => `${points.join('')}…`;
  while (points.length > 1 && c.measureText(cut()).width > maxWidth) points.pop();
  return cut();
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
  const shown = cutTo ? fitText(c, words, font, cutTo) : words;
  c.save();
  setFont(c, font);
  c.fillStyle = color;
  c.textAlign = align;
  c.shadowColor = 'rgba(0,0,0,.6)';
  c.shadowBlur = 6;
  if (outlined) {
    c.strokeStyle = 'rgba(10,10,14,.85)';
    c.lineWidth = 3;
    c.lineJoin = 'round';
    c.setLineDash([]);
    c.strokeText(shown, x, y, squeezeTo);
  }
  c.fillText(shown, x, y, squeezeTo);
  c.restore();
}
