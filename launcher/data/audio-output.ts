import { useQuery } from '@tanstack/react-query';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { systemKeys } from './query-keys.ts';

/** The stored output device; null for the system's default, and when the setting can't be read. */
export async function readAudioOutputId(): Promise<string | null> {
  const answer = await api.getAudioOutput().catch(() => null);
  return answer?.ok ? answer.data.deviceId : null;
}

/** The output device's name; null for the system's default. Not cached, since the settings page changes it. */
export const useAudioOutputLabel = (): string | null =>
  useQuery({ ...stableQuery(systemKeys.audioOutput, () => api.getAudioOutput()), staleTime: 0, gcTime: 0 })
    .data?.label ?? null;
