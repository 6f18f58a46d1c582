import type { Clock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import { CONNECTIONS_PER_ORIGIN } from './connections.ts';

/** Not only this request got no answer: none did. */
export class SilenceError extends Error {}

export type AnswerLimit = <T>(
  origin: string,
  ms: number,
  send: (signal: AbortSignal) => Promise<T>,
) => Promise<T>;

/**
 * Ends requests that get no answer. A server that carries out one after another is slow, not silent: as long as it
 * answers those before it, a request keeps its turn there.
 */
export function createAnswerLimit(clock: Clock): AnswerLimit {
  const answers = new Map<string, number>();
  return async (origin, ms, send) => {
    const given = () => answers.get(origin) ?? 0;
    const first = given();
    let last = first;
    const abort = new AbortController();
    const stop = clock.every(ms, () => {
      const isSilent = given() === last;
      last = given();
      // So many can't all have been before it.
      const isLost = last - first >= CONNECTIONS_PER_ORIGIN;
      if (!isSilent && !isLost) return;
      const text = fillParams(GAME_FAILURES.noAnswer, { count: ms / 1000 });
      abort.abort(isSilent ? new SilenceError(text) : new Error(text));
    });
    try {
      const answer = await send(abort.signal);
      answers.set(origin, given() + 1);
      return answer;
    } catch (error) {
      throw abort.signal.aborted ? abort.signal.reason : error;
    } finally {
      stop();
    }
  };
}
