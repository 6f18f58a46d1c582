/*
 * Fetches a banner's style and items from the server of the page, then renders one stage whose
 * gift size follows a slider. Each step renders the stage with a new style object.
 */
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import type { StageCard } from '#scenes/banner/card.tsx';
import { BannerOverlayStageV2 } from '#scenes/banner/stage.tsx';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';

/** One stage and one slider: the least that a step of "Gift size" needs. */
function BareBanner({ style, items }: { style: BannerStyleV2; items: StageCard[] }) {
  // The stored size is only the first value; from then on the slider's state overrides it.
  const [carouselGiftSize, setSize] = useState(style.carouselGiftSize);
  return (
    <>
      <input
        type="range"
        aria-label="Gift size"
        min={48}
        max={160}
        value={carouselGiftSize}
        onChange={({ target }) => setSize(target.valueAsNumber)}
      />
      <BannerOverlayStageV2 style={{ ...style, carouselGiftSize }} items={items} />
    </>
  );
}

const banner = await (await fetch('/banner.json')).json();
createRoot(document.body.appendChild(document.createElement('div'))).render(<BareBanner {...banner} />);
