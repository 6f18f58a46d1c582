import type { BannerColors } from './banner-backgrounds.ts';
import { BANNER_BACKGROUND_COLORS } from './banner-backgrounds.ts';

export const BANNER_LAYOUTS = ['scenes', 'carousel', 'vertical'] as const;
export type BannerLayout = (typeof BANNER_LAYOUTS)[number];

const DEFAULT_BANNER_LAYOUT: BannerLayout = 'scenes';

export const BANNER_PAGE_TRANSITIONS = ['none', 'fade', 'slide', 'rise'] as const;
export type BannerTransition = (typeof BANNER_PAGE_TRANSITIONS)[number];
export const BANNER_PAGE_TRANSITION_SPEEDS = ['quick', 'smooth', 'slow'] as const;
export type BannerTransitionSpeed = (typeof BANNER_PAGE_TRANSITION_SPEEDS)[number];
const BANNER_PAGE_TRANSITION_MS = { quick: 300, smooth: 600, slow: 1200 };

export const pageTransitionMs = (speed: BannerTransitionSpeed): number =>
  BANNER_PAGE_TRANSITION_MS[BANNER_PAGE_TRANSITION_SPEEDS.includes(speed) ? speed : 'smooth'];

export const BANNER_FONTS: readonly string[] = [
  'Luckiest Guy',
  'Bangers',
  'Titan One',
  'Lilita One',
  'Fredoka One',
  'Chewy',
  'Rubik Mono One',
  'Impact',
  'Arial Black',
];

/** How the banner's cards look. Sizes are pixels of a canvas that is 1080 wide. */
export type BannerStyleV2 = {
  /** Older records have other layouts: see `effectiveBannerLayout`. */
  layout: string;
  boxDesign: string;
  backgroundPreset: string;
  backgroundColors: BannerColors;
  backgroundMotion: boolean;
  fontFamily: string;
  primaryColor: string;
  secondaryColor: string;
  textColor: string;
  textOutlineColor: string;
  textOutlineWidth: number;
  giftSize: number;
  textSize: number;
  boxGapX: number;
  boxGapY: number;
  maxBoxesPerScene: number;
  sceneCardsPerScene: number;
  /** Seconds for each page. */
  sceneDuration: number;
  /** Seconds in which the strip moves by the width of the canvas. */
  carouselSpeed: number;
  carouselGap: number;
  carouselGiftSize: number;
  carouselTextSize: number;
  carouselTextCap: number;
  showGiftName: boolean;
  showCoinValue: boolean;
  triggerEffect: 'pulse' | 'glow' | 'none';
  likePulse: boolean;
  verticalHeight: number;
  verticalCardsPerSide: number;
  /** In percent of the canvas. */
  verticalColumnWidth: number;
  verticalGap: number;
  verticalTransition: BannerTransition;
  verticalTransitionSpeed: BannerTransitionSpeed;
  verticalLeftGiftX: number;
  verticalLeftTextX: number;
  verticalRightTextX: number;
  verticalRightGiftX: number;
  /** Null, here and below: as in the other layouts. */
  verticalLeftTextColor: string | null;
  verticalRightTextColor: string | null;
  verticalLeftOutlineColor: string | null;
  verticalRightOutlineColor: string | null;
};

/** What is stored: the classic look at the top level, and the current one in `v2`. */
export type BannerStyle = Partial<BannerStyleV2> & { v2?: Partial<BannerStyleV2> };

/** What both looks begin with. */
const COMMON = {
  boxDesign: 'boxes2',
  backgroundPreset: 'streamGlow',
  backgroundColors: BANNER_BACKGROUND_COLORS.streamGlow,
  backgroundMotion: false,
  fontFamily: 'Luckiest Guy',
  primaryColor: '#5865f2',
  secondaryColor: '#22d3ee',
  textColor: '#ffffff',
  textOutlineColor: '#050505',
  textOutlineWidth: 0.8,
  giftSize: 54,
  textSize: 22,
  boxGapX: 14,
  boxGapY: 21,
  maxBoxesPerScene: 10,
  sceneCardsPerScene: 5,
  sceneDuration: 7,
  carouselSpeed: 18,
  carouselGap: 28,
  carouselGiftSize: 96,
  carouselTextSize: 22,
  carouselTextCap: 180,
} satisfies Partial<BannerStyleV2>;

/** The look of banners that know no other. */
export const CLASSIC_BANNER_STYLE = { ...COMMON, layout: 'carousel' };

export const DEFAULT_BANNER_STYLE: BannerStyleV2 = {
  ...COMMON,
  layout: DEFAULT_BANNER_LAYOUT,
  showGiftName: false,
  showCoinValue: false,
  triggerEffect: 'pulse',
  likePulse: false,
  verticalHeight: 520,
  verticalCardsPerSide: 5,
  verticalColumnWidth: 26,
  verticalGap: 8,
  verticalTransition: 'none',
  verticalTransitionSpeed: 'smooth',
  verticalLeftGiftX: 0,
  verticalLeftTextX: 0,
  verticalRightTextX: 0,
  verticalRightGiftX: 0,
  verticalLeftTextColor: null,
  verticalRightTextColor: null,
  verticalLeftOutlineColor: null,
  verticalRightOutlineColor: null,
};

export const effectiveBannerLayout = (layout: string | undefined): BannerLayout =>
  BANNER_LAYOUTS.find((known) => known === layout) ?? DEFAULT_BANNER_LAYOUT;

/** Fills in what a stored style lacks. */
export const normalizeBannerStyle = (style: Partial<BannerStyleV2> | null | undefined): BannerStyleV2 => ({
  ...DEFAULT_BANNER_STYLE,
  ...Object.fromEntries(Object.entries(style ?? {}).filter(([, value]) => value !== undefined)),
});

/** A record from before `v2` is read from its classic fields. */
export function bannerStyleV2Of(
  stored: BannerStyle | null | undefined,
): BannerStyleV2 & { layout: BannerLayout } {
  const { v2, ...classic } = stored ?? {};
  const style = normalizeBannerStyle(v2 && typeof v2 === 'object' ? v2 : classic);
  return { ...style, layout: effectiveBannerLayout(style.layout) };
}

/** The classic fields stay as stored; a banner without a stored look gets the classic defaults. */
export const withBannerStyleV2 = (stored: BannerStyle | null, v2: BannerStyleV2): BannerStyle => ({
  ...(stored ?? CLASSIC_BANNER_STYLE),
  v2: { ...v2 },
});
