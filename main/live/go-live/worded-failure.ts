import type { Failure } from '#shared/result.ts';
import { fail } from '#shared/result.ts';

/** Replaces a failure's message by what couldn't be done. A network error keeps its own, which explains more. */
export const wordedFailure = (cause: Failure, code: string, message: string): Failure =>
  cause.code === 'NETWORK_ERROR' ? cause : fail(code, message);
