import { queryOptions, skipToken, useQuery } from '@tanstack/react-query';
import { parseSpeech } from '#shared/live/activity-labels.ts';
import type { LiveEventLogEntry } from '#shared/live/session.ts';
import { queryClient } from './query-client.ts';
import { ttsKeys } from './query-keys.ts';

const MAX_READS = 40;

export interface RecentRead {
  id: number;
  text: string;
  at: number;
}

const readsOpts = queryOptions<RecentRead[]>({ queryKey: ttsKeys.recentReads, queryFn: skipToken });

export function noteRead(entry: LiveEventLogEntry): void {
  const text = parseSpeech(entry);
  if (!text) return;
  queryClient.setQueryData(readsOpts.queryKey, (reads = []) =>
    [{ id: (reads[0]?.id ?? 0) + 1, text, at: entry.timestamp }, ...reads].slice(0, MAX_READS),
  );
}

export const forgetReads = (): void => void queryClient.setQueryData(readsOpts.queryKey, []);

/** What was read aloud in this stream, or else in the last one; newest first. */
export const useRecentReads = (): RecentRead[] => useQuery(readsOpts).data ?? [];
