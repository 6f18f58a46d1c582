import { useQuery } from '@tanstack/react-query';
import type { TtsUserOverride } from '#shared/rules/effects.ts';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { queryClient } from './query-client.ts';
import { ttsKeys } from './query-keys.ts';
import { recordWrite } from './saving/record-write.ts';

const viewersOpts = stableQuery(ttsKeys.viewers, () => api.getTtsUserOverrides());
const key = () => viewersOpts.queryKey;
const laneOf = (id: string) => `tts-viewer:${id}`;

const withChange = (viewers: TtsUserOverride[], change: Partial<TtsUserOverride>) =>
  viewers.map((viewer) => (viewer.id === change.id ? { ...viewer, ...change } : viewer));

/** The viewers whose chat is always read. */
export const useTtsViewers = () => useQuery({ ...viewersOpts, refetchOnMount: 'always' });

export const addTtsViewer = recordWrite({
  key,
  send: (viewer: Pick<TtsUserOverride, 'tiktokUsername' | 'voice'>) => api.createTtsUserOverride(viewer),
  answered: (viewers, added) => [...viewers.filter(({ id }) => id !== added.id), added],
  // A list that failed to load has nothing to append to.
  stale: () => (queryClient.getQueryData(key()) ? [] : [key()]),
});

export const switchTtsViewer = recordWrite({
  key,
  send: (change: Pick<TtsUserOverride, 'id' | 'enabled'>) => api.updateTtsUserOverride(change),
  lane: ({ id }) => laneOf(id),
  optimistic: (viewers, change) => withChange(viewers, change),
});

export const setTtsViewerVoice = recordWrite({
  key,
  send: (change: Pick<TtsUserOverride, 'id' | 'voice'>) => api.updateTtsUserOverride(change),
  lane: ({ id }) => laneOf(id),
  answered: (viewers, _, change) => withChange(viewers, change),
});

export const deleteTtsViewer = recordWrite({
  key,
  send: (id: string) => api.deleteTtsUserOverride(id),
  lane: laneOf,
  answered: (viewers, _, id) => viewers.filter((viewer) => viewer.id !== id),
});
