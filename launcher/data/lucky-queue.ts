import { useQuery } from '@tanstack/react-query';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyQueueState } from '#shared/lucky/queue-state.ts';
import { idleState } from '#shared/lucky/queue-state.ts';
import { api } from './api.ts';
import type { Answer } from './ipc-error.ts';
import { markStale, stableQuery, useWrite } from './query.ts';
import { luckyKeys } from './query-keys.ts';

/** Pushes keep it current, but never repeat a state: one that the cache has dropped is read again at mount. */
export const useLuckyQueueState = (kind: LuckyKind): LuckyQueueState =>
  useQuery({
    ...stableQuery(luckyKeys.queue(kind), () => api.getLuckyQueueState({ kind })),
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnMount: 'always',
  }).data ?? idleState(kind);

const useLuckyQueueControl = (control: (input: { kind: LuckyKind }) => Promise<Answer<unknown>>) =>
  useWrite((kind: LuckyKind) => control({ kind }), {
    onSettled: (_answer, _error, kind) => markStale(luckyKeys.queue(kind)),
  });

export const useLuckySkipCurrent = () => useLuckyQueueControl((input) => api.luckySkipCurrent(input));
export const useLuckyClearQueue = () => useLuckyQueueControl((input) => api.luckyClearQueue(input));
export const useLuckyResume = () => useLuckyQueueControl((input) => api.luckyResume(input));

export const useLuckyPlayNow = () =>
  useWrite((play: { kind: LuckyKind; gameId: string; fireEvent: boolean }) => api.luckyPlayNow(play), {
    meta: { showsOwnErrors: true },
  });
