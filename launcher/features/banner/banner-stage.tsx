/*
 * Passes the banner's cards through `markCards` on their way to the stage that the scenes use, and
 * hands on all other props unchanged.
 */
import type { ComponentProps } from 'react';
import { useMemo } from 'react';
import { SceneText } from '#launcher/kit/scene-text.tsx';
import { useSyllables } from '#launcher/kit/use-syllables.ts';
import { BannerOverlayStageV2 } from '#scenes/banner/stage.tsx';
import { markCards } from '#scenes/syllables/stage-texts.ts';

/** The banner as viewers see it, in the streamer's language. */
export function BannerStage({ items, ...stage }: ComponentProps<typeof BannerOverlayStageV2>) {
  const mark = useSyllables();
  // The stage gets the same array until the items or the marking function change.
  const cards = useMemo(() => markCards(items, mark), [items, mark]);
  return (
    <SceneText>
      <BannerOverlayStageV2 {...stage} items={cards} />
    </SceneText>
  );
}
