import { playOnConfiguredAudioOutput } from './audio-output.ts';
import type { Sound } from './playing-sounds.ts';
import { clampVolume, playAudioWithRetry } from './remote-sound.ts';

/** As many as play side by side in a flood of gifts. */
const MAX_SPARE = 50;

/**
 * Plays sounds at once and side by side. An element that has played to its end is kept for the same sound: a new one
 * loads and decodes the file again, which costs more than playing it.
 */
export function createPlayers(): (sound: Omit<Sound, 'priority'>) => HTMLAudioElement {
  let spare: { url: string; audio: HTMLAudioElement }[] = [];
  return ({ url, volume, at }) => {
    const index = spare.findLastIndex((player) => player.url === url);
    const [player] = index < 0 ? [] : spare.splice(index, 1);
    if (player) {
      player.audio.volume = clampVolume(volume);
      playOnConfiguredAudioOutput(player.audio, at).catch(() => {});
      return player.audio;
    }
    const audio = playAudioWithRetry(url, volume, { dueAt: at });
    audio.addEventListener('ended', () => {
      // On a chosen device that is unplugged meanwhile it would stay silent; a new one finds another device.
      if (audio.sinkId) return;
      spare = [...spare, { url, audio }].slice(-MAX_SPARE);
    });
    return audio;
  };
}
