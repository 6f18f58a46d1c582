/*
 * Draws the banner at its full canvas size and scales the result to the width of the container.
 * The given style may be partial; it is normalized once, and everything below works from that
 * result. Sizes and colours go to the stylesheet as custom properties on the root, while the
 * layout decides which component receives the cards. With no cards, a translated label takes the
 * layout's place.
 */
import type { CSSProperties } from 'react';
import { useState } from 'react';
import { bannerCanvasSize, bannerOutlineExtra } from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { BANNER_FONTS, effectiveBannerLayout, normalizeBannerStyle } from '#shared/banner/banner-style.ts';
import { cx } from '#shared/cx.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { webFontHref, webFontSpec } from '#shared/web-fonts.ts';
import { useT } from '../common/text.ts';
import { useBoxSize } from '../common/use-box-size.ts';
import { useFontLinks } from '../common/use-font-links.ts';
import type { LayoutProps } from './card.tsx';
import { BannerStaticScene, pageKeyOf } from './card.tsx';
import { BannerCarousel } from './carousel.tsx';
import { BannerVerticalPages } from './vertical.tsx';
import './stage.css';

const NO_CARDS = textKey('No banner mappings yet');

/**
 * Lengths get their px here, so the stylesheet can use them as they are. The font family goes
 * through JSON.stringify because CSS wants a name such as Titan One in quotes. The properties are
 * inherited, so a layout can set one again further down, as the vertical columns do with the text
 * colours.
 */
const bannerStageVars = (
  style: BannerStyleV2,
  height: number,
): CSSProperties & Record<`--${string}`, string> => ({
  '--banner-h': `${height}px`,
  '--banner-font': JSON.stringify(style.fontFamily),
  '--banner-text': style.textColor,
  '--banner-outline': style.textOutlineColor,
  '--banner-outline-width': `${style.textOutlineWidth}px`,
  '--banner-outline-extra': `${bannerOutlineExtra(style)}px`,
  '--banner-carousel-gap': `${style.carouselGap}px`,
  '--banner-carousel-gift-size': `${style.carouselGiftSize}px`,
  '--banner-carousel-text-size': `${style.carouselTextSize}px`,
  '--banner-carousel-text-cap': `${style.carouselTextCap}px`,
  '--bg-color-1': style.backgroundColors[0],
  '--bg-color-2': style.backgroundColors[1],
  '--bg-color-3': style.backgroundColors[2],
});

/**
 * Plain decoration, and therefore hidden from screen readers.
 */
const WaveField = () => (
  <div className="bv2-obs-waves" aria-hidden>
    <i className="bv2-obs-wave bv2-obs-wave--one" />
    <i className="bv2-obs-wave bv2-obs-wave--two" />
    <i className="bv2-obs-wave bv2-obs-wave--three" />
    <i className="bv2-obs-glow bv2-obs-glow--one" />
    <i className="bv2-obs-glow bv2-obs-glow--two" />
  </div>
);

/**
 * Takes `still` out of the props, since the carousel is the one layout that gets it. A new layout
 * needs its own case here, or nothing is drawn for it.
 */
function Layout({ still, ...props }: LayoutProps & { still: boolean }) {
  switch (effectiveBannerLayout(props.style.layout)) {
    case 'carousel':
      return <BannerCarousel {...props} still={still} />;
    case 'vertical':
      return <BannerVerticalPages {...props} />;
    case 'scenes':
      // Keyed, so that each page makes its entrance.
      return <BannerStaticScene key={pageKeyOf(props.items)} {...props} />;
  }
}

/**
 * Callers may leave out any style field, whereas the layouts below get the full style.
 */
interface StageProps extends Omit<LayoutProps, 'style'> {
  style: Partial<BannerStyleV2>;
  emptyLabel?: TextKey;
  /** Stops the carousel. */
  still?: boolean;
}

/** The banner, as wide as its container. `items` is one page of cards, or all of them in the carousel. */
export function BannerOverlayStageV2({
  style: given,
  items,
  emptyLabel = NO_CARDS,
  still = false,
  fired,
}: StageProps) {
  const t = useT();
  // Kept in state and not in a ref, so that mounting renders again and hands the element to the
  // size hook.
  const [element, setElement] = useState<HTMLElement | null>(null);
  const box = useBoxSize(element);
  const style = normalizeBannerStyle(given);
  const { width, height } = bannerCanvasSize(style);
  // The vertical layout never has waves, because its middle stays clear for the camera. With
  // motion switched off the waves are still drawn, but under a class of their own.
  const hasWaves = style.backgroundPreset !== 'transparent' && style.layout !== 'vertical';
  // The hook runs on every render, as hooks must. A family outside BANNER_FONTS passes null in
  // place of a stylesheet address.
  useFontLinks([BANNER_FONTS.includes(style.fontFamily) ? webFontHref(webFontSpec(style.fontFamily)) : null]);
  // The outer box takes its width from the container and its height from the aspect ratio. The
  // inner root is scaled by measured width over canvas width: a box 400 px wide for a canvas of
  // 800 gives 0.5.
  return (
    <div ref={setElement} className="banner-stage-fit" style={{ aspectRatio: `${width} / ${height}` }}>
      <div
        className={cx('bv2-obs-root', style.likePulse && 'bv2-obs-root--like-pulse')}
        style={{ ...bannerStageVars(style, height), transform: `scale(${box.width / width})` }}
      >
        <section
          className={cx(
            'bv2-obs-stage',
            hasWaves && 'bv2-obs-stage--waves',
            hasWaves && !style.backgroundMotion && 'bv2-obs-stage--waves-off',
          )}
          aria-label={t('Banner overlay preview')}
        >
          {hasWaves && <WaveField />}
          {items.length > 0 ? (
            <Layout {...{ items, style, still, fired }} />
          ) : (
            <p className="bv2-obs-empty">{t(emptyLabel)}</p>
          )}
        </section>
      </div>
    </div>
  );
}
