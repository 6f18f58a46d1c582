import { silence, watchForStall } from './audio-element.ts';
import { playOnConfiguredAudioOutput } from './audio-output.ts';
import { clampVolume } from './remote-sound.ts';

const DUCKED = 0.3;
const FADE_STEPS = 6;
const FADE_STEP_MS = 5;

export interface Sound {
  url: string;
  volume: number;
  /** The higher one is heard. */
  priority: number;
  /** When it is due, in milliseconds since 1970. */
  at: number;
}

interface PlayingSound extends Sound {
  audio: HTMLAudioElement;
}

function fadeOut(audio: HTMLAudioElement): void {
  const step = audio.volume / FADE_STEPS;
  let stepsLeft = FADE_STEPS;
  const timer = setInterval(() => {
    stepsLeft -= 1;
    audio.volume = step * stepsLeft;
    if (stepsLeft > 0) return;
    clearInterval(timer);
    audio.pause();
  }, FADE_STEP_MS);
}

/** The sounds that count against each other. One counts from the moment it is asked for, so also while it loads. */
export function createPlayingSounds() {
  /** The oldest first. */
  let sounds: PlayingSound[] = [];
  let isDucking = false;

  /** What plays decides over every volume, so that a sound stays low for as long as any higher one is heard. */
  function balance(): void {
    const highest = Math.max(...sounds.map(({ priority }) => priority));
    for (const { audio, volume, priority } of sounds)
      audio.volume = clampVolume(volume) * (isDucking && priority < highest ? DUCKED : 1);
  }

  function leave(sound: PlayingSound): void {
    sounds = sounds.filter((other) => other !== sound);
    balance();
  }

  return {
    get count(): number {
      return sounds.length;
    },

    isAnyAbove: (priority: number): boolean => sounds.some((sound) => sound.priority > priority),

    stopOldest(count: number): void {
      for (const { audio } of sounds.splice(0, count)) fadeOut(audio);
    },

    /** `ducking`: from now on the lower sounds play softly beside the highest. */
    add(sound: Sound, { ducking }: { ducking: boolean }): HTMLAudioElement {
      const audio = new Audio(sound.url);
      const entry = { ...sound, audio };
      isDucking = ducking;
      sounds.push(entry);
      balance();

      const end = () => {
        unwatch();
        leave(entry);
      };
      const unwatch = watchForStall(audio, () => {
        silence(audio);
        end();
      });
      audio.addEventListener('ended', end);
      audio.addEventListener('error', end);
      playOnConfiguredAudioOutput(audio, sound.at).catch(end);
      return audio;
    },
  };
}
