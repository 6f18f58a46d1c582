import type { ApiResult, Failure } from '#shared/result.ts';
import type { LiveConfigPatch } from '../live-manager.ts';
import type { LiveList } from './live-lists.ts';

/** Lists for a session, or a game, that isn't live yet. What the streamer edits meanwhile is not lost. */
export interface ReadAhead {
  /** Reads what is missing, and again what was edited since. */
  read(): Promise<void>;
  /** Why the last read of it failed. */
  failureOf(list: LiveList): Failure | null;
  /** What has arrived. */
  config(): LiveConfigPatch;
  /** For the moment when they are live: what is missing is read in the background. */
  catchUp(): void;
}

export function readAhead(lists: readonly LiveList[], gameId: string | null): ReadAhead {
  const readings = new Map<LiveList, { mark: number; answer: ApiResult<LiveConfigPatch> }>();

  async function readOne(list: LiveList): Promise<void> {
    const mark = list.mark();
    const answer = await list.read(gameId);
    // Rules of a moment ago are better than none.
    if (answer.ok || !readings.get(list)?.answer.ok) readings.set(list, { mark, answer });
  }

  return {
    async read() {
      await Promise.all(lists.filter((list) => readings.get(list)?.mark !== list.mark()).map(readOne));
    },
    failureOf(list) {
      const answer = readings.get(list)?.answer;
      return answer?.ok === false ? answer : null;
    },
    config: () =>
      Object.assign({}, ...[...readings.values()].map(({ answer }) => (answer.ok ? answer.data : {}))),
    catchUp() {
      for (const [list, { mark, answer }] of readings) {
        if (!answer.ok || mark !== list.mark()) list.refresh();
      }
    },
  };
}
