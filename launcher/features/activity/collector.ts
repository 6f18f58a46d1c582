import { useEffect } from 'react';
import { liveOpts } from '#launcher/data/live.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { usePush } from '#launcher/data/use-push.ts';
import { observable } from '#launcher/kit/observable.ts';
import type { LiveStatus } from '#shared/live/session.ts';
import type { ActivityEntry } from './activity-list.ts';
import { mergeLiveActivityEntry, outdatesActivity } from './activity-list.ts';

export const NO_ACTIVITY: readonly ActivityEntry[] = [];

/** The session's activity, for all pages. Outside React's state, so that an entry renders only its readers. */
export const activity = observable(NO_ACTIVITY);

let arrivals = 0;
let lastStatus: LiveStatus | undefined;

accountForgotten.on((cause) => {
  // The stream may go on for the same account.
  if (cause) return;
  activity.set(NO_ACTIVITY);
  lastStatus = undefined;
});

const cachedStatus = () => queryClient.getQueryData(liveOpts.status.queryKey);

function noteStatus(status: LiveStatus | undefined): void {
  if (status && outdatesActivity(lastStatus, status)) activity.set(NO_ACTIVITY);
  lastStatus = status;
}

/** Called once, by the signed-in shell. */
export function useActivityCollector(): void {
  // The shell is unsubscribed during maintenance and after an expired sign-in, and the session may have moved on.
  useEffect(() => void queryClient.ensureQueryData(liveOpts.status).then(noteStatus, () => {}), []);
  // In order with the entries: an effect would run later, and wipe the first ones after a game switch.
  usePush('onLiveStatus', noteStatus);
  usePush('onLiveEventLog', (entry) => {
    // A window that opened in mid-stream has read the status, but has heard no push yet.
    lastStatus ??= cachedStatus();
    const rowKey = entry.coalesceKey || ++arrivals;
    const routedGameId = lastStatus?.gameId ?? null;
    activity.set(mergeLiveActivityEntry(activity.get(), { ...entry, rowKey, routedGameId }));
  });
}
