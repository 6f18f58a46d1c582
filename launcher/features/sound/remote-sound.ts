import { cacheBust } from '#launcher/kit/art/cache-bust.ts';
import { playOnConfiguredAudioOutput } from './audio-output.ts';
import { watchPause } from './watch-pause.ts';

/** What an audio element accepts. */
export const clampVolume = (volume: number): number => Math.min(1, Math.max(0, volume));

/** At most one of them is called, once. */
interface Handlers {
  /** The sound played to its end. */
  onEnded?: () => void;
  /** It couldn't be loaded. */
  onFailed?: () => void;
}

/**
 * Plays a sound file. One that doesn't load is asked for once more, under an address that no cache knows. Pausing the
 * element stops the sound for good.
 */
export function playAudioWithRetry(
  url: string,
  volume: number,
  { onEnded, onFailed }: Handlers = {},
): HTMLAudioElement {
  const audio = new Audio();
  audio.volume = clampVolume(volume);
  let isSettled = false;
  let isSecondTry = false;

  function settle(tell?: () => void): void {
    if (isSettled) return;
    isSettled = true;
    tell?.();
  }
  function load(address: string): void {
    audio.src = address;
    // A refused start is no reason to load the file again.
    playOnConfiguredAudioOutput(audio).catch(() => {});
  }

  watchPause(audio, () => settle());
  audio.addEventListener('ended', () => settle(onEnded));
  audio.addEventListener('error', () => {
    if (isSettled) return;
    if (isSecondTry) return settle(onFailed);
    isSecondTry = true;
    load(cacheBust(url));
  });
  load(url);
  return audio;
}

/** For sounds that come again and again: the browser keeps their files, so it takes no other way. */
export const playCachedAudio = playAudioWithRetry;
