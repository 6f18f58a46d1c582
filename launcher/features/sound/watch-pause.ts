/**
 * Tells when the sound's owner pauses it, also before it plays: the platform keeps that to itself. Returns what ends
 * the watch.
 */
export function watchPause(audio: HTMLAudioElement, onPause: () => void): () => void {
  const { pause } = audio;
  const watched = () => {
    onPause();
    pause.call(audio);
  };
  audio.pause = watched;
  return () => {
    if (audio.pause === watched) audio.pause = pause;
  };
}
