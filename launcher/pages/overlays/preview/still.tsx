import { OverlayFrame } from '#scenes/overlays/overlay-frame.tsx';
import type { StreamOverlayViewProps } from '#scenes/overlays/overlay-view.tsx';
import { OverlayDraw } from './overlay-draw.tsx';
import { sampleViewer } from './samples.ts';
import styles from './still.module.css';

const ALERT_VIEWER = sampleViewer(0);

/** A frozen overlay, shrunk to fit its positioned parent. */
export const StillOverlay = (props: StreamOverlayViewProps) => (
  <OverlayFrame type={props.type}>
    <OverlayDraw still sampleViewer={ALERT_VIEWER} {...props} />
  </OverlayFrame>
);

/** A compact goal bar, as wide as its positioned parent. */
export const MiniBar = (props: StreamOverlayViewProps) => (
  <div className={styles.mini}>
    <OverlayDraw {...props} />
  </div>
);
