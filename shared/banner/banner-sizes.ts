import { FONT_WIDTHS } from '../font-widths/banner.ts';
import { clamp } from '../limits.ts';
import { fitLines, joinLines } from '../text-wrap.ts';
import type { BannerStyleV2 } from './banner-style.ts';
import { effectiveBannerLayout } from './banner-style.ts';

export const BANNER_CANVAS_WIDTH = 1080;
export const BANNER_VERTICAL_HEIGHTS: readonly number[] = [520, 960, 1920];
export const BANNER_SOURCE_SIZE = { width: 800, height: 600 };
/** The tallest canvas that fits the standard browser source. */
const STANDARD_HEIGHT = 520;
const STRIP_PADDING = 34;
const VERTICAL_PADDING = 16;
const LINE_EM = 1.1;
const MIN_LABEL_PX = 8;
const MIN_LABEL_SHARE = 0.6;
/** Wide letters are condensed rather than a name cut. */
const LEAST_SQUEEZE = 0.65;

const isVertical = ({ layout }: BannerStyleV2) => effectiveBannerLayout(layout) === 'vertical';

export function bannerStripHeight(style: BannerStyleV2): number {
  const text = style.carouselTextSize;
  const label = 8 + 2.2 * text;
  const meta = style.showGiftName || style.showCoinValue ? 4 + text * 0.66 * 1.05 : 0;
  return Math.ceil(style.carouselGiftSize + label + meta + 2 * STRIP_PADDING);
}

export function bannerCanvasSize(style: BannerStyleV2) {
  const tall = BANNER_VERTICAL_HEIGHTS.includes(style.verticalHeight)
    ? style.verticalHeight
    : STANDARD_HEIGHT;
  return { width: BANNER_CANVAS_WIDTH, height: isVertical(style) ? tall : bannerStripHeight(style) };
}

export const bannerNeedsCustomSize = (style: BannerStyleV2): boolean =>
  isVertical(style) && bannerCanvasSize(style).height > STANDARD_HEIGHT;

/** The size that the streamer gives the browser source. */
export const bannerSourceSize = (style: BannerStyleV2) =>
  bannerNeedsCustomSize(style) ? bannerCanvasSize(style) : BANNER_SOURCE_SIZE;

/** Stored counts are unchecked, and paging by 0 would never end. */
const atLeastOne = (count: number): number => (count >= 1 ? Math.floor(count) : 1);

/** Cards on one page. */
export const bannerSceneSize = (style: BannerStyleV2): number =>
  isVertical(style) ? 2 * atLeastOne(style.verticalCardsPerSide) : atLeastOne(style.sceneCardsPerScene);

/** Without cards there is one empty page. */
export function chunkBannerItems<Card>(cards: readonly Card[], pageSize: number): Card[][] {
  const size = atLeastOne(pageSize);
  const length = Math.max(1, Math.ceil(cards.length / size));
  return Array.from({ length }, (_, page) => cards.slice(page * size, (page + 1) * size));
}

/** The carousel shows all cards at once. */
export const bannerPages = <Card>(cards: readonly Card[], style: BannerStyleV2): Card[][] =>
  chunkBannerItems(cards, style.layout === 'carousel' ? cards.length : bannerSceneSize(style));

export function splitVerticalCards<Card>(cards: readonly Card[]) {
  const half = Math.ceil(cards.length / 2);
  return { left: cards.slice(0, half), right: cards.slice(half) };
}

export function verticalGeometry(style: BannerStyleV2, cardCount: number) {
  const { width, height } = bannerCanvasSize(style);
  const columnWidth = (width * clamp(style.verticalColumnWidth, { min: 15, max: 48 })) / 100;
  const rows = atLeastOne(Math.min(style.verticalCardsPerSide, Math.ceil(cardCount / 2)));
  const room = height - 2 * VERTICAL_PADDING - Math.max(0, style.verticalGap) * (rows - 1);
  return { columnWidth, rows, cardHeight: Math.max(24, Math.min(room / rows, 0.42 * columnWidth)) };
}

/** Half of an outline lies under its letters: over a picture it needs more, and none stays none. */
const OUTLINE_OVER_PICTURE = 2.2;

/** What the outlines are wider than set, in pixels. */
export const bannerOutlineExtra = (style: BannerStyleV2): number =>
  style.textOutlineWidth > 0 && (isVertical(style) || style.backgroundPreset === 'transparent')
    ? OUTLINE_OVER_PICTURE
    : 0;

/** The room that a label's outline needs at each side of a vertical card. */
export const verticalLabelInset = (style: BannerStyleV2): number =>
  1.6 * Math.max(0, style.textOutlineWidth) + bannerOutlineExtra(style) + 2;

export interface LabelBox {
  width: number;
  /** Of a strip's card, which has two lines, when absent. */
  height?: number;
}

/** A label's size and its lines, two at least. It shrinks somewhat before it is broken or cut. */
export function fitLabelPx(label: string, { width, height = 0 }: LabelBox, basePx: number, font = '') {
  const minPx = Math.max(MIN_LABEL_PX, MIN_LABEL_SHARE * basePx);
  const roomAt = (px: number) => ({
    lineEm: width / px,
    maxLines: Math.max(2, Math.floor(height / (LINE_EM * px))),
  });
  // As the style sheets set it.
  const lettering = { font: FONT_WIDTHS[font], spacing: 0.02, capitals: true };
  const box = { maxPx: basePx, minPx, stepPx: 0.5, leastSqueeze: LEAST_SQUEEZE, roomAt };
  const { px, lines, squeeze } = fitLines(label, box, lettering);
  return { px, text: joinLines(lines), squeeze };
}
