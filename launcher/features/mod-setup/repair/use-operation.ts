import type { UseMutationResult } from '@tanstack/react-query';
import { useT } from '#launcher/kit/text.ts';
import { setupIpcErrorMessage } from '../setup-error.ts';

/** Confirm, running, then done or back to the question with an error. `fallback` words a failure without a message. */
export function useOperation<T>(
  mutation: UseMutationResult<T, Error, void>,
  fallback: string,
  onSuccess?: (result: T) => void,
) {
  const t = useT();
  return {
    pending: mutation.isPending,
    isDone: mutation.isSuccess,
    result: mutation.data,
    error: mutation.error && setupIpcErrorMessage(mutation.error, t, fallback),
    confirm: () => mutation.mutate(undefined, { onSuccess }),
  };
}
export type Operation = ReturnType<typeof useOperation<unknown>>;
