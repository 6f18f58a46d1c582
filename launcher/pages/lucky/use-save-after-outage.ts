import { useEffect, useRef } from 'react';
import type { useAutosave } from '#launcher/data/saving/autosave.ts';
import { useAppStatus } from '#launcher/data/system.ts';

/** Saves what an outage held back once the service answers. What fails then, too, waits for "Retry". */
export function useSaveAfterOutage({
  status,
  flush,
}: Pick<ReturnType<typeof useAutosave>, 'status' | 'flush'>): void {
  // The service is asked for its status every few seconds.
  const { dataUpdatedAt: answeredAt } = useAppStatus();
  const seenAt = useRef(answeredAt);
  const wasRepeated = useRef(false);
  useEffect(() => {
    const hasAnswered = answeredAt !== seenAt.current;
    seenAt.current = answeredAt;
    if (status === 'saved') wasRepeated.current = false;
    if (!hasAnswered || status !== 'error' || wasRepeated.current) return;
    wasRepeated.current = true;
    void flush();
  });
}
