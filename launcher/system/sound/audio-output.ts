import { api } from '../../data/api.ts';

/** The output device that the streamer chose; none for the system's default. */
let configuredDeviceId: string | null = null;

export async function initializeAudioOutput(): Promise<void> {
  const answer = await api.getAudioOutput().catch(() => null);
  configuredDeviceId = answer?.ok ? answer.data.deviceId : null;
}

export function setConfiguredAudioOutput(deviceId: string | null): void {
  configuredDeviceId = deviceId;
}

/** While the chosen device is away, each sound falls back to the default one by itself. */
export async function playOnConfiguredAudioOutput(audio: HTMLAudioElement): Promise<void> {
  if (configuredDeviceId !== null && typeof audio.setSinkId === 'function') {
    await audio.setSinkId(configuredDeviceId).catch(() => audio.setSinkId('').catch(() => {}));
  }
  return audio.play();
}
