import { useEffect, useRef, useState } from 'react';
import { sendMuteWheelTestFrame } from '#launcher/data/mute-wheel.ts';
import { usePush } from '#launcher/data/use-push.ts';
import { useObservable } from '#launcher/kit/observable.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { unlockPageAudio } from '#scenes/common/audio-context.ts';
import { realClock } from '#shared/clock.ts';
import type { MuteWheelAction, MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import { showsSomething } from '#shared/mute-wheel/frame.ts';
import { flushWheel } from '../draft.ts';
import { control } from '../live-wheel.ts';
import { createSimulator, NO_FRAME } from './simulator.ts';

/** Where the test buttons play: in the preview, also on the overlay, or as real spins of the live wheel. */
export type TestMode = 'local' | 'overlay' | 'live';

const stageClock = { ...realClock, now: () => performance.now() };

/** Passes test frames on to the overlay, and empties it once when they end. A run of failures shows one toast. */
function createRelay() {
  let isShowing = false;
  let wasDelivered = true;
  return async (frame: MuteWheelLiveFrame | null): Promise<void> => {
    const wasShowing = isShowing;
    isShowing = showsSomething(frame);
    if (!isShowing) return void (wasShowing && sendMuteWheelTestFrame(null));
    const status = await sendMuteWheelTestFrame(frame);
    const isDelivered = status === 'sent' || status === 'live';
    if (wasDelivered && !isDelivered) notify.error(t("Couldn't show the test on your overlay. Try again."));
    wasDelivered = isDelivered;
  };
}

/** What the preview's stage shows, and what its buttons do. A change of mode, like leaving, ends the test. */
export function useTests(config: MuteWheelConfig, mode: TestMode) {
  const latestConfig = useStableCallback(() => config);
  const [simulator] = useState(() => createSimulator({ config: latestConfig, clock: stageClock }));
  const simulated = useObservable(simulator);
  const [liveFrame, setLiveFrame] = useState(NO_FRAME);
  usePush('onMuteWheelFrame', (frame) => setLiveFrame({ frame, receivedAt: performance.now() }));

  const [waiting, setWaiting] = useState<MuteWheelAction | null>(null);
  const generation = useRef(0);
  const reset = useStableCallback(() => {
    generation.current++;
    setWaiting(null);
    simulator.reset();
  });

  useEffect(() => {
    if (mode !== 'overlay') return reset;
    const relay = createRelay();
    const stopRelaying = simulator.subscribe(() => void relay(simulator.get().frame));
    return () => {
      reset();
      stopRelaying();
    };
  }, [mode, simulator, reset]);

  async function test(action: MuteWheelAction): Promise<void> {
    if (waiting) return;
    unlockPageAudio();
    if (mode === 'live') return control({ op: 'spin', action });
    if (mode === 'overlay') {
      const mine = generation.current;
      setWaiting(action);
      // The overlay must have the current design first.
      await flushWheel();
      if (mine !== generation.current) return;
      setWaiting(null);
    }
    simulator.trigger(action, t('Viewer'));
  }

  /** `waiting` is the test that waits for a save. */
  return { shown: mode === 'live' ? liveFrame : simulated, test, waiting, reset };
}
