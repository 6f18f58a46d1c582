import { playOnConfiguredAudioOutput } from '#launcher/features/sound/audio-output.ts';

/** Resolves when the clip has ended or was stopped; rejects when it can't be played. */
export function playClip(audioBase64: string, volume: number, stopped: AbortSignal): Promise<unknown> {
  const audio = new Audio(`data:audio/mp3;base64,${audioBase64}`);
  audio.volume = volume;
  return new Promise((resolve, reject) => {
    stopped.addEventListener('abort', (event) => {
      audio.pause();
      resolve(event);
    });
    audio.addEventListener('ended', resolve);
    audio.addEventListener('error', reject);
    playOnConfiguredAudioOutput(audio).catch(reject);
  });
}
