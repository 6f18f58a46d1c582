import { readAudioOutputId } from '#launcher/data/audio-output.ts';
import { t } from '#launcher/kit/text.ts';
import { watchPause } from './watch-pause.ts';

/** The output device that the streamer chose; none for the system's default. */
let configuredDeviceId: string | null = null;

export async function initializeAudioOutput(): Promise<void> {
  configuredDeviceId = await readAudioOutputId();
}

export function setConfiguredAudioOutput(deviceId: string | null): void {
  configuredDeviceId = deviceId;
}

export interface AudioOutputDevice {
  deviceId: string;
  label: string;
}

/** What a streamer can choose from, besides the system's default. */
export async function listAudioOutputDevices(): Promise<AudioOutputDevice[]> {
  const devices = (await navigator.mediaDevices?.enumerateDevices().catch(() => [])) ?? [];
  let nameless = 0;
  return devices
    .filter(({ kind, deviceId }) => kind === 'audiooutput' && deviceId !== 'default' && deviceId !== '')
    .map(({ deviceId, label }) => ({
      deviceId,
      label: label || t('Audio output {number}', { number: ++nameless }),
    }));
}

export const LATEST_MS = 5000;
/** By now nobody knows what the sound belongs to. */
export const isTooLate = (dueAt: number): boolean => Date.now() - dueAt > LATEST_MS;

/**
 * Every sound of the application starts here. While the chosen device is away, each falls back to the default one by
 * itself. A sound that is paused before it could begin doesn't, and one that began too late is stopped.
 */
export async function playOnConfiguredAudioOutput(audio: HTMLAudioElement, dueAt?: number): Promise<void> {
  const deviceId = configuredDeviceId ?? '';
  // An element that plays again may still be on the device of its last time.
  if (typeof audio.setSinkId === 'function' && audio.sinkId !== deviceId) {
    let isPaused = false;
    const unwatch = watchPause(audio, () => {
      isPaused = true;
    });
    await audio.setSinkId(deviceId).catch(() => audio.setSinkId('').catch(() => {}));
    unwatch();
    if (isPaused) throw new DOMException('Paused before it began', 'AbortError');
  }
  await audio.play();
  // It may have begun in time, and only this news be late.
  if (dueAt === undefined || !isTooLate(dueAt + audio.currentTime * 1000)) return;
  audio.pause();
  throw new DOMException('It began too late', 'AbortError');
}
