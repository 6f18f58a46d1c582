/*
 * Draws the newest banner state on a canvas sized by its style. Cards that fire take a path of
 * their own: an effect passes their ids to the hook whose result the stage gets.
 */
import { useEffect } from 'react';
import { BannerOverlayStageV2 } from '#scenes/banner/stage.tsx';
import { useBannerPage } from '#scenes/banner/use-banner-page.ts';
import { useFiredCards } from '#scenes/banner/use-fired-cards.ts';
import { FitStage } from '#scenes/common/fit-stage.tsx';
import type { BannerStreamState } from '#shared/banner/banner-overlay.ts';
import { bannerCanvasSize } from '#shared/banner/banner-sizes.ts';
import type { StreamViewProps } from './view.ts';

export function BannerPage({ state: { style, items, fired: report } }: StreamViewProps<BannerStreamState>) {
  const page = useBannerPage(items, style);
  const [fired, fire] = useFiredCards();
  // Each event brings new objects, so the same card can fire again at the next one. The Set fires
  // an id that is listed twice only once.
  useEffect(() => {
    for (const cardId of new Set(report?.mappingIds)) fire(cardId);
  }, [report, fire]);

  // The stage's hint for an empty banner is meant for the streamer.
  if (items.length === 0) return null;
  return (
    <FitStage {...bannerCanvasSize(style)}>
      <div data-on-stream>
        <BannerOverlayStageV2 style={style} items={page} fired={fired} />
      </div>
    </FitStage>
  );
}
