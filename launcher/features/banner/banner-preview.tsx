/*
 * Draws the real banner stage at a readable zoom and shifts it until the wanted card is as near
 * the middle as the edges allow. The stage has to be in the document before a card can be
 * measured, so it is rendered hidden first. A layout effect then finds the card, works out the
 * offset and stores it, and the next render shows the stage there.
 */
import { useLayoutEffect, useState } from 'react';
import type { StageCard } from '#scenes/banner/card.tsx';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { bannerCanvasSize } from '#shared/banner/banner-sizes.ts';
import type { BannerLayout, BannerStyleV2 } from '#shared/banner/banner-style.ts';
import styles from './banner-preview.module.css';
import { BannerStage } from './banner-stage.tsx';
import type { Point } from './card-framing.ts';
import { cardSelector, centreOf, panTo, previewScale, previewStyle } from './card-framing.ts';

interface Props {
  style: BannerStyleV2;
  layout: BannerLayout;
  items: readonly StageCard[];
  /** Which of `items` is in the middle. */
  focus: number;
  reducedMotion: boolean;
}

/** Fills its positioned parent with the real banner, zoomed in on one card. */
export function BannerPreview({ style, layout, items, focus, reducedMotion }: Props) {
  // State and not a ref: the render that follows its arrival gives the element to `useBoxSize`.
  const [view, setView] = useState<HTMLElement | null>(null);
  const [pan, setPan] = useState<Point | null>(null);
  const { width, height } = useBoxSize(view);
  const shownStyle = previewStyle(style, layout, reducedMotion);
  const canvas = bannerCanvasSize(shownStyle);
  const zoom = previewScale(layout, style, width, height);

  // After every render, because a longer name moves the cards.
  useLayoutEffect(() => {
    if (!view || !width) return;
    // `focus` counts among the cards as drawn, so the selector must match one element for each
    // item, in order.
    const card = view.querySelectorAll<HTMLElement>(cardSelector(layout))[focus];
    const middle = { x: canvas.width / 2, y: canvas.height / 2 };
    const { x, y } = card ? centreOf(card) : middle;
    // A moving strip has no fixed place for a card, so only its height is taken from the card.
    const isMoving = layout === 'carousel' && !reducedMotion;
    const next = panTo((isMoving ? middle.x : x) * zoom, y * zoom, zoom, width, height, canvas.height);
    // `panTo` returns a new object each time; without this threshold the effect would set state
    // after every render and never settle.
    if (!pan || Math.abs(next.x - pan.x) >= 0.5 || Math.abs(next.y - pan.y) >= 0.5) setPan(next);
  });

  return (
    <div ref={setView} className={styles.view}>
      <div
        style={{
          width: canvas.width * zoom,
          ...(pan ? { translate: `${pan.x}px ${pan.y}px` } : { visibility: 'hidden' }),
        }}
      >
        <BannerStage style={shownStyle} items={items} still={reducedMotion} />
      </div>
    </div>
  );
}
