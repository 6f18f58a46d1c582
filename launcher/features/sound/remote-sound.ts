import { cacheBust } from '#launcher/kit/art/cache-bust.ts';
import { playOnConfiguredAudioOutput } from './audio-output.ts';
import { watchPause } from './watch-pause.ts';

/** What an audio element accepts. */
export const clampVolume = (volume: number): number => Math.min(1, Math.max(0, volume));

interface Options {
  /** For what a viewer set off, in milliseconds since 1970: it isn't played long after. */
  dueAt?: number;
  /** The sound played to its end. At most one of the two is called, once. */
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
  { dueAt, onEnded, onFailed }: Options = {},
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
    playOnConfiguredAudioOutput(audio, dueAt).catch(() => {});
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
