import { drawCoin } from '../canvas/figures.ts';
import { picture } from '../canvas/pictures.ts';
import { circle, stroke } from '../canvas/shapes.ts';
import { GIFT_BODY } from './physics/jar.ts';

/** Pictures overlap their neighbours a little, so that the pile looks packed. */
const PICTURE_TO_BODY = 1.16 / GIFT_BODY;

function render(image: HTMLImageElement | null, r: number, ratio: number): HTMLCanvasElement {
  const drawn = 2 * r * PICTURE_TO_BODY;
  const side = Math.ceil(drawn + 2 * Math.ceil(10 * ratio));
  const sprite = Object.assign(document.createElement('canvas'), { width: side, height: side });
  const c = sprite.getContext('2d');
  if (!c) return sprite;
  c.translate(side / 2, side / 2);
  c.imageSmoothingQuality = 'high';
  c.shadowColor = 'rgba(20, 10, 30, 0.38)';
  c.shadowBlur = 7 * ratio;
  c.shadowOffsetY = 3 * ratio;
  if (image) {
    c.drawImage(image, -drawn / 2, -drawn / 2, drawn, drawn);
  } else {
    drawCoin(c, 0, 0, r);
    c.shadowColor = 'transparent';
    circle(c, 0, 0, 0.66 * r);
    stroke(c, '#a8720a', 0.14 * r);
  }
  return sprite;
}

/** Each gift with its shadow, drawn once in canvas pixels, so that a frame only copies. */
export class SpriteCache {
  private readonly sprites = new Map<string, HTMLCanvasElement>();
  private ratio = 0;

  /** A coin while there is no picture. */
  get(address: string | null, r: number, ratio: number): HTMLCanvasElement {
    if (ratio !== this.ratio) this.sprites.clear();
    this.ratio = ratio;
    const image = picture(address);
    const key = `${image ? address : 'coin'}|${Math.round(2 * r * ratio)}`;
    const sprite = this.sprites.get(key) ?? render(image, r * ratio, ratio);
    this.sprites.set(key, sprite);
    return sprite;
  }
}
