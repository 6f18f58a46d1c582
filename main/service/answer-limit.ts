import type { Clock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import { CONNECTIONS_PER_ORIGIN } from './connections.ts';

/** The server refused nothing: it never answered. */
export class NoAnswerError extends Error {}

export interface AnswerLimit {
  <T>(origin: string, ms: number, send: (signal: AbortSignal) => Promise<T>): Promise<T>;
  /**
   * How much of the time since then has passed without any answer. What waits for its turn asks it for its own wait: one
   * request that is never answered may have held up the others.
   */
  silentFor(origin: string, since: number): number;
}

/**
 * Ends requests that get no answer. A server that carries out one after another is slow, not silent: as long as it
 * answers those before it, a request keeps its turn there.
 */
export function createAnswerLimit(clock: Clock): AnswerLimit {
  const answers = new Map<string, number>();
  /** A refusal counts, too. */
  const heardAt = new Map<string, number>();
  const answerWithin = async <T>(
    origin: string,
    ms: number,
    send: (signal: AbortSignal) => Promise<T>,
  ): Promise<T> => {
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
      abort.abort(new NoAnswerError(fillParams(GAME_FAILURES.noAnswer, { count: ms / 1000 })));
    });
    try {
      const answer = await send(abort.signal);
      answers.set(origin, given() + 1);
      return answer;
    } catch (error) {
      throw abort.signal.aborted ? abort.signal.reason : error;
    } finally {
      stop();
      if (!abort.signal.aborted) heardAt.set(origin, clock.now());
    }
  };
  return Object.assign(answerWithin, {
    silentFor: (origin: string, since: number) => clock.now() - Math.max(since, heardAt.get(origin) ?? 0),
  });
}
