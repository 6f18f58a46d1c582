import { useQuery } from '@tanstack/react-query';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { systemKeys } from './query-keys.ts';

/** The stored output device; null for the system's default, and when the setting can't be read. */
export async function readAudioOutputId(): Promise<string | null> {
  const answer = await api.getAudioOutput().catch(() => null);
  return answer?.ok ? answer.data.deviceId : null;
}

/** The stored output device; undefined until it is read. */
export const useAudioOutput = () =>
  useQuery(stableQuery(systemKeys.audioOutput, () => api.getAudioOutput())).data;

/** The output device's name; null for the system's default. */
export const useAudioOutputLabel = (): string | null => useAudioOutput()?.label ?? null;
