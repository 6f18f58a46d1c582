/** Undefined until it is first asked for; a failure holds for the page's life. */
let context: AudioContext | null | undefined;

/** The one audio context of the page's wheels and cards, never closed; null where there is no audio. */
export function pageAudioContext(): AudioContext | null {
  if (context !== undefined) return context;
  try {
    context = new AudioContext();
  } catch {
    context = null;
  }
  return context;
}

/** Best called from a press. Nobody waits for it: a suspended context may never resume. */
export function unlockPageAudio(): void {
  const audio = pageAudioContext();
  if (audio && audio.state !== 'running') audio.resume().catch(() => {});
}

/** When each kind of sound last began, by the audio clock. */
const lastStarts = new Map<string, number>();

/**
 * The context for a sound that begins now; null if one of its kind began at the same moment of the audio clock.
 * That stands still until the page may play, and all sounds would wait for it and then go off at once.
 */
export function contextForSound(kind: string): AudioContext | null {
  const audio = pageAudioContext();
  if (!audio) return null;
  unlockPageAudio();
  if (lastStarts.get(kind) === audio.currentTime) return null;
  lastStarts.set(kind, audio.currentTime);
  return audio;
}
