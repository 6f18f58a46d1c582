/*
 * Shows the live wheel's state in a footer and offers two controls for it. LiveStrip mounts
 * RunningWheel while the pushed state says live, and otherwise prints one plain line. RunningWheel
 * ages the pushed remaining time locally, and whether that time is above zero decides the wording,
 * the countdown and the unmute button. The buttons only send an operation through control; what is
 * drawn changes with the next state or tick.
 */
import { useEffect, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { MuteWheelDesktopState } from '#shared/mute-wheel/desktop-state.ts';
import { formatClock } from '#shared/text.ts';
import { control } from '../live-wheel.ts';
import styles from './preview.module.css';

const REFRESH_MS = 250;

/** Counts down between pushes. `at` is a reading of the wall clock. */
function useAgedRemaining({ muteRemainingMs, at }: MuteWheelDesktopState): number {
  const [now, setNow] = useState(Date.now);
  // The inner clamp covers a push newer than the last tick: `now` stands still while nothing
  // counts down, so `at` can be ahead of it, and the age is then 0. With 15000 ms left at 1000 and
  // `now` at 3500, 12500 ms remain.
  const remainingMs = Math.max(0, muteRemainingMs - Math.max(0, now - at));
  const isRunning = remainingMs > 0;
  useEffect(() => {
    // Depends on the boolean rather than the time, so ticks don't restart the interval and it
    // stops at zero.
    if (!isRunning) return;
    const timer = setInterval(() => setNow(Date.now()), REFRESH_MS);
    return () => clearInterval(timer);
  }, [isRunning]);
  return remainingMs;
}

function statusWords({ status, spinning }: MuteWheelDesktopState, isMuted: boolean, t: Translate): string {
  // Order matters: a spin during a running mute is announced as a spin, not as muted.
  if (status === 'disabled') return t('Live · Mute Wheel is off');
  if (status === 'unavailable') return t("Live · settings didn't load, retrying");
  if (spinning === 'mute') return t('Live · mute wheel spinning');
  if (spinning === 'demute') return t('Live · demute wheel spinning');
  return isMuted ? t("Live · you're muted") : t('Live · ready');
}

function RunningWheel({ live }: { live: MuteWheelDesktopState }) {
  const t = useT();
  const remainingMs = useAgedRemaining(live);
  const isMuted = remainingMs > 0;
  const time = formatClock(remainingMs);
  // The bar is drawn only above zero, so its divisor can't be 0: 5000 ms left of 20000 gives 25%.
  return (
    <>
      <p>{statusWords(live, isMuted, t)}</p>
      {isMuted && (
        <span className={styles.countdown} role="timer" aria-label={t('Muted for {time}', { time })}>
          {time}
          <i style={{ width: `${(100 * remainingMs) / Math.max(live.muteTotalMs, remainingMs)}%` }} />
        </span>
      )}
      {live.queued > 0 && <Pill tone="warn">{t('{count} waiting', { count: live.queued })}</Pill>}
      <div className={styles.controls}>
        <Button
          size="small"
          look="quiet"
          disabled={!live.queued}
          onClick={() => control({ op: 'clear-queue' })}
        >
          {t('Clear queue')}
        </Button>
        <Button size="small" disabled={!isMuted} onClick={() => control({ op: 'unmute' })}>
          {t('Unmute now')}
        </Button>
      </div>
    </>
  );
}

export function LiveStrip({ live, enabled }: { live: MuteWheelDesktopState | null; enabled: boolean }) {
  const t = useT();
  return (
    <footer className={styles.strip} data-live={live?.live}>
      {live?.live ? (
        <RunningWheel live={live} />
      ) : (
        <p>
          {enabled
            ? t("Not live. Your triggers spin the wheel while you're LIVE.")
            : `${t('Mute Wheel')} · ${t('Off')}`}
        </p>
      )}
    </footer>
  );
}
