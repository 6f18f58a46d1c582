/*
 * Builds a banner card from its picture, an optional line with gift name and price, and a fitted
 * label, and lays a page of cards out in equal columns. The scene works out how wide a label may
 * be, and the card takes off the padding and lets `fitLabelPx` choose size, text and squeeze. The
 * counts in `fired` pass through to `fxClass`, which picks the effect's class.
 */
import type { CSSProperties } from 'react';
import { formatCoinValue } from '#shared/banner/banner-counts.ts';
import type { BannerItem } from '#shared/banner/banner-overlay.ts';
import { BANNER_CANVAS_WIDTH, fitLabelPx } from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { cx } from '#shared/cx.ts';
import { Picture } from '../common/picture.tsx';
import { CoinGlyph, FollowBadge, GiftBadge, LikeBadge } from './badges.tsx';
import type { FiredCards } from './card-effects.ts';
import { fxClass } from './card-effects.ts';
import './card.css';

const SCENE_PADDING = 52;
/** Names of neighbouring columns never touch. */
const LABEL_GAP = 12;
/** At each side, as in the style sheet. */
const LABEL_PADDING_EM = 0.12;

/** One gift event as viewers see it. */
export type StageCard = Pick<
  BannerItem,
  | 'id'
  | 'trigger'
  | 'eventLabel'
  | 'triggerLabel'
  | 'giftIconUrl'
  | 'giftCoins'
  | 'likesRequired'
  | 'showText'
>;

/**
 * A trigger that is neither "like" nor "gift" gets the follow badge. A missing like count is drawn
 * as 0.
 */
export function CardArt({ item: { trigger, giftIconUrl, likesRequired } }: { item: StageCard }) {
  if (trigger === 'like') return <LikeBadge count={likesRequired ?? 0} />;
  if (trigger !== 'gift') return <FollowBadge />;
  return <Picture src={giftIconUrl} fallback={<GiftBadge />} />;
}

interface NameProps {
  fit: ReturnType<typeof fitLabelPx>;
  className: string;
}

export function CardName({ fit: { px, text, squeeze }, className }: NameProps) {
  // Below 1 the text has to be narrowed as well; the class marks this, and the style sheet can
  // read the factor from `--squeeze`.
  const isCondensed = squeeze < 1;
  const style: CSSProperties & Record<`--${string}`, number> = { fontSize: px, '--squeeze': squeeze };
  return (
    <span className={cx('bv2-obs-name', isCondensed && 'bv2-obs-name--condensed', className)} style={style}>
      {text}
    </span>
  );
}

interface MetaProps {
  item: StageCard;
  style: Pick<BannerStyleV2, 'showGiftName' | 'showCoinValue'>;
}

/** What the gift is called and what it costs, as far as the streamer wants it shown. */
export function CardMeta({ item: { trigger, triggerLabel, giftCoins }, style }: MetaProps) {
  const name = style.showGiftName && triggerLabel;
  // Compared with null further down, so a price of 0 is still shown while a missing one is not.
  const coins = style.showCoinValue ? (giftCoins ?? null) : null;
  if (trigger !== 'gift' || !(name || coins !== null)) return null;
  return (
    <div className="bv2-obs-meta">
      {name && <span className="bv2-obs-meta-name">{name}</span>}
      {coins !== null && (
        <span className="bv2-obs-coins">
          <CoinGlyph />
          {formatCoinValue(coins)}
        </span>
      )}
    </div>
  );
}

interface CardProps {
  item: StageCard;
  style: BannerStyleV2;
  fired?: FiredCards;
  /** The label's widest, in pixels. */
  labelWidth?: number;
}

/** A card of the layouts in which cards stand side by side. */
export function BannerCarouselGift({ item, style, fired, labelWidth = style.carouselTextCap }: CardProps) {
  const textSize = style.carouselTextSize;
  // The padding grows with the text size: at a width of 200 and a size of 50, 2 × 0.12 × 50 = 12
  // goes to padding and 188 is left for the text.
  const room = labelWidth - 2 * LABEL_PADDING_EM * textSize;
  const fit = fitLabelPx(item.eventLabel, { width: room }, textSize, style.fontFamily);
  const variables: CSSProperties & Record<`--${string}`, string> = {
    '--banner-label-width': `${labelWidth}px`,
  };
  return (
    <div
      className={cx(
        'bv2-obs-marquee-gift',
        `bv2-obs-marquee-gift--${item.trigger}`,
        !item.showText && 'bv2-obs-marquee-gift--no-text',
        fxClass(style, fired, item.id),
      )}
      style={variables}
      data-card-id={item.id}
    >
      <div className="bv2-obs-art">
        <CardArt item={item} />
      </div>
      <CardMeta item={item} style={style} />
      <CardName fit={fit} className="bv2-obs-label" />
    </div>
  );
}

export interface LayoutProps {
  items: readonly StageCard[];
  style: BannerStyleV2;
  fired?: FiredCards;
}

/** One page of cards, side by side across the stage. */
export function BannerStaticScene({ items, style, fired }: LayoutProps) {
  // Without items the division gives Infinity; the cap below then decides the width, and no card
  // is drawn.
  const column = (BANNER_CANVAS_WIDTH - 2 * SCENE_PADDING) / items.length;
  // Each label gives up the gap once, so neighbours that fill their columns still stand 12 apart.
  const labelWidth = Math.min(column - LABEL_GAP, style.carouselTextCap);
  return (
    <div className="bv2-obs-static-scene" style={{ paddingInline: SCENE_PADDING }}>
      {items.map((item) => (
        <BannerCarouselGift key={item.id} {...{ item, style, fired, labelWidth }} />
      ))}
    </div>
  );
}

/**
 * The key depends on the order too: the same cards arranged differently make a different page.
 */
export const pageKeyOf = (items: readonly StageCard[]): string => items.map(({ id }) => id).join('|');
