import { SceneText } from '#launcher/kit/scene-text.tsx';
import { useLocale } from '#launcher/kit/text.ts';
import type { StreamOverlayViewProps } from '#scenes/overlays/overlay-view.tsx';
import { StreamOverlayView } from '#scenes/overlays/overlay-view.tsx';
import './reduced-motion.css';

/** The rest of a frame is for clicks, gift sounds and speech. */
const JAR_REBUILD_MS = 8;

/** An overlay in the streamer's language. The page renders `StreamOverlayStyles` once for all of them. */
export const OverlayDraw = (props: StreamOverlayViewProps) => (
  <SceneText>
    <StreamOverlayView locale={useLocale()} jarRebuildMs={JAR_REBUILD_MS} {...props} />
  </SceneText>
);
