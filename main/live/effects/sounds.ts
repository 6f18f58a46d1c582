import type { LivePlayAudio } from '#shared/live/session.ts';
import type { Live } from '../live.ts';

/** The thousands of a large combo would stop the interface. */
const MAX_AT_ONCE = 50;

/**
 * How often one event sets off the same effect. Its sound plays with the first: copies that begin together can't be told
 * apart, only louder.
 */
export const playsAtOnce = (units: number): number => Math.min(units, MAX_AT_ONCE);

/** Plays a sound of the streamer's library; false when it isn't there any more. */
export function playSound(
  { session, deps }: Live,
  { audioUploadId, volume }: { audioUploadId: string | null; volume: number },
  source: LivePlayAudio['source'],
): boolean {
  const sound = audioUploadId && session.triggers.audioUploadsById.get(audioUploadId);
  if (!sound) return false;
  deps.push('LIVE_PLAY_AUDIO', { url: sound.url, volume, source, at: deps.clock.now() });
  return true;
}
