import type { BannerItem } from '#shared/banner/banner-overlay.ts';
import {
  bannerSceneSize,
  BANNER_CANVAS_WIDTH as STAGE_W,
  verticalGeometry,
} from '#shared/banner/banner-sizes.ts';
import type { BannerLayout, BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { BANNER_LAYOUTS, effectiveBannerLayout, normalizeBannerStyle } from '#shared/banner/banner-style.ts';
import { clamp } from '#shared/limits.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

export const LAYOUT_NAMES: Record<BannerLayout, TextKey> = {
  scenes: textKey('Scenes'),
  carousel: textKey('Carousel'),
  vertical: textKey('Vertical'),
};

/** A stored style as the stage needs it: whole. */
export const fullStyle = normalizeBannerStyle;

export const designIndexOf = ({ layout }: Partial<BannerStyleV2>): number =>
  BANNER_LAYOUTS.indexOf(effectiveBannerLayout(layout));

/** From the last design on to the first, and back. */
export const stepDesign = (index: number, direction: 1 | -1): number =>
  (index + direction + BANNER_LAYOUTS.length) % BANNER_LAYOUTS.length;

interface Placing<Card> {
  /** The banner's cards in its order, the hidden ones too. */
  items: readonly Card[];
  draft: Card;
  /** The draft's id, once it is saved. */
  ownId?: string | null;
  /** Gift events' ids; they place a saved event that has no card. */
  order: readonly string[];
}

/** The cards that are shown, with the draft in its place among them. */
export function previewContext<Card extends Pick<BannerItem, 'id' | 'showOnBanner'>>({
  items,
  draft,
  ownId,
  order,
}: Placing<Card>) {
  const others = items.filter(({ id, showOnBanner }) => id !== ownId && showOnBanner);
  const ids = items.map(({ id }) => id);
  const sequence = ownId && [ids, order].find((list) => list.includes(ownId));
  const placeAfter = (id: string) => others.findIndex((card) => card.id === id) + 1;
  const index = sequence
    ? (sequence.slice(0, sequence.indexOf(ownId)).map(placeAfter).findLast(Boolean) ?? 0)
    : others.length;
  return { list: others.toSpliced(index, 0, draft), index };
}

/** What is drawn around the card at `index`: its neighbours in the carousel, else its page. */
export function previewItems<Card>(
  list: readonly Card[],
  index: number,
  layout: BannerLayout,
  style: BannerStyleV2,
) {
  const size = bannerSceneSize({ ...style, layout });
  const from = layout === 'carousel' ? Math.max(0, index - 2) : index - (index % size);
  return { items: list.slice(from, layout === 'carousel' ? index + 3 : from + size), focus: index - from };
}

/** The preview pans over a short canvas, however tall the real one is. */
export const previewStyle = (
  style: BannerStyleV2,
  layout: BannerLayout,
  reducedMotion: boolean,
): BannerStyleV2 => ({
  ...style,
  layout,
  backgroundMotion: style.backgroundMotion && !reducedMotion,
  ...(layout === 'vertical' && { verticalHeight: 520 }),
});

const ZOOM = { min: 0.3, max: 1 };

/** The zoom at which one card is readable in the view, with a little of its neighbours. */
export function previewScale(
  layout: BannerLayout,
  style: BannerStyleV2,
  width: number,
  height: number,
): number {
  if (width <= 0 || height <= 0) return 0.25;
  if (layout === 'vertical') {
    const { columnWidth, cardHeight } = verticalGeometry(previewStyle(style, layout, false), 2);
    return clamp(Math.min((0.7 * width) / columnWidth, (0.6 * height) / cardHeight), ZOOM);
  }
  const cardHeight = style.carouselGiftSize + 8 + 2.2 * style.carouselTextSize;
  const cardWidth = Math.max(style.carouselGiftSize, Math.min(style.carouselTextCap, 180));
  return clamp(Math.min((0.72 * height) / cardHeight, (0.62 * width) / cardWidth), ZOOM);
}

/** The stage's height where no other is given. */
const STAGE_H = 524;

/** Centres what fits; of what doesn't, it brings the point to the middle without showing anything beyond the edge. */
const panAxis = (point: number, size: number, view: number): number =>
  size <= view ? (view - size) / 2 : clamp(view / 2 - point, { min: view - size, max: 0 });

/** Where a scaled stage lies in a smaller view that is to show one point of it. */
export const panTo = (
  x: number,
  y: number,
  scale: number,
  viewWidth: number,
  viewHeight: number,
  stageHeight = STAGE_H,
) => ({
  x: panAxis(x, STAGE_W * scale, viewWidth),
  y: panAxis(y, stageHeight * scale, viewHeight),
});

const CARDS: Record<BannerLayout, string> = {
  scenes: '.bv2-obs-static-scene .bv2-obs-marquee-gift',
  // The strip is drawn several times over; the first set is enough.
  carousel: '.bv2-obs-marquee-set:first-child .bv2-obs-marquee-gift',
  vertical: '.bv2-obs-vcard',
};
/** Finds the cards that the stage has drawn, in their order. */
export const cardSelector = (layout: BannerLayout): string => CARDS[layout];

export interface Point {
  x: number;
  y: number;
}

/** In the stage's own pixels: offsets ignore its scale and its animations. */
export function centreOf(card: HTMLElement): Point {
  const root = card.closest('.bv2-obs-root');
  const centre = { x: card.offsetWidth / 2, y: card.offsetHeight / 2 };
  for (let box: Element | null = card; box instanceof HTMLElement && box !== root; box = box.offsetParent) {
    centre.x += box.offsetLeft;
    centre.y += box.offsetTop;
  }
  return centre;
}
