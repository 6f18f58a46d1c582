/*
 * Shows a page of cards in two columns and runs the change from one page to the next.
 * BannerVerticalPages compares the incoming items with those it showed last, and keeps the former
 * page in state until a timer removes it. Meanwhile both pages are in the document, one with the
 * phase `leave` and one with `enter`, and the stylesheet does the moving. Each page works out its
 * own sizes from its own number of cards.
 */
import type { CSSProperties } from 'react';
import { useEffect, useState } from 'react';
import {
  fitLabelPx,
  splitVerticalCards,
  verticalGeometry,
  verticalLabelInset,
} from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { pageTransitionMs } from '#shared/banner/banner-style.ts';
import { cx } from '#shared/cx.ts';
import { clamp } from '#shared/limits.ts';
import type { LayoutProps, StageCard } from './card.tsx';
import { CardArt, CardMeta, CardName, pageKeyOf } from './card.tsx';
import { fxClass } from './card-effects.ts';
import './vertical.css';

type Variables = CSSProperties & Record<`--${string}`, string>;

/**
 * Everything follows from the card height. With a height of 100, a gift size of 96 and a text size
 * of 22, the art is 92 px, the label 26 px, and a shown name or coin line takes 20 px from the
 * label's height.
 */
function pageSizes(style: BannerStyleV2, cardCount: number) {
  const { columnWidth, cardHeight } = verticalGeometry(style, cardCount);
  // 96 is the neutral gift size. A size of 24 would give 0.25 and is held at 0.5; from 120 upwards
  // the scale stays at 1.25.
  const giftScale = clamp(style.carouselGiftSize / 96, { min: 0.5, max: 1.25 });
  const art = 0.92 * cardHeight * giftScale;
  const inset = verticalLabelInset(style);
  // Large art in a narrow column could leave no width or a negative one, so the fitting gets at
  // least 40 px.
  const textWidth = Math.max(40, columnWidth - art - 0.26 * cardHeight - 2 * inset);
  const labelPx = (0.26 * cardHeight * style.carouselTextSize) / 22;
  // One line is reserved, whether the name, the coins or both are shown.
  const metaHeight = style.showGiftName || style.showCoinValue ? 0.77 * labelPx : 0;
  const labelBox = { width: textWidth, height: cardHeight - metaHeight };
  const variables: Variables = {
    '--v-col-w': `${columnWidth}px`,
    '--v-card-h': `${cardHeight}px`,
    '--v-art': `${art}px`,
    '--v-gap': `${style.verticalGap}px`,
    '--v-label-px': `${labelPx}px`,
    '--v-label-inset': `${inset}px`,
    '--v-page-ms': `${pageTransitionMs(style.verticalTransitionSpeed)}ms`,
  };
  return { labelBox, labelPx, variables };
}

/** A side's own colours take the place of the stage's. */
const sideVariables = (style: BannerStyleV2, side: 'Left' | 'Right'): Variables => ({
  '--v-gift-x': `${style[`vertical${side}GiftX`]}px`,
  '--v-text-x': `${style[`vertical${side}TextX`]}px`,
  '--banner-text': style[`vertical${side}TextColor`] ?? style.textColor,
  '--banner-outline': style[`vertical${side}OutlineColor`] ?? style.textOutlineColor,
});

/** One page: a column at each edge, and the middle clear for the camera. */
function BannerVertical({ items, style, fired, phase }: LayoutProps & { phase?: 'enter' | 'leave' }) {
  const { left, right } = splitVerticalCards(items);
  // Sized by the whole page and not by one column, so that both sides get equal cards.
  const { labelBox, labelPx, variables } = pageSizes(style, items.length);
  // A leaving page gives up its card ids and is hidden from screen readers, so a lookup by id
  // can't find a card that is on its way out.
  const isLeaving = phase === 'leave';
  const card = (item: StageCard) => (
    <div
      key={item.id}
      className={cx('bv2-obs-vcard', `bv2-obs-vcard--${item.trigger}`, fxClass(style, fired, item.id))}
      data-card-id={isLeaving ? undefined : item.id}
    >
      <div className="bv2-obs-vart bv2-obs-art">
        <CardArt item={item} />
      </div>
      <div className="bv2-obs-vtext">
        <CardMeta item={item} style={style} />
        {item.showText && (
          <CardName
            fit={fitLabelPx(item.eventLabel, labelBox, labelPx, style.fontFamily)}
            className="bv2-obs-vlabel"
          />
        )}
      </div>
    </div>
  );
  return (
    <div
      className={cx('bv2-obs-vertical', phase && `bv2-obs-vertical--${phase}`)}
      style={variables}
      aria-hidden={isLeaving || undefined}
    >
      <div className="bv2-obs-vcol bv2-obs-vcol--left" style={sideVariables(style, 'Left')}>
        {left.map(card)}
      </div>
      <div className="bv2-obs-vcol bv2-obs-vcol--right" style={sideVariables(style, 'Right')}>
        {right.map(card)}
      </div>
    </div>
  );
}

/** Keeps the former page for as long as it takes to leave. */
export function BannerVerticalPages({ items, style, fired }: LayoutProps) {
  // The items of the last render, which become the leaving page when the key changes.
  const [shown, setShown] = useState(items);
  const [leaving, setLeaving] = useState<readonly StageCard[] | null>(null);
  const pageKey = pageKeyOf(items);
  const hasTransition = style.verticalTransition !== 'none';
  // Setting state while rendering makes React render again at once, before the new page could
  // appear without the old one. The next pass finds `shown` equal to `items`, so it doesn't loop.
  if (shown !== items) {
    setShown(items);
    // A new array with the same key only refreshes `shown`, and a page that is leaving goes on
    // undisturbed.
    if (pageKeyOf(shown) !== pageKey) setLeaving(hasTransition ? shown : null);
  }

  const lengthMs = pageTransitionMs(style.verticalTransitionSpeed);
  useEffect(() => {
    if (!leaving) return;
    // The extra 50 ms let the animation finish before its page is removed. If the page turns again
    // meanwhile, the cleanup stops this timer and the newer leaving page gets its full time.
    const timer = setTimeout(() => setLeaving(null), lengthMs + 50);
    return () => clearTimeout(timer);
  }, [leaving, lengthMs]);

  // Switching the transition off midway hides the leaving page at once. The pages are keyed by
  // their cards, so React keeps a page's elements when it goes from current to leaving; that page
  // gets no firings, and so starts no effects.
  const former = hasTransition ? leaving : null;
  return (
    <div className={cx('bv2-obs-vpages', former && `bv2-obs-vpages--${style.verticalTransition}`)}>
      {former && <BannerVertical key={pageKeyOf(former)} items={former} style={style} phase="leave" />}
      <BannerVertical
        key={pageKey}
        items={items}
        style={style}
        fired={fired}
        phase={former ? 'enter' : undefined}
      />
    </div>
  );
}
