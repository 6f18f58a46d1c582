import { memo } from 'react';
import type { StreamOverlay } from '#shared/stream-overlays/records.ts';
import { isGoalOverlay } from '../families.ts';
import { countingOf } from '../kind/use-kind-preview.ts';
import { Scenery } from '../parts.tsx';
import { contentOf, sampleGoalState } from '../preview/content.ts';
import { FALLBACK_GIFTS, sampleKindState } from '../preview/samples.ts';
import { MiniBar, StillOverlay } from '../preview/still.tsx';
import styles from './list.module.css';

function drawing(overlay: StreamOverlay) {
  if (isGoalOverlay(overlay)) {
    const content = contentOf(overlay.type, overlay.style, sampleGoalState(overlay.defaultConfig));
    // "Just text" without its words would be nothing at all.
    const likeGoal =
      overlay.style.design === 'text'
        ? ({ variant: 'mini', template: '{current}' } as const)
        : ({ variant: 'notext' } as const);
    return <MiniBar {...content} still fontSizePx={9} likeGoal={likeGoal} />;
  }
  const state = sampleKindState(overlay.type, { count: countingOf(overlay).count, gifts: FALLBACK_GIFTS });
  return <StillOverlay {...contentOf(overlay.type, overlay.style, state)} fontSizePx={14} />;
}

/** The saved look with sample values, never the stream's. */
export const OverlayThumb = memo(({ overlay, art }: { overlay: StreamOverlay; art: string | null }) => (
  <span className={styles.thumb} aria-hidden>
    <Scenery art={art} />
    {drawing(overlay)}
  </span>
));
