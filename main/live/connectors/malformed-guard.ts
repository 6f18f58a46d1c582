import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';

/**
 * Wraps the readers of a platform's messages: one that throws loses its own message and no other.
 * Only the first is logged, since a broken source sends the same flaw again and again.
 */
export function createMalformedGuard(log: Log) {
  let hasLogged = false;
  return <M, R>(read: (message: M) => R) =>
    (message: M): R | undefined => {
      try {
        return read(message);
      } catch (error) {
        if (!hasLogged) log('warn', 'Live: Ignored a malformed message', { error: errorText(error) });
        hasLogged = true;
        return undefined;
      }
    };
}

export type MalformedGuard = ReturnType<typeof createMalformedGuard>;
