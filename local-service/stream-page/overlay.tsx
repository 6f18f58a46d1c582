import { useEffect } from 'react';
import { SceneTextContext } from '#scenes/common/text.ts';
import { shrinkGlyphs } from '#scenes/overlays/look.ts';
import { OverlayFrame } from '#scenes/overlays/overlay-frame.tsx';
import { StreamOverlayView } from '#scenes/overlays/overlay-view.tsx';
import { playOverlaySound } from '#scenes/overlays/sound.ts';
import { StreamOverlayStyles } from '#scenes/overlays/styles.tsx';
import { CELEBRATION_MS } from '#scenes/overlays/use-celebration.ts';
import type { OverlayPageEvent } from '#shared/stream-overlays/records.ts';
import { fillParams } from '#shared/text-key.ts';
import { useCelebrateKey } from './use-celebrate-key.ts';
import type { StreamViewProps } from './view.ts';

type Deleted = { state?: undefined };

if (!CSS.supports('font-size-adjust: 1'))
  // A font that comes while others are loading has only the second one.
  for (const moment of ['loading', 'loadingdone']) document.fonts.addEventListener(moment, shrinkGlyphs);

/** The jar's and the balloon's `sound` is a switch for sounds of their own. */
function playSound({ style }: OverlayPageEvent): void {
  if ('sound' in style && typeof style.sound === 'object') playOverlaySound(style.sound, style.volume);
}

function VisibleOverlay({ state: event, receivedAt }: StreamViewProps<OverlayPageEvent>) {
  const celebrateKey = useCelebrateKey(event.justCompleted, receivedAt, CELEBRATION_MS);

  useEffect(() => {
    if (event.justCompleted && 'celebrate' in event.style) playSound(event);
  }, [event]);

  return (
    <SceneTextContext value={(key, params) => fillParams(event.words?.[key] ?? key, params)}>
      <OverlayFrame type={event.type}>
        <StreamOverlayView {...event} celebrateKey={celebrateKey} onAlert={() => playSound(event)} />
      </OverlayFrame>
    </SceneTextContext>
  );
}

/** A hidden overlay is unmounted: it makes no sound, and replays nothing when it shows again. */
export const OverlayPage = ({ state: event, receivedAt }: StreamViewProps<OverlayPageEvent | Deleted>) => (
  <>
    <StreamOverlayStyles />
    {event.state?.visible && <VisibleOverlay state={event} receivedAt={receivedAt} />}
  </>
);
