import { useState } from 'react';
import { errorText } from '#shared/result.ts';
import type { OnFailure } from './use-mc-server-start.ts';

/** A dialog's error line, which each new attempt clears. */
export function useAttempt() {
  const [error, setError] = useState<string | null>(null);
  const fail: OnFailure = (failure, what) => setError(errorText(failure, what));

  /** Resolves to whether the work succeeded. */
  async function attempt(what: string, work: () => Promise<unknown>): Promise<boolean> {
    setError(null);
    try {
      await work();
      return true;
    } catch (failure) {
      fail(failure, what);
      return false;
    }
  }

  return { error, attempt, fail };
}
