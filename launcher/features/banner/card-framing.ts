import type { Translate } from '#launcher/kit/text.ts';
import type { BannerLayout, BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { effectiveBannerLayout, normalizeBannerStyle } from '#shared/banner/banner-style.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

/** One way to show the banner's cards. */
export interface BannerDesign {
  id: string;
  layout: BannerLayout;
  boxDesign: string | null;
}

/** In the order in which the arrows go through them. */
const BANNER_DESIGNS: readonly BannerDesign[] = [
  { id: 'scenes', layout: 'scenes', boxDesign: null },
  { id: 'carousel', layout: 'carousel', boxDesign: null },
  { id: 'vertical', layout: 'vertical', boxDesign: null },
];

const LAYOUT_NAMES: Record<BannerLayout, TextKey> = {
  scenes: textKey('Scenes'),
  carousel: textKey('Carousel'),
  vertical: textKey('Vertical'),
};
const BOX_DESIGN_NAMES: ReadonlyMap<string, TextKey> = new Map([
  ['boxes2', textKey('Glossy soft')],
  ['boxes3', textKey('Layered shine')],
  ['boxes4', textKey('Bright rim')],
  ['boxes5', textKey('Deep glass')],
  ['boxes6', textKey('Rounded glow')],
]);

export function designName({ layout, boxDesign }: BannerDesign, t: Translate): string {
  const box = BOX_DESIGN_NAMES.get(boxDesign ?? '');
  const name = t(LAYOUT_NAMES[layout]);
  return box ? `${name} · ${t(box)}` : name;
}

/** A stored style as the stage needs it: whole. */
export const fullStyle = normalizeBannerStyle;

export const designIndexOf = ({ layout }: Partial<BannerStyleV2>): number =>
  Math.max(
    0,
    BANNER_DESIGNS.findIndex((design) => design.layout === effectiveBannerLayout(layout)),
  );

/** From the last design on to the first, and back. */
export const stepDesign = (index: number, direction: 1 | -1): number =>
  (index + direction + BANNER_DESIGNS.length) % BANNER_DESIGNS.length;

/** The stage in its own pixels; `STAGE_H` where no other height is given. */
const STAGE_W = 1080;
const STAGE_H = 524;

const clamp = (value: number, low: number, high: number): number => Math.min(high, Math.max(low, value));

/** Centres what fits; of what doesn't, it brings the point to the middle without showing anything beyond the edge. */
const panAxis = (point: number, size: number, view: number): number =>
  size <= view ? (view - size) / 2 : clamp(view / 2 - point, view - size, 0);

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
export const cardSelector = ({ layout }: Pick<BannerDesign, 'layout'>): string => CARDS[layout];
