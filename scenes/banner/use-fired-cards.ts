import { useCallback, useEffect, useRef, useState } from 'react';
import type { FiredCards } from './card-effects.ts';

/** A little more than the longest effect. */
const EFFECT_MS = 2000;

/** Counts firings for the stage. A count ends with its effect, which would else play each time its page returns. */
export function useFiredCards(): [fired: FiredCards, fire: (cardId: string) => void] {
  const [fired, setFired] = useState<FiredCards>({});
  const timers = useRef(new Map<string, ReturnType<typeof setTimeout>>()).current;
  useEffect(() => () => timers.forEach(clearTimeout), [timers]);

  const fire = useCallback(
    (cardId: string) => {
      setFired((counts) => ({ ...counts, [cardId]: (counts[cardId] ?? 0) + 1 }));
      clearTimeout(timers.get(cardId));
      timers.set(
        cardId,
        setTimeout(() => setFired(({ [cardId]: _, ...others }) => others), EFFECT_MS),
      );
    },
    [timers],
  );
  return [fired, fire];
}
