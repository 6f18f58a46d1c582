import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { api } from '#launcher/data/api.ts';
import { TRANSIENT_CODES } from '#launcher/data/ipc-error.ts';

/** Whether the service answers, be it with a refusal; its own failures are none. */
export async function probeServers(): Promise<boolean> {
  try {
    const answer = await api.getBanner();
    return answer.ok || !TRANSIENT_CODES.includes(answer.code);
  } catch {
    return false;
  }
}

interface Options {
  /** Whether what the view waits for is back. */
  check?: () => Promise<boolean>;
  onRecovered: () => void;
  /** Seconds until the next check, after so many failed ones in a row. */
  delayAfter: (failures: number) => number;
  /** Shared by the views that go on where the one before left off. */
  tally?: { failures: number };
  /** Stands still at this value and checks nothing, to be looked at. */
  frozenSeconds?: number;
}

interface State {
  /** Seconds until the next check. */
  left: number;
  checking: boolean;
  lastTry: Date;
  /** In a row. */
  failures: number;
}

/** Asks again and again until it is back: after a countdown, when the network returns, and on demand. */
export function useServiceCheck(options: Options): State & { checkNow: () => void } {
  const { delayAfter, tally, frozenSeconds } = options;
  const isFrozen = frozenSeconds !== undefined;
  const [count] = useState(() => tally ?? { failures: 0 });
  const [state, setState] = useState<State>(() => ({
    left: frozenSeconds ?? delayAfter(count.failures),
    checking: false,
    lastTry: new Date(),
    failures: count.failures,
  }));
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });
  const isShown = useRef(false);
  const isChecking = useRef(false);

  const checkNow = useCallback(async () => {
    // A second check beside the first could only contradict it.
    if (isChecking.current || latest.current.frozenSeconds !== undefined) return;
    isChecking.current = true;
    setState((present) => ({ ...present, checking: true }));
    const { check = probeServers } = latest.current;
    const isBack = await check().catch(() => false);
    isChecking.current = false;
    if (!isShown.current) return;
    count.failures = isBack ? 0 : count.failures + 1;
    const { failures } = count;
    setState({ left: latest.current.delayAfter(failures), checking: false, lastTry: new Date(), failures });
    if (isBack) latest.current.onRecovered();
  }, [count]);

  useEffect(() => {
    isShown.current = true;
    window.addEventListener('online', checkNow);
    return () => {
      isShown.current = false;
      window.removeEventListener('online', checkNow);
    };
  }, [checkNow]);

  const { left, checking } = state;
  useEffect(() => {
    if (isFrozen || checking) return;
    if (left <= 0) return void checkNow();
    const timer = setTimeout(() => setState((present) => ({ ...present, left: present.left - 1 })), 1000);
    return () => clearTimeout(timer);
  }, [isFrozen, checking, left, checkNow]);

  return { ...state, checkNow: () => void checkNow() };
}
