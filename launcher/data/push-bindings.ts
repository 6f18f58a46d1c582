/*
 * Carries what the main process pushes into the query cache, where the views' queries find it.
 * Nearly all pushes end in writePush, which stops a running read of the same key before it sets
 * the value. Live status and update progress first look at the cached value, because what they do
 * depends on the state before.
 */
import type { QueryKey } from '@tanstack/react-query';
import type { LiveStatus } from '#shared/live/session.ts';
import { api } from './api.ts';
import type { AutoUpdateUiState } from './auto-update.ts';
import { expireSession, queryClient } from './query-client.ts';
import { featureFlagKeys, liveKeys, luckyKeys, setupKeys, systemKeys } from './query-keys.ts';
import { forgetReads, noteRead } from './tts-reads.ts';

/** Cancels the fetch in flight, so that its older answer can't overwrite the pushed value. */
export function writePush(queryKey: QueryKey, value: unknown): void {
  // Exact, so that queries whose keys merely begin with this one keep running.
  void queryClient.cancelQueries({ queryKey, exact: true });
  queryClient.setQueryData(queryKey, value);
}

function showLiveStatus(status: LiveStatus): void {
  // Has to be read before writePush replaces it. With no cached status `before` is undefined, and
  // the noted reads are kept.
  const { state: before } = queryClient.getQueryData<LiveStatus>(liveKeys.status) ?? {};
  if (before === 'disconnected' && status.state !== 'disconnected') forgetReads();
  writePush(liveKeys.status, status);
}

const showUpdate = (state: AutoUpdateUiState): void => writePush(systemKeys.autoUpdate, state);

/** Updates the cache once per whole percent. */
function showUpdateProgress({ percent }: { percent: number }): void {
  const present = queryClient.getQueryData<AutoUpdateUiState>(systemKeys.autoUpdate);
  const isLoading = present?.state === 'downloading';
  // From 10.1, a push of 10.4 rounds to the same 10 and is dropped, while 11 is written. The first
  // progress after another state is always written.
  if (isLoading && Math.round(present.info.percent) === Math.round(percent)) return;
  // A progress push brings no version here, so it is carried over from the 'available' state or
  // the progress before. It is null if neither came first.
  const version = isLoading || present?.state === 'available' ? present.info.version : null;
  showUpdate({ state: 'downloading', info: { version, percent } });
}

/** Writes the main process's pushes into the query cache. Returns the unsubscribe function. */
export function bindIpcEvents(): () => void {
  // Each call returns its own unsubscribe function, and they are gathered so that one call can end
  // them all.
  const ends = [
    api.onSessionExpired(() => expireSession()),
    api.onLiveStatus(showLiveStatus),
    api.onLiveEventLog(noteRead),
    api.onLiveStats((stats) => writePush(liveKeys.stats, stats)),
    api.onLuckyQueueState((state) => writePush(luckyKeys.queue(state.kind), state)),
    api.onFeatureFlagsChanged((snapshot) => writePush(featureFlagKeys.snapshot, snapshot)),
    api.onWebhookStatus(({ gameId, ...status }) => writePush(setupKeys.webhookStatus(gameId), status)),
    api.onInternalGameState(({ gameId, ...state }) => writePush(setupKeys.internalGameState(gameId), state)),
    api.onAutoUpdateChecking(() => showUpdate({ state: 'checking' })),
    api.onAutoUpdateAvailable(({ version }) => showUpdate({ state: 'available', info: { version } })),
    api.onAutoUpdateProgress(showUpdateProgress),
    api.onAutoUpdateNotAvailable(() => showUpdate({ state: 'current' })),
    api.onAutoUpdateDownloaded(({ version }) => showUpdate({ state: 'downloaded', info: { version } })),
    api.onAutoUpdateError(({ message }) => showUpdate({ state: 'error', message })),
  ];
  return () => {
    for (const end of ends) end();
  };
}
