import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { FOLLOWER_ALERT_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { FollowerAlertItem, FollowerAlertState } from '#shared/stream-overlays/states.ts';

/** As long as `kvro-out` plays. */
const LEAVE_MS = 450;

/** The newest alert taken so far. */
interface AlertMark {
  stream: string;
  queued: number;
}

function takenUpTo(mark: AlertMark, { stream, seq }: FollowerAlertState): number {
  if (stream !== mark.stream) return Math.max(0, seq - 1);
  // Within a stream a lower number is a late state; without one, the count has started again.
  return seq < mark.queued && !stream ? 0 : mark.queued;
}

export function followerAlertsToQueue(mark: AlertMark, state: FollowerAlertState) {
  const from = takenUpTo(mark, state);
  const alerts = state.recent.filter(({ seq }) => seq > from);
  return { alerts, mark: { stream: state.stream, queued: alerts.at(-1)?.seq ?? from } };
}

export interface AlertQueueOptions {
  /** Whether the alerts in the first state are history. */
  skipExisting?: boolean;
  onShow?: (alert: FollowerAlertItem) => void;
}

/** Shows one alert at a time. Its `key` stays unique where a new stream repeats a number. */
export function useFollowerAlertQueue(
  state: FollowerAlertState,
  displaySeconds: number,
  { skipExisting = true, onShow }: AlertQueueOptions,
) {
  const mark = useRef({ stream: state.stream, queued: skipExisting ? state.seq : 0 });
  const [queue, setQueue] = useState<(FollowerAlertItem & { key: string })[]>([]);
  const [isLeaving, setLeaving] = useState(false);
  const [current] = queue;
  const announce = useEffectEvent(({ seq, viewer }: FollowerAlertItem) => onShow?.({ seq, viewer }));

  useEffect(() => {
    const taken = followerAlertsToQueue(mark.current, state);
    mark.current = taken.mark;
    const fresh = taken.alerts.map((alert) => ({ ...alert, key: `${state.stream}:${alert.seq}` }));
    if (fresh.length === 0) return;
    setQueue((before) => {
      const all = [...before, ...fresh];
      return [...all.slice(0, 1), ...all.slice(1).slice(-FOLLOWER_ALERT_LIMITS.queueMax)];
    });
  }, [state]);

  useEffect(() => {
    if (current) announce(current);
  }, [current]);

  useEffect(() => {
    if (!current) return;
    const shownMs = Math.max(1, displaySeconds) * 1000;
    const next = () => {
      setLeaving(false);
      setQueue((before) => before.slice(1));
    };
    const timers = [setTimeout(() => setLeaving(true), shownMs), setTimeout(next, shownMs + LEAVE_MS)];
    return () => timers.forEach(clearTimeout);
  }, [current, displaySeconds]);

  return { current, isLeaving };
}
