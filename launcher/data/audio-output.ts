import { api } from './api.ts';

/** The stored output device; null for the system's default, and when the setting can't be read. */
export async function readAudioOutputId(): Promise<string | null> {
  const answer = await api.getAudioOutput().catch(() => null);
  return answer?.ok ? answer.data.deviceId : null;
}
