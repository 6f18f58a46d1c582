import { useState } from 'react';
import type { AuthFailure } from './auth-failure.ts';
import { toAuthFailure } from './auth-failure.ts';

interface Options {
  /** After a success the form gives way to another screen, and stays busy until it is gone. */
  leaves?: boolean;
}

/** The one account request that a form has under way, and why it failed. `Own` are mistakes that the form finds itself. */
export function useRequest<Own extends string = never>() {
  const [pending, setPending] = useState(false);
  const [failure, setFailure] = useState<AuthFailure | Own | null>(null);

  async function send(request: () => Promise<unknown>, { leaves = false }: Options = {}) {
    if (pending) return;
    setFailure(null);
    setPending(true);
    try {
      await request();
      if (leaves) return;
    } catch (error) {
      setFailure(toAuthFailure(error));
    }
    setPending(false);
  }
  return { pending, failure, setFailure, send };
}
