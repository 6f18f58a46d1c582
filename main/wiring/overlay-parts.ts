/*
 * Creates the stream overlays and the mute wheel and sorts what they offer by who uses it: engines
 * for the live manager, page loaders for going live, channel handlers for the interface, and tasks
 * for the shutdown. State flows out to the interface through `push`, and settings flow to the
 * manager through the getter, which may be called only once the manager exists.
 */
import { join } from 'node:path';
import { muteWheelChannels } from '../channels/mute-wheel.ts';
import { streamOverlayChannels } from '../channels/stream-overlays.ts';
import type { LiveManager } from '../live/live-manager.ts';
import { createMuteWheel } from '../mute-wheel/mute-wheel.ts';
import { createDayStateStore } from '../stream-overlays/day-store.ts';
import { createStreamOverlays } from '../stream-overlays/stream-overlays.ts';
import type { Foundation } from './foundation.ts';
import type { ShutdownTask } from './shutdown.ts';

/** The stream overlays and the mute wheel. Created before the live session, which gets their engines. */
export function joinOverlays({ runtime, service, push, clock, log }: Foundation, manager: () => LiveManager) {
  // A failed save is only logged, so the overlays go on without it.
  const dayStore = createDayStateStore(
    join(runtime.folders.userData, 'stream-overlays-day.json'),
    clock,
    (error) => log('warn', "Overlays: couldn't save the day's tops", { error }),
  );
  const overlays = createStreamOverlays({
    service,
    dayStore,
    // Every state other than 'disconnected' counts as live.
    isLive: () => manager().currentState !== 'disconnected',
    applyConfig: (streamOverlays) => manager().updateConfig({ streamOverlays }),
    pushSnapshot: (snapshot) => push('STREAM_OVERLAYS_LIVE', snapshot),
    clock,
    log,
  });
  const muteWheel = createMuteWheel({
    service,
    pushState: (state) => push('MUTE_WHEEL_STATE', state),
    pushFrame: (frame) => push('MUTE_WHEEL_FRAME', frame),
    logEvent: (entry) => push('LIVE_EVENT_LOG', entry),
    random: Math.random,
    clock,
    log,
  });

  // The pages' task starts before that of the day's store, but the shutdown runs them side by side
  // and doesn't wait for one before starting the next.
  const endings: ShutdownTask[] = [
    { name: 'overlay pages', run: overlays.settled },
    { name: "the day's tops", run: dayStore.settled },
    { name: 'mute wheel', run: muteWheel.engine.close },
  ];
  return {
    engines: { streamOverlays: overlays.engine, muteWheel: muteWheel.engine },
    pages: { streamOverlays: overlays.loader, offline: overlays.offline },
    handlers: { ...streamOverlayChannels(service, overlays), ...muteWheelChannels(muteWheel) },
    forget: muteWheel.forget,
    /** Shutdown tasks, to be added after that of the live session. */
    endings,
  };
}
