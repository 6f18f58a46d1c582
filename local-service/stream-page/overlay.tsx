import { useEffect, useState } from 'react';
import { OverlayFrame } from '#scenes/overlays/overlay-frame.tsx';
import { StreamOverlayView } from '#scenes/overlays/overlay-view.tsx';
import { playOverlaySound } from '#scenes/overlays/sound.ts';
import { StreamOverlayStyles } from '#scenes/overlays/styles.tsx';
import { CELEBRATION_MS } from '#scenes/overlays/use-celebration.ts';
import type { OverlayPageEvent } from '#shared/stream-overlays/records.ts';
import type { StreamViewProps } from './view.ts';

type Deleted = { state?: undefined };

/** The jar's and the balloon's `sound` is a switch for sounds of their own. */
function playSound({ style }: OverlayPageEvent): void {
  if ('sound' in style && typeof style.sound === 'object') playOverlaySound(style.sound, style.volume);
}

function VisibleOverlay({ state: event, receivedAt }: StreamViewProps<OverlayPageEvent>) {
  const [celebrateKey, setCelebrateKey] = useState(0);

  useEffect(() => {
    if (!event.justCompleted || !('celebrate' in event.style)) return;
    setCelebrateKey(receivedAt);
    playSound(event);
  }, [event, receivedAt]);

  // A key that stayed would celebrate again when the streamer picks another effect.
  useEffect(() => {
    if (celebrateKey === 0) return;
    const timer = setTimeout(() => setCelebrateKey(0), CELEBRATION_MS);
    return () => clearTimeout(timer);
  }, [celebrateKey]);

  return (
    <OverlayFrame type={event.type}>
      <StreamOverlayView {...event} celebrateKey={celebrateKey} onAlert={() => playSound(event)} />
    </OverlayFrame>
  );
}

/** A hidden overlay is unmounted: it makes no sound, and replays nothing when it shows again. */
export const OverlayPage = ({ state: event, receivedAt }: StreamViewProps<OverlayPageEvent | Deleted>) => (
  <>
    <StreamOverlayStyles />
    {event.state?.visible && <VisibleOverlay state={event} receivedAt={receivedAt} />}
  </>
);
