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
