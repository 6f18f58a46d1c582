/*
 * Centres an overlay in its parent and scales it to the room there. Gift scenes go to a stage of
 * fixed size; other overlays have no fixed size, so ShrinkToFit measures both them and the frame.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { isGiftScene } from '#shared/stream-overlays/types.ts';
import { STAGE_H, STAGE_W } from '../canvas/scene.ts';
import { FitStage } from '../common/fit-stage.tsx';
import { useBoxSize } from '../common/use-box-size.ts';
import styles from './overlay-frame.module.css';

function ShrinkToFit({ children }: { children: ReactNode }) {
  // Elements are held as state, not as refs, so that mounting them causes the render in which they
  // can be measured.
  const [frame, setFrame] = useState<HTMLElement | null>(null);
  const [content, setContent] = useState<HTMLElement | null>(null);
  const room = useBoxSize(frame);
  const size = useBoxSize(content);
  // Never enlarges: 800 by 200 in a frame of 400 by 300 gives 0.5. Before the first measurement
  // the width is 0, and 1 avoids dividing by it.
  const scale = size.width ? Math.min(1, room.width / size.width, room.height / size.height) : 1;
  return (
    <div ref={setFrame} className={styles.frame}>
      <div
        ref={setContent}
        className={styles.content}
        style={{ transform: `translate(-50%, -50%) scale(${scale})` }}
      >
        {children}
      </div>
    </div>
  );
}

/** Fills its positioned parent and shows an overlay in the middle, never cut off. */
export const OverlayFrame = ({ type, children }: { type: StreamOverlayType; children: ReactNode }) =>
  isGiftScene(type) ? (
    <FitStage width={STAGE_W} height={STAGE_H}>
      {children}
    </FitStage>
  ) : (
    <ShrinkToFit>{children}</ShrinkToFit>
  );
