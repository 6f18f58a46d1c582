import { useLayoutEffect, useMemo, useState } from 'react';
import type { LayoutProps } from './card.tsx';
import { BannerCarouselGift } from './card.tsx';
import { createMarqueeMotion, isPositive, marqueeCopies } from './marquee-motion.ts';

/** With fractions, or the strip would twitch at each lap, and untouched by the stage's scale. Every box is a border box. */
const layoutWidth = (element: Element): number => Number.parseFloat(getComputedStyle(element).width);

/** Moves a track whose children are `reps` equal sets, and whose parent is the viewport. */
function useBannerMarquee(enabled: boolean, speed: number) {
  const [track, trackRef] = useState<HTMLElement | null>(null);
  const [reps, setReps] = useState(2);
  const motion = useMemo(() => (track && enabled ? createMarqueeMotion(track) : null), [track, enabled]);
  useLayoutEffect(() => motion?.dispose, [motion]);

  useLayoutEffect(() => {
    const set = track?.firstElementChild;
    const viewport = track?.parentElement;
    if (!set || !viewport) return;
    const measure = () => {
      const width = layoutWidth(set);
      const viewportWidth = layoutWidth(viewport);
      if (!isPositive(width) || !isPositive(viewportWidth)) return;
      setReps(marqueeCopies(width, viewportWidth));
      motion?.update(width, speed);
    };
    measure();
    const observer = new ResizeObserver(measure);
    for (const element of [set, viewport]) observer.observe(element, { box: 'border-box' });
    return () => observer.disconnect();
  }, [track, motion, speed]);

  return { reps, trackRef };
}

/** All cards in one endless strip. */
export function BannerCarousel({ items, style, still, fired }: LayoutProps & { still: boolean }) {
  const { reps, trackRef } = useBannerMarquee(!still, style.carouselSpeed);
  return (
    <div className="bv2-obs-marquee">
      <div ref={trackRef} className="bv2-obs-marquee-track">
        {[...Array(reps).keys()].map((copy) => (
          <div key={copy} className="bv2-obs-marquee-set" aria-hidden={copy > 0 || undefined}>
            {items.map((item) => (
              <BannerCarouselGift key={item.id} item={item} style={style} fired={fired} />
            ))}
          </div>
        ))}
      </div>
    </div>
  );
}
