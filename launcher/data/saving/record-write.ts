import type { DataTag, QueryKey } from '@tanstack/react-query';
import { hashKey, useMutation } from '@tanstack/react-query';
import type { Answer } from '../ipc-error.ts';
import { unwrapIpc } from '../ipc-error.ts';
import { markStale } from '../query.ts';
import { beginChange } from './cached-record.ts';
import { inLane } from './lanes.ts';

interface RecordWrite<Input, Result, Cached> {
  /** The `queryKey` of the record's query options. */
  key(input: Input): DataTag<QueryKey, Cached, Error>;
  /** Called when the write's turn comes. `stored` is the record without any change that is still unanswered. */
  send(input: Input, stored: NoInfer<Cached> | undefined): Promise<Answer<Result>>;
  /** What shows before the answer. It may be applied more than once, so it sets values and never flips or appends. */
  optimistic?(record: NoInfer<Cached>, input: Input): NoInfer<Cached>;
  /** What the answer changes. Without it, the optimistic change stays. */
  answered?(record: NoInfer<Cached>, answer: NoInfer<Result>, input: Input): NoInfer<Cached>;
  /** What `answered` starts from when nothing is cached; otherwise the cache stays empty. */
  empty?: NoInfer<Cached>;
  /**
   * Writes of one lane go out one at a time; by default all writes of one `key` share a lane. Name one for each
   * independent row of a list, or one for several keys.
   */
  lane?(input: Input): string;
  /** What to read again after a success. */
  stale?(input: Input): QueryKey[];
}

/**
 * A write of one cached record, as a function that rejects on failure and shows no toast. No older read or answer
 * undoes it, a failure takes back only its own change, and the record is then read again.
 */
export function recordWrite<Input, Result, Cached>(write: RecordWrite<Input, Result, Cached>) {
  const { optimistic = (record) => record, answered, empty } = write;
  return (input: Input): Promise<Result> => {
    const key = write.key(input);
    const change = beginChange<Cached>(key, (record) => optimistic(record, input));
    return inLane(write.lane?.(input) ?? hashKey(key), async (signInEnded) => {
      try {
        const answer = unwrapIpc(await write.send(input, change.stored()));
        if (signInEnded.aborted) return answer;
        change.confirm(
          (record) => (answered ? answered(record, answer, input) : optimistic(record, input)),
          empty,
        );
        markStale(...(write.stale?.(input) ?? []));
        return answer;
      } catch (error) {
        if (!signInEnded.aborted) change.undo();
        throw error;
      }
    });
  };
}

/** A `recordWrite` as a mutation: a failure shows the general toast, unless the view `showsOwnErrors`. */
export const useRecordWrite = <Input, Result>(
  write: (input: Input) => Promise<Result>,
  meta?: { showsOwnErrors: boolean },
) => useMutation({ mutationFn: (input: Input) => write(input), meta });
