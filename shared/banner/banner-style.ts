const BANNER_LAYOUTS = ['scenes', 'carousel', 'vertical'] as const;
export type BannerLayout = (typeof BANNER_LAYOUTS)[number];

export type BannerTransition = 'none' | 'fade' | 'slide' | 'rise';
export type BannerTransitionSpeed = 'quick' | 'smooth' | 'slow';

/** How the banner's cards look. Sizes are pixels of a canvas that is 1080 wide. */
export type BannerStyleV2 = {
  /** Older records have other layouts: see `effectiveBannerLayout`. */
  layout: string;
  boxDesign: string;
  backgroundPreset: string;
  backgroundColors: readonly [string, string, string];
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

/** What both looks begin with. */
const COMMON = {
  boxDesign: 'boxes2',
  backgroundPreset: 'streamGlow',
  backgroundColors: ['#6d28d9', '#2563eb', '#06b6d4'],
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

const DEFAULT_BANNER_STYLE: BannerStyleV2 = {
  ...COMMON,
  layout: 'scenes',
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
  BANNER_LAYOUTS.find((known) => known === layout) ?? 'scenes';

/** Fills in what a stored style lacks. */
export const normalizeBannerStyle = (style: Partial<BannerStyleV2> | null | undefined): BannerStyleV2 => ({
  ...DEFAULT_BANNER_STYLE,
  ...Object.fromEntries(Object.entries(style ?? {}).filter(([, value]) => value !== undefined)),
});
