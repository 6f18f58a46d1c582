import { useEffect, useState } from 'react';
import { readMuteWheelState } from '#launcher/data/mute-wheel.ts';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { usePush } from '#launcher/data/use-push.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { MuteWheelDesktopState } from '#shared/mute-wheel/desktop-state.ts';
import { formatMuteSeconds } from '#shared/mute-wheel/spin.ts';

/** A smaller rise is the clocks' jitter, not a new mute. */
const MUTE_NOTICE_JUMP_MS = 500;
const END_MARGIN_MS = 250;
/** One id, so that each toast replaces the one before. */
const TOAST = { id: 'mute-wheel-notice' };
// A log-out ends the stream; behind an expired sign-in it goes on, and so does the mute.
accountForgotten.on((cause) => cause === 'expiry' || notify.withdraw(TOAST.id));

type Snapshot = Pick<MuteWheelDesktopState, 'live' | 'muteRemainingMs' | 'at'>;

function muteNoticeFor(previous: Snapshot | null, next: Snapshot): 'mute' | 'finished' | null {
  if (!previous || !next.live) return null;
  const before = previous.live ? previous.muteRemainingMs : 0;
  const aged = Math.max(0, before - Math.max(0, next.at - previous.at));
  if (next.muteRemainingMs > aged + MUTE_NOTICE_JUMP_MS) return 'mute';
  return before > 0 && next.muteRemainingMs <= 0 ? 'finished' : null;
}

function createMuteWatch() {
  let previous: Snapshot | null = null;
  let endCheck: ReturnType<typeof setTimeout> | undefined;

  function take(next: Snapshot): void {
    const { live, muteRemainingMs: left, at } = next;
    const notice = muteNoticeFor(previous, next);
    previous = next;
    clearTimeout(endCheck);
    if (notice === 'mute')
      notify.warning(t('Mute now — {time}', { time: formatMuteSeconds(Math.ceil(left / 1000)) }), TOAST);
    if (notice === 'finished') notify.success(t('Mute timer finished — you can unmute'), TOAST);
    // The last push may come late. Whichever is second finds no running mute.
    if (live && left > 0)
      endCheck = setTimeout(() => take({ live, muteRemainingMs: 0, at: at + left }), left + END_MARGIN_MS);
  }

  /** Begins with the present state, so that the end of a mute is told after a reload too. */
  function start(): () => void {
    let isStopped = false;
    readMuteWheelState().then(
      (state) => isStopped || previous || take(state),
      () => {},
    );
    return () => {
      isStopped = true;
      clearTimeout(endCheck);
    };
  }

  return { take, start };
}

/** The application mutes nothing itself: these toasts tell the streamer when to. */
export function MuteWheelNotices(): null {
  const [watch] = useState(createMuteWatch);
  usePush('onMuteWheelState', watch.take);
  useEffect(() => watch.start(), [watch]);
  return null;
}
