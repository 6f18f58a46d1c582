import { memo } from 'react';
import type { StreamOverlay } from '#shared/stream-overlays/records.ts';
import { isGoalOverlay } from '../families.ts';
import { countingOf } from '../kind/use-kind-preview.ts';
import { Scenery } from '../parts.tsx';
import { contentOf, sampleGoalState } from '../preview/content.ts';
import type { SampleGifts } from '../preview/samples.ts';
import { sampleKindState } from '../preview/samples.ts';
import { MiniBar, StillOverlay } from '../preview/still.tsx';
import styles from './list.module.css';

function drawing(overlay: StreamOverlay, gifts: SampleGifts) {
  if (isGoalOverlay(overlay)) {
    const content = contentOf(overlay.type, overlay.style, sampleGoalState(overlay.defaultConfig));
    // "Just text" without its words would be nothing at all.
    const likeGoal =
      overlay.style.design === 'text'
        ? ({ variant: 'mini', template: '{current}' } as const)
        : ({ variant: 'notext' } as const);
    return <MiniBar {...content} still fontSizePx={9} likeGoal={likeGoal} />;
  }
  const state = sampleKindState(overlay.type, { count: countingOf(overlay).count, gifts });
  const content = contentOf(overlay.type, overlay.style, state);
  // A jar takes its first gifts as they are.
  return <StillOverlay key={gifts.small.image} {...content} fontSizePx={14} />;
}

interface Props {
  overlay: StreamOverlay;
  art: string | null;
  gifts: SampleGifts;
}

/** The saved look with sample values, never the stream's. */
export const OverlayThumb = memo(({ overlay, art, gifts }: Props) => (
  <span className={styles.thumb} aria-hidden>
    <Scenery art={art} />
    {drawing(overlay, gifts)}
  </span>
));
