import { useCallback, useEffect, useRef, useState } from 'react';

export interface KeyboardCountdown {
  mappingId: string;
  secondsLeft: number;
}

const SECONDS = 5;

/** Gives the streamer time to switch to the game's window before a key is pressed. */
export function useKeyboardTestCountdown(gameId: string) {
  const [countdown, setCountdown] = useState<KeyboardCountdown | null>(null);
  /** The current countdown, for callbacks that outlive a render. */
  const countdownRef = useRef<KeyboardCountdown | null>(null);
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);

  const show = useCallback((next: KeyboardCountdown | null) => {
    countdownRef.current = next;
    setCountdown(next);
  }, []);
  const cancel = useCallback(() => {
    clearInterval(timer.current);
    show(null);
  }, [show]);
  const start = useCallback(
    (mappingId: string, fire: () => void) => {
      if (countdownRef.current) return;
      show({ mappingId, secondsLeft: SECONDS });
      timer.current = setInterval(() => {
        const secondsLeft = (countdownRef.current?.secondsLeft ?? 1) - 1;
        if (secondsLeft > 0) return show({ mappingId, secondsLeft });
        cancel();
        fire();
      }, 1000);
    },
    [cancel, show],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: cancels when the game changes.
  useEffect(() => cancel, [gameId, cancel]);
  return { countdown, countdownRef, start, cancel };
}
