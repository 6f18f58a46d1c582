/*
 * Shows the winner on a plain card that fades in at the landing and out at the end, with motion
 * made from the message's timeline alone. It uses the same track and lifecycle hooks as the
 * planned designs.
 */
import { useMemo, useRef } from 'react';
import { LUCKY_EASING, LUCKY_TIMING, MIN_HOLD_MS } from '#shared/lucky/plan/timing.ts';
import type { LuckyTimeline } from '#shared/lucky/plan/types.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { fitPlateLabel } from './labels/boxes.ts';
import type { LuckyTrack } from './motion/frames.ts';
import { luckyFadeFrames, moveFrames, ROOT } from './motion/frames.ts';
import type { LuckyLife } from './motion/use-lifecycle.ts';
import { useLuckyLifecycle } from './motion/use-lifecycle.ts';
import { useLuckyTracks } from './motion/use-tracks.ts';
import { FittedLabel } from './parts/fitted-label.tsx';
import { attributionText, luckyPlateTitle, luckyWinnerItem, shownOdds } from './parts/play-texts.ts';

const { plateMs, exitMs } = LUCKY_TIMING;

/**
 * NaN and infinite times become 0, as do negative ones, so the sums below stay finite.
 */
const timeOrZero = (ms: number) => (Number.isFinite(ms) ? Math.max(0, ms) : 0);

/** The card comes at the landing and stays long enough to be read, also past the message's end. */
function fallbackMotion(timeline: LuckyTimeline) {
  const landMs = timeOrZero(timeline.landMs);
  // A message that ends at 4000 ms but lands at 5000 still gets its full entrance, hold and exit
  // after 5000. A later end in the message wins.
  const durationMs = Math.max(timeOrZero(timeline.durationMs), landMs + plateMs + MIN_HOLD_MS + exitMs);
  // The fade-out ends exactly at durationMs, which is also when the lifecycle counts the play as
  // over.
  const tracks: LuckyTrack[] = [
    [ROOT, [...luckyFadeFrames(landMs, plateMs), ...luckyFadeFrames(durationMs - exitMs, exitMs, 1, 0)]],
    [ROOT, moveFrames(landMs, plateMs, 'scale(0.9)', 'scale(1)', LUCKY_EASING.fade)],
  ];
  // No plan stretches the time here, so the clock returns it unchanged.
  return { tracks, clock: { landMs, durationMs, at: (ms: number) => ms } };
}

/** The result on a plain card, for a play that can't be planned. */
export function FallbackReveal({ play, ...life }: LuckyLife & { play: LuckyPlayMessage }) {
  const card = useRef<HTMLDivElement>(null);
  const { tracks, clock } = useMemo(() => fallbackMotion(play.timeline), [play.timeline]);
  useLuckyTracks(card, tracks, clock, life.startedAtMs);
  useLuckyLifecycle(card, clock.durationMs, life);
  // Without a winner the label is fitted as an empty text.
  const winner = luckyWinnerItem(play);
  return (
    <div ref={card} className="lucky-fallback">
      <span className="lucky-fallback__title">{luckyPlateTitle(play)}</span>
      <FittedLabel fit={fitPlateLabel(winner?.label ?? '')} />
      <span className="lucky-fallback__odds">{shownOdds(play, winner)}</span>
      <span>{attributionText(play)}</span>
      <span>{play.strings.upNext}</span>
    </div>
  );
}
