import type { TtsSettings } from './settings.ts';
import { pickRandomModeVoiceId, pickRandomVoiceId } from './voices.ts';

/** The voice of one message. `viewer` is the sender's always-read entry, if they have one. */
export function voiceFor(
  viewer: { voice: string | null } | undefined,
  settings: Pick<TtsSettings, 'voice' | 'language' | 'randomMode'>,
  random: () => number = Math.random,
): string {
  if (viewer?.voice) return viewer.voice;
  if (settings.randomMode) return pickRandomModeVoiceId(settings.voice, random);
  return viewer ? pickRandomVoiceId(settings.language, settings.voice, random) : settings.voice;
}
