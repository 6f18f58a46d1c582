/*
 * Keeps one error message for a page, which either clears after SHOWN_MS or is handed on as a
 * toast. useActionErrorToast takes the state that useActionError returns, passes it to notify and
 * dismisses it at once.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { notify } from './notify.ts';

const SHOWN_MS = 3000;

/** A page's latest error, cleared after a few seconds. */
export function useActionError() {
  const [actionError, setActionError] = useState<string | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const dismissActionError = useCallback(() => setActionError(null), []);
  const showActionError = useCallback((message: string) => {
    setActionError(message);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setActionError(null), SHOWN_MS);
  }, []);
  useEffect(() => () => clearTimeout(timer.current), []);

  return { actionError, showActionError, dismissActionError };
}

type ActionError = Pick<ReturnType<typeof useActionError>, 'actionError' | 'dismissActionError'>;

/** Shows each error as one toast, which the next error replaces. */
export function useActionErrorToast({ actionError, dismissActionError }: ActionError): void {
  useEffect(() => {
    if (actionError === null) return;
    notify.error(actionError, { id: 'qg-action-error' });
    // Back to null, so that the same message shown again is a change and runs this effect again.
    dismissActionError();
  }, [actionError, dismissActionError]);
}
