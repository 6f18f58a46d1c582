import type { Failure } from '#shared/result.ts';
import { fail } from '#shared/result.ts';

/** Says what couldn't be done. A service that is out of reach explains it better, and has its own plain words. */
export const wordedFailure = (cause: Failure, code: string, message: string): Failure =>
  cause.code === 'NETWORK_ERROR' ? cause : fail(code, message);
