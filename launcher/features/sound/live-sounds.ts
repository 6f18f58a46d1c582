import type { LivePlayAudio } from '#shared/live/session.ts';
import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { parseSoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { isSecureAddress } from '#shared/secure-address.ts';
import { isTooLate } from './audio-output.ts';
import { createPlayers } from './players.ts';
import type { Sound } from './playing-sounds.ts';
import { createPlayingSounds } from './playing-sounds.ts';

const DEFAULT_SETTINGS = parseSoundOverlapSettings({});
const DEFAULT_PRIORITY = 50;
/** The units of a combo lie further apart. */
const TOGETHER_MS = 50;
/** On a busy PC what lay apart comes late, and in a burst. */
const BURST_MS = 150;

/**
 * Plays what the stream sets off. The sounds of gift events overlap as the streamer chose; all others play at once and
 * count for nothing.
 */
export function createLiveSounds(settingsInForce: () => SoundOverlapSettings | undefined) {
  const playing = createPlayingSounds();
  /** When each file was last asked for. */
  const lastAsked = new Map<string, number>();
  /** When the last sound of each kind was let through. */
  const lastPlayed = new Map<string, number>();

  const playAtOnce = createPlayers();

  /** Copies that begin together can't be told apart, only louder. */
  function isCopy(url: string, at: number): boolean {
    const now = performance.now();
    const sinceLast = now - (lastAsked.get(url) ?? Number.NEGATIVE_INFINITY);
    lastAsked.set(url, now);
    return sinceLast < (Date.now() - at > BURST_MS ? BURST_MS : TOGETHER_MS);
  }

  type Mode = (sound: Sound, settings: SoundOverlapSettings) => void;
  const modes: Record<SoundOverlapSettings['mode'], Mode> = {
    off: playAtOnce,

    cooldown(sound, { cooldown_ms, cooldown_scope }) {
      const kind = cooldown_scope === 'same-sound' ? sound.url : 'category';
      // No time of day: that can be set back.
      const now = performance.now();
      if (now - (lastPlayed.get(kind) ?? Number.NEGATIVE_INFINITY) < cooldown_ms) return;
      lastPlayed.set(kind, now);
      playAtOnce(sound);
    },

    bouncer(sound, { bouncer_max, bouncer_overflow }) {
      const excess = playing.count + 1 - bouncer_max;
      if (excess > 0 && bouncer_overflow === 'drop-new') return;
      playing.stopOldest(Math.max(0, excess));
      playing.add(sound, { ducking: false });
    },

    priority(sound, { priority_overlap }) {
      if (priority_overlap === 'skip' && playing.isAnyAbove(sound.priority)) return;
      playing.add(sound, { ducking: true });
    },
  };

  return ({ url, volume, source, priority = DEFAULT_PRIORITY, at }: LivePlayAudio): void => {
    if (!isSecureAddress(url) || isTooLate(at) || isCopy(url, at)) return;
    const settings = settingsInForce() ?? DEFAULT_SETTINGS;
    modes[source === 'game-mapping' ? settings.mode : 'off']({ url, volume, priority, at }, settings);
  };
}
